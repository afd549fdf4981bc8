#pragma once

#include "platform/Screen.h"
#include "rewards/chests/ChestSlots.h"

/// Opens a chest before the player's eyes, and deals him card by card what was in it. It closes itself.
class ChestRewardUI : public Screen {
public:
    explicit ChestRewardUI(const ChestSlots::InHand& chest);

private:
    void claimed(const std::optional<OpenedChest>& opened);
};
