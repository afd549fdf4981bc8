#pragma once

#include "platform/App.h"
#include "shared/services/LevelCelebration.h"

/// Congratulates the player on a new level, once per account and level. The last celebrated level is stored
/// on the device.
class LevelUpNotifier : public Object, public LevelCelebration {
public:
    LevelUpNotifier() { provide<LevelCelebration>(*this); }

    bool celebrate(int knownLevel = 0) override;
    void showNotification() override;

private:
    /// Returns the player's level if it hasn't been celebrated yet, else 0. On a new device, the first call
    /// only stores the level, because another device may have celebrated it.
    static int takeNewLevel(int knownLevel);
};
