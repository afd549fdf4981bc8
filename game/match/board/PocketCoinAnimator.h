#pragma once

#include "match/board/CoinController.h"

/// A token on its way into a pocket, as it is drawn: the real one is already off the board.
class FallingToken : public Row {
public:
    FallingToken(const CoinController& coin, Vec2 velocity);

    Prop<std::string> look{*this, "look"};
    /// "black", "white" or "queen".
    Prop<std::string> colour{*this, "colour"};
    /// Where it fell from, and how fast it was.
    Prop<double> x{*this, "x"}, z{*this, "z"}, vx{*this, "vx"}, vz{*this, "vz"};
};

/// A pocket: takes the tokens that roll over it, and shows that it did.
class PocketCoinAnimator : public Row, public BodyOwner {
public:
    PocketCoinAnimator(Board& board, int index);
    const char* kind() const override { return "Pocket"; }

    const int index;
    /// "PT1" to "PT4".
    const std::string PocketName;

    Prop<double> x{*this, "x"}, z{*this, "z"};
    /// Lights up for a second.
    Prop<bool> glint{*this, "glint", false};
    List<FallingToken> falling{*this, "falling"};

private:
    void triggerEntered(PhysicsBody& own, PhysicsBody& other) override;

    Board& board;
};
