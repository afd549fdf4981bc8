#pragma once

#include "levels/play/BoardBooster.h"

/// The booster that is worth a shot. Its stages: `Touched`, it pops; `Flying`, to the shots that are left;
/// `Arrived`.
class ExtraStricker : public BoardBooster {
public:
    ExtraStricker(Node& hud, GameManager& match) : BoardBooster(hud, "extraStricker", match) {}

private:
    Routine work(int token) override;
};
