#pragma once

#include "platform/Node.h"
#include "platform/Vec2.h"

#include <vector>

/// The predicted paths that the "power aim" booster shows while a finger aims. Each path is a list of corners
/// in board units.
class AimPaths : public Node {
public:
    explicit AimPaths(Node& board) : Node(board, "aimPaths") { hide(); }

    /// The striker's path to the first thing that it touches.
    Prop<std::vector<Vec2>> striker{*this, "striker"};
    /// The path of the first token that the striker hits. Empty if the striker hits no token.
    Prop<std::vector<Vec2>> token{*this, "token"};
    /// Name of the striker's image.
    Prop<std::string> look{*this, "look", "ivory"};
    /// True if the striker is pulled far enough for a shot.
    Prop<bool> loaded{*this, "loaded", false};
};
