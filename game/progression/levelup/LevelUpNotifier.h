#pragma once

#include "platform/App.h"
#include "shared/services/LevelFeast.h"

/// Congratulates the player on a new level, once per account and level. The last celebrated level is stored
/// on the device.
class LevelUpNotifier : public Object, public LevelFeast {
public:
    LevelUpNotifier() { provide<LevelFeast>(*this); }

    bool celebrate(int known = 0) override;
    void mention() override;

private:
    /// Returns the level to celebrate and marks it as celebrated. Returns 0 if there is none. On a new device
    /// there is none, because the level might have been celebrated on another device.
    static int takeRise(int known);
};
