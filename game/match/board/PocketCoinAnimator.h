#pragma once

#include "match/board/CoinController.h"

/// A drawn copy of a token that falls into a pocket. The real token is already off the board.
class FallingToken : public Row {
public:
    FallingToken(const CoinController& coin, Vec2 velocity);

    Prop<std::string> look{*this, "look"};
    /// "black", "white" or "queen".
    Prop<std::string> colour{*this, "colour"};
    /// Position and velocity of the token when it fell.
    Prop<double> x{*this, "x"}, z{*this, "z"}, vx{*this, "vx"}, vz{*this, "vz"};
};

/// A pocket. It catches the tokens that roll over it, and animates their fall.
class PocketCoinAnimator : public Row, public BodyOwner {
public:
    PocketCoinAnimator(Board& board, int index);
    const char* kind() const override { return "Pocket"; }

    const int index;
    /// "PT1" to "PT4".
    const std::string PocketName;

    Prop<double> x{*this, "x"}, z{*this, "z"};
    /// Lights up the pocket for a second.
    Prop<bool> glint{*this, "glint", false};
    List<FallingToken> falling{*this, "falling"};

private:
    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override;

    Board& board;
};
