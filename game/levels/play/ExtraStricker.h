#pragma once

#include "levels/play/BoardBooster.h"

/// The booster that is worth a shot. Its stages: "touched", it pops; "flying", to the shots that are left;
/// "arrived".
class ExtraStricker : public BoardBooster {
public:
    ExtraStricker(Node& hud, GameManager& match) : BoardBooster(hud, "extraStricker", match) {}

private:
    Routine work(int token) override;
};
