#pragma once

#include "platform/Node.h"
#include "platform/Vec2.h"

#include <vector>

/// What a power aim shows on the board while a finger aims: lines from corner to corner, in board units.
class AimPaths : public Node {
public:
    explicit AimPaths(Node& board) : Node(board, "aimPaths") { hide(); }

    /// The striker's way to the first thing that it touches.
    Prop<std::vector<Vec2>> striker{*this, "striker"};
    /// The way of the first token that it hits. Empty if it hits none; if not, the striker's shape is drawn
    /// at the end of its own way.
    Prop<std::vector<Vec2>> token{*this, "token"};
    /// Name of the striker's picture.
    Prop<std::string> look{*this, "look", "ivory"};
    /// Pulled far enough that letting go is a shot.
    Prop<bool> loaded{*this, "loaded", false};
};
