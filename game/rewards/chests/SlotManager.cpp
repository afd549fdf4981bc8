#include "rewards/chests/SlotManager.h"

#include "backend/cloud/Cloud.h"
#include "platform/Scenes.h"
#include "rewards/chests/ChestPrefs.h"
#include "rewards/chests/SlotPopup.h"
#include "shared/services/Clips.h"
#include "shared/services/Toasts.h"

namespace {

constexpr double FlightTime = 1, ReopenDelay = 0.6;

} // namespace

SlotManager::SlotManager(Node& pages) : HomePage(pages, "SlotManager", TabNumber::Chests, "chest", "Chests") {
    for (int slot = 0; slot < ChestSlotConfig::SlotCount; ++slot) {
        auto& view = Slots_List.add();
        view.slot.onClick = [this, slot] { ShowSlotPopup(slot); };
        view.chestButton.onClick = [this, slot] { Onclick_Chest(slot); };
    }
    chestSlots().callback_OnSlotDataFetch.connect(this, [this] { Update_Slots(); });
}

void SlotManager::Update_Slots() {
    comingSoon.show(!ChestSlots::isActive());
    if (comingSoon.shown()) return;
    auto& slots = chestSlots();
    if (isPageOpen) slots.hasNewChest = false;
    if (isPageOpen && !Prefs::RewardedSlotList.get().empty()) {
        newChestSlots += Prefs::RewardedSlotList.get();
        Prefs::RewardedSlotList = "";
        playClip(Clip::ChestPromptHome);
    }
    bool isOneUnlocking = slots.ActiveSlotId() >= 0;
    for (int slot = 0; slot < ChestSlotConfig::SlotCount; ++slot) {
        auto& view = Slots_List[size_t(slot)];
        view.InitHomeSlot(slots.chestIn(slot), isOneUnlocking);
        view.Shine = view.slotStatus != HomeSlot::Status::Empty &&
                     newChestSlots.find(char('0' + slot)) != newChestSlots.npos;
    }
    updateTab();
}

void SlotManager::updateTab() {
    auto& slots = chestSlots();
    int ready = ChestSlots::pendingChest() ? 1 : 0, locked = 0;
    for (auto& [slot, chest] : slots.slots) {
        ready += chest.status == ChestSlotConfig::Ready;
        locked += chest.status == ChestSlotConfig::Locked;
    }
    int active = slots.ActiveSlotId();
    if (active >= 0) locked = 0; // only one chest can be unlocked at a time
    tab->count = ready;
    tab->glow = !isPageOpen && (ready || locked);

    bool canReduce = active >= 0 && ChestSlots::canReduce(*slots.chestIn(active));
    tab->callout.show(slots.hasNewChest && !isPageOpen && (ready || locked || canReduce));
    if (ready || locked)
        tab->callout.term(ready ? "x_chests_ready_to_Open" : "x_chests_ready_to_unlock",
                          {{"x", std::to_string(ready ? ready : locked)}});
    else
        tab->callout.term("reduce_chect_unlock_time");
}

void SlotManager::OnPageChanged(int page) {
    bool wasPageOpen = std::exchange(isPageOpen, page == number);
    if (isPageOpen == wasPageOpen) return;
    newChestSlots = "";
    if (isPageOpen) later("OpenInHand", ReopenDelay, [this] { reopenPendingChest(); });
    Update_Slots();
}

void SlotManager::frame() {
    if (opened >= 0 && !ChestRewardPanel && !isPending("Open")) opened = -1;
    if (!secondHand.hasMoved()) return;
    int active = chestSlots().ActiveSlotId();
    if (active >= 0) Slots_List[size_t(active)].showTime(*chestSlots().chestIn(active));
}

// --- The player's actions

void SlotManager::ShowSlotPopup(int slot) {
    if (chestSlots().slots.empty()) return showToast("Play_live_matches_to_win_chests");
    auto* chest = chestSlots().chestIn(slot);
    if (!chest) return;
    if (chest->status == ChestSlotConfig::Ready) return AnimWhenChestReadyToOpen(slot);
    app().scenes().root()->make<SlotPopup>(slot);
}

void SlotManager::Onclick_Chest(int slot) {
    auto* chest = chestSlots().chestIn(slot);
    if (!chest) return;
    switch (chest->status) {
    case ChestSlotConfig::Locked:
        return chestSlots().StartUnLock_Slot_Cloud(slot);
    case ChestSlotConfig::Unlocking:
        return chestSlots().WatchAds(slot, Slots_List[size_t(slot)].adLoadingObj);
    case ChestSlotConfig::Ready:
        return AnimWhenChestReadyToOpen(slot);
    }
}

// --- Opening a chest

/// Moves the chest to the middle of the screen. After this animation, asks the server to open the chest.
void SlotManager::AnimWhenChestReadyToOpen(int slot) {
    auto* chest = chestSlots().chestIn(slot);
    if (!chest || opened >= 0) return;
    if (auto unfinished = ChestSlots::pendingChest(); unfinished && unfinished->number != chest->number)
        return OpenChestRewardPanel(*unfinished); // the player hasn't seen all cards of the earlier chest
    opened = slot;
    playClip(Clip::ChestUnlocked);
    later("Open", FlightTime,
          [this, pending = ChestSlots::PendingChest{slot, chest->number, chest->chestType}] {
              OpenChestRewardPanel(pending);
          });
}

void SlotManager::OpenChestRewardPanel(const ChestSlots::PendingChest& chest) {
    if (!ChestRewardPanel) ChestRewardPanel = &app().scenes().root()->make<ChestRewardUI>(chest);
}

/// Opens the stored chest again if the player hasn't seen all its cards, for example because the app ended.
void SlotManager::reopenPendingChest() {
    auto chest = ChestSlots::pendingChest();
    if (!chest || !isPageOpen || opened >= 0 || cloud().session.isOffline()) return;
    if (!std::exchange(hasReopenedChest, true)) OpenChestRewardPanel(*chest);
}
