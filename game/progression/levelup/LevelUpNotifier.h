#pragma once

#include "platform/App.h"
#include "shared/services/LevelFeast.h"

/// Remembers for each account the last level that was celebrated on this device.
class LevelUpNotifier : public Object, public LevelFeast {
public:
    LevelUpNotifier() { provide<LevelFeast>(*this); }

    bool celebrate(int known = 0) override;
    void mention() override;

private:
    /// The level to celebrate, which then counts as celebrated; 0 for none. On a new device there is none:
    /// nobody knows what the player has seen.
    static int takeRise(int known);
};
