#pragma once

#include "levels/play/BoardBooster.h"

/// A booster that gives the player an extra shot. It bursts when it is touched (`Touched`), and flies to the
/// row of remaining shots (`Flying`, `Arrived`).
class ExtraStricker : public BoardBooster {
public:
    ExtraStricker(Node& hud, GameManager& match) : BoardBooster(hud, "extraStricker", match) {}

private:
    Routine runEffect(int token) override;
};
