#pragma once

#include "levels/play/BoosterChances.h"
#include "match/GameManager.h"

#include <optional>

/// A booster in front of a pocket, which waits for a token to roll into it. It has no body: shots go as they
/// would without it. Hidden, it is not on the board.
class BoardBooster : public Node {
public:
    Prop<double> x{*this, "x"}, z{*this, "z"}, radius{*this, "radius", BoosterChances::Radius};
    /// What follows the touch, each kind says.
    enum class Stage {
        Waiting,
        Touched,
        Reaching,
        Grabbing,
        Carrying,
        Flying,
        Arrived,
    };
    Prop<Stage> stage{*this, "stage", Stage::Waiting};

    void place(Vec2 spot);
    /// Touched and not done yet: the turn waits for it.
    bool isBusy() const { return shown() && stage != Stage::Waiting; }

    /// It has changed the level's shots or tokens.
    Signal<> onCounted;

protected:
    BoardBooster(Node& hud, const char* name, GameManager& match);
    /// What it does for the token that touches it first. It ends by hiding the booster.
    virtual Routine work(int token) = 0;

    GameManager& match;

private:
    void physicsStep() override;

    /// Where each token in play was a step ago.
    std::array<std::optional<Vec2>, Tokens::Count> before;
};
