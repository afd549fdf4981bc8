/*
 * Claims the chest as soon as it is made and closes on the answer; only an answer with an opened
 * chest puts the chest away.
 */
#include "rewards/chests/ChestRewardUI.h"

ChestRewardUI::ChestRewardUI(const ChestSlots::InHand& chest) : Screen("ChestRewardUI", Layer::Popup) {
    chestSlots().ClaimChest_Cloud(chest, {this, [this](auto opened) { claimed(opened); }});
}

void ChestRewardUI::claimed(const std::optional<OpenedChest>& opened) {
    if (opened) ChestSlots::putAway();
    destroy();
}
