#pragma once

#include "backend/cloud/Session.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/ChestSlotConfig.h"
#include "shared/services/MatchGifts.h"

#include <optional>

class Loading;

/// The player's chests: three slots, of which the server decides everything. What is asked for is done there
/// once, however often the player presses or the line is cut.
class ChestSlots : public Object, public WonChests {
public:
    ChestSlots();

    /// The switch for all that can be owned: without it there are no chests.
    static bool isActive();

    /// By their slots, "0" to "2"; an empty slot has no entry. All that show a chest show this record.
    TextMap<ChestSlotConfig> slots;
    /// Null for an empty slot.
    ChestSlotConfig* chestIn(int slot) { return slots.find(std::to_string(slot)); }
    /// Any of it has changed.
    Event<> callback_OnSlotDataFetch;
    /// That is being unlocked; -1 for none. There is never more than one.
    int ActiveSlotId() const;
    /// Milliseconds until a chest that is being unlocked is ready; 0 or less when it is.
    static int64_t RemainTime(const ChestSlotConfig& chest);

    /// Asks how they stand, as each new line to the server does.
    void GetSlotsData();
    void forget();

    // --- What a player does with a chest. Each answers whether it is done, and tells itself why not.

    /// Refused while another one is being unlocked.
    void StartUnLock_Slot_Cloud(int slot, Reply<bool> done = {});
    /// Whether a video can shorten its unlocking.
    static bool canReduce(const ChestSlotConfig& chest);
    /// Shows him one, and takes the time off however that ends for the screen. `spinner` is the button's.
    void WatchAds(int slot, Loading& spinner);
    /// He has watched a video for it. That counts once, and also after the end of the program.
    void ReduceSlotTime_Cloud(int slot);
    /// For its price in gems, which the caller knows that he has.
    void PurchaseSlot_Cloud(int slot);

    // --- Opening one

    /// A chest that the server has been asked to open. It is kept on the device until the player has seen all
    /// that was in it, so that the end of the program loses no card.
    struct InHand {
        int slot = -1, number = 0;
        std::string chestType;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"slot", &Me::slot}, {"no", &Me::number}, {"ct", &Me::chestType}};
    };
    static std::optional<InHand> inHand();
    /// Empties the slot, credits all that is in the chest, and answers it; none when it can't be had, and the
    /// slot is as before. For a chest that is still in hand it answers the same again.
    void ClaimChest_Cloud(const InHand& chest, Reply<std::optional<OpenedChest>> done);
    /// He has seen it all.
    static void putAway();

    // --- After a match

    void chestWon() override;
    bool isFull() const override { return slots.size() == size_t(ChestSlotConfig::SlotCount); }
    /// The home screen may still point at the chests: the player hasn't looked at them since the last one
    /// came.
    bool hasNews = true;

private:
    void started() override;
    /// What has been unlocked long enough is ready, whatever is in sight.
    void frame() override;
    /// What the server's yes means for the chest.
    using Book = std::function<void(ChestSlotConfig&, const Snapshot&)>;
    void ask(const char* function, int slot, Book book, Reply<bool> done);
    bool take(int slot, int number, const Snapshot& reply, const Book& book);

    bool isAsking = false, asksAgain = false;
    Listening connection;
};

/// Those of the running game.
inline ChestSlots& chestSlots() { return *find<ChestSlots>(); }
