#pragma once

#include "backend/hub/FreshState.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/ChestSlotConfig.h"
#include "shared/services/MatchGifts.h"

#include <optional>

class Loading;

/// The player's chests, in three slots.
///
/// The server decides what happens to the chests. It executes each request only once, even if the player
/// presses twice or the connection is lost.
class ChestSlots : public Object, public WonChests {
public:
    ChestSlots();

    /// True if collectable items are switched on. Without them there are no chests, because chests contain
    /// their pieces.
    static bool isActive();

    /// Chests by slot, from "0" to "2". An empty slot has no entry. All screens read these records. Until the
    /// server answers, these are the last chests that the device knows.
    TextMap<ChestSlotConfig> slots;
    /// Returns null if the slot is empty.
    ChestSlotConfig* chestIn(int slot) { return slots.find(std::to_string(slot)); }
    /// Notifies listeners that a chest has changed.
    Event<> callback_OnSlotDataFetch;
    /// Returns the slot whose chest is being unlocked, or -1. Only one chest can be unlocked at a time.
    int ActiveSlotId() const;
    /// Returns the milliseconds until `chest` is unlocked. 0 or less if it is ready.
    static int64_t RemainTime(const ChestSlotConfig& chest);

    /// Requests all chests from the server. This also happens after each new connection.
    void GetSlotsData();
    void forget();

    // --- Actions on a chest. Each answers whether it succeeded, and shows a toast with the reason if it
    // didn't.

    /// Starts to unlock a chest, and answers whether that succeeded. Only one chest can be unlocked at a
    /// time.
    void StartUnLock_Slot_Cloud(int slot, Reply<bool> done = {});
    /// True if watching a video can shorten the unlocking of `chest`.
    static bool canReduce(const ChestSlotConfig& chest);
    /// Plays a video that shortens the time until the chest in `slot` is unlocked. The video counts even if
    /// the player leaves the screen. `spinner` is the loading animation on the pressed button.
    void WatchAds(int slot, Loading& spinner);
    /// Asks the server to shorten the unlocking after the player has watched a video. The device stores the
    /// request until the server answers, so it isn't lost if the app ends.
    void ReduceSlotTime_Cloud(int slot);
    /// Unlocks a chest immediately for its price in gems. The caller must check that the player can pay.
    void PurchaseSlot_Cloud(int slot);

    // --- Opening a chest

    /// A chest that the server has been asked to open. The device stores it until the player has seen all
    /// cards, so no card is lost if the app ends.
    struct PendingChest {
        int slot = -1, number = 0;
        std::string chestType;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"slot", &Me::slot}, {"no", &Me::number}, {"ct", &Me::chestType}};
    };
    static std::optional<PendingChest> pendingChest();
    /// Asks the server to open a chest. Answers with its contents, or with nothing if that failed. A repeated
    /// request gets the same contents.
    void ClaimChest_Cloud(const PendingChest& chest, Reply<std::optional<OpenedChest>> done);
    /// Deletes the chest that `pendingChest` returns, for example after the player has seen all its cards.
    static void clearPendingChest();

    // --- After a match

    void chestWon() override;
    bool isFull() const override { return slots.size() == size_t(ChestSlotConfig::SlotCount); }
    /// True if the player hasn't opened the chests' page since they won the last chest. The home screen then
    /// shows a hint at the page's tab.
    bool hasNewChest = true;

private:
    void started() override;
    /// Marks chests as ready when their unlocking time is over, whatever screen is open.
    void frame() override;
    /// Replaces all chests with those that the server has sent, by slot. Marks the new ones.
    void replaceChests(const Json& chestsBySlot);
    /// Updates the stored data of a chest after the server has accepted a request.
    using UpdateChest = std::function<void(ChestSlotConfig&, const Snapshot&)>;
    void callServer(const char* function, int slot, UpdateChest updateChest, Reply<bool> done);
    bool applyReply(int slot, int number, const Snapshot& reply, const UpdateChest& updateChest);

    bool isFetching = false, mustFetchAgain = false;
    FreshState freshState{*this, [this] { GetSlotsData(); }};
};

inline ChestSlots& chestSlots() { return *find<ChestSlots>(); }
