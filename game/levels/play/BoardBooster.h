#pragma once

#include "levels/play/BoosterChances.h"
#include "match/GameManager.h"

#include <optional>

/// A booster that waits in front of a pocket until a token touches it. Tokens and strikers pass over it
/// freely.
class BoardBooster : public Node {
public:
    Prop<double> x{*this, "x"}, z{*this, "z"}, radius{*this, "radius", BoosterChances::Radius};
    /// The steps of a booster's animation. `Glove` uses `Reaching` to `Carrying`. `ExtraStricker` uses
    /// `Flying` and `Arrived`.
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

    void appearAt(Vec2 spot);
    /// True from the first touch until the booster has finished. The next turn waits until then.
    bool isBusy() const { return shown() && stage != Stage::Waiting; }

    /// Triggered when the booster has changed the number of shots or tokens.
    Signal<> onCountsChanged;

protected:
    BoardBooster(Node& hud, const char* name, GameManager& match);
    /// Runs the booster's effect. `token` is the token that touched the booster first. Must hide the booster
    /// at the end.
    virtual Routine runEffect(int token) = 0;

    GameManager& match;

private:
    void physicsStep() override;

    /// The position of each token in play at the last physics step.
    std::array<std::optional<Vec2>, Tokens::Count> lastPositions;
};
