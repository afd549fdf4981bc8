#pragma once

#include "backend/cloud/Session.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/ChestSlotConfig.h"
#include "shared/services/MatchGifts.h"

#include <optional>

class Loading;

/// The player's chests, in three slots.
///
/// The server decides everything about them. It executes each request only once, even if the player presses
/// twice or the connection is lost.
class ChestSlots : public Object, public WonChests {
public:
    ChestSlots();

    /// True if assets are enabled. Without assets there are no chests.
    static bool isActive();

    /// Chests by slot, from "0" to "2". An empty slot has no entry. All screens read these records.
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

    /// Starts to unlock a chest. Rejected while another chest is being unlocked.
    void StartUnLock_Slot_Cloud(int slot, Reply<bool> done = {});
    /// True if watching a video can shorten the unlocking of `chest`.
    static bool canReduce(const ChestSlotConfig& chest);
    /// Plays a video that shortens the unlocking. The video counts even if the player leaves the screen.
    /// `spinner` belongs to the pressed button.
    void WatchAds(int slot, Loading& spinner);
    /// Claims the shorter time after a video was watched. The claim is stored, so the video counts exactly
    /// once, even if the program ends.
    void ReduceSlotTime_Cloud(int slot);
    /// Unlocks a chest immediately for its price in gems. The caller must check that the player can pay.
    void PurchaseSlot_Cloud(int slot);

    // --- Opening a chest

    /// A chest that the server has been asked to open. The device stores it until the player has seen all
    /// cards, so no card is lost if the program ends.
    struct InHand {
        int slot = -1, number = 0;
        std::string chestType;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"slot", &Me::slot}, {"no", &Me::number}, {"ct", &Me::chestType}};
    };
    static std::optional<InHand> inHand();
    /// Opens a chest: the server credits the contents and empties the slot. Answers with the contents, or
    /// with nothing if that failed. If the chest is still in hand, the server answers with the same contents
    /// again.
    void ClaimChest_Cloud(const InHand& chest, Reply<std::optional<OpenedChest>> done);
    /// Clears the chest in hand. Called after the player has seen all its cards.
    static void putAway();

    // --- After a match

    void chestWon() override;
    bool isFull() const override { return slots.size() == size_t(ChestSlotConfig::SlotCount); }
    /// True if the player hasn't opened the chests' page since the last chest was won. Home then points to
    /// that page.
    bool hasNews = true;

private:
    void started() override;
    /// Marks chests as ready when their unlocking time is over, whatever screen is open.
    void frame() override;
    /// Updates a chest after the server has accepted a request.
    using Book = std::function<void(ChestSlotConfig&, const Snapshot&)>;
    void ask(const char* function, int slot, Book book, Reply<bool> done);
    bool take(int slot, int number, const Snapshot& reply, const Book& book);

    bool isAsking = false, asksAgain = false;
    Listening connection;
};

/// Returns the `ChestSlots` of the running game.
inline ChestSlots& chestSlots() { return *find<ChestSlots>(); }
