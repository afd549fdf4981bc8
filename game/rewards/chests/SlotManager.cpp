#include "rewards/chests/SlotManager.h"

#include "backend/cloud/Cloud.h"
#include "platform/Scenes.h"
#include "rewards/chests/ChestPrefs.h"
#include "rewards/chests/SlotPopup.h"
#include "shared/services/Clips.h"
#include "shared/services/Toasts.h"

namespace {

constexpr double FlightTime = 1;
/// Seconds for which the player sees the page before a pending chest opens again.
constexpr double ReopenDelay = 0.6;

} // namespace

SlotManager::SlotManager(Node& pages) : HomePage(pages, "SlotManager", TabNumber::Chests, "chest", "Chests") {
    for (int slot = 0; slot < ChestSlotConfig::SlotCount; ++slot) {
        auto& view = Slots_List.add();
        view.slot.onClick = [this, slot] { ShowSlotPopup(slot); };
        view.chestButton.onClick = [this, slot] { Onclick_Chest(slot); };
    }
    chestSlots().callback_OnSlotDataFetch.connect(this, [this] {
        Update_Slots();
        // The server may have opened a chest after the request had timed out. Its cards are shown now.
        later("OpenInHand", ReopenDelay, [this] { reopenPendingChest(); });
    });
}

void SlotManager::Update_Slots() {
    comingSoon.show(!ChestSlots::isActive());
    if (comingSoon.shown()) return;
    auto& slots = chestSlots();
    if (isPageOpen) slots.hasNewChest = false;
    // `RewardedSlotList` has one digit for each slot with a new chest, such as "02".
    if (isPageOpen && !Prefs::RewardedSlotList.get().empty()) {
        newChestSlots += Prefs::RewardedSlotList.get();
        Prefs::RewardedSlotList = "";
        playClip(Clip::ChestPromptHome);
    }
    bool isOneUnlocking = slots.ActiveSlotId() >= 0;
    for (int slot = 0; slot < ChestSlotConfig::SlotCount; ++slot) {
        auto& view = Slots_List[size_t(slot)];
        view.InitHomeSlot(slots.chestIn(slot), isOneUnlocking);
        bool isNew = newChestSlots.find(std::to_string(slot)) != newChestSlots.npos;
        view.Shine = isNew && view.slotStatus != HomeSlot::Status::Empty;
    }
    updateTab();
}

void SlotManager::updateTab() {
    auto& slots = chestSlots();
    int toOpen = ChestSlots::pendingChest() ? 1 : 0; // its cards haven't all been seen
    int toUnlock = 0;
    for (auto& [slot, chest] : slots.slots) {
        if (chest.status == ChestSlotConfig::Ready) ++toOpen;
        if (chest.status == ChestSlotConfig::Locked) ++toUnlock;
    }
    int active = slots.ActiveSlotId();
    if (active >= 0) toUnlock = 0; // only one chest can be unlocked at a time
    bool hasTask = toOpen > 0 || toUnlock > 0;
    tab->count = toOpen;
    tab->glow = !isPageOpen && hasTask;

    bool canReduce = active >= 0 && ChestSlots::canReduce(*slots.chestIn(active));
    tab->callout.show(slots.hasNewChest && !isPageOpen && (hasTask || canReduce));
    if (toOpen > 0)
        tab->callout.term("x_chests_ready_to_Open", {{"x", std::to_string(toOpen)}});
    else if (toUnlock > 0)
        tab->callout.term("x_chests_ready_to_unlock", {{"x", std::to_string(toUnlock)}});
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
    bool isOpening = ChestRewardPanel || isPending("Open");
    if (!isOpening && opened >= 0) opened = -1; // the player has closed the panel
    if (!secondHand.updateSecond()) return;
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
        return chestSlots().WatchAds(slot, Slots_List[size_t(slot)].adLoadingObj); // shortens the unlocking
    case ChestSlotConfig::Ready:
        return AnimWhenChestReadyToOpen(slot);
    }
}

// --- Opening a chest

/// Moves the chest to the middle of the screen. After this animation, asks the server to open the chest.
void SlotManager::AnimWhenChestReadyToOpen(int slot) {
    auto* chest = chestSlots().chestIn(slot);
    if (!chest || opened >= 0) return; // a chest is already being opened
    auto pendingChest = ChestSlots::pendingChest();
    bool isOtherPending = pendingChest && pendingChest->number != chest->number;
    if (isOtherPending) return OpenChestRewardPanel(*pendingChest); // its cards haven't all been seen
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
    bool isOpening = opened >= 0;
    if (!chest || !isPageOpen || isOpening || cloud().session.isOffline()) return;
    // The chest stays in its slot until the server confirms that it is open. Until then, tries it only once.
    auto* inSlot = chestSlots().chestIn(chest->slot);
    bool isUnconfirmed = inSlot && inSlot->number == chest->number;
    if (isUnconfirmed && hasReopenedChest) return;
    if (isUnconfirmed) hasReopenedChest = true;
    OpenChestRewardPanel(*chest);
}
