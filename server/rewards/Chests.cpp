#include "server/rewards/Chests.h"

#include "platform/Numbers.h"
#include "server/account/Accounts.h"
#include "server/account/OwnedAssets.h"
#include "server/numbers/AssetsData.h"
#include "server/numbers/CitiesData.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Function.h"

#include <ranges>

namespace {

using Chest = ChestSlotConfig;

/// Makes a chest more likely to contain an item that the player already has pieces of. This is the weight of
/// such an item; all others have weight 1.
constexpr int Favour = 3;

/// Result codes in the answers about chests.
enum {
    Done = 200,
    IsUnlocking = 101,
    IsLocked = 102,
    IsReady = 103,
    NoSuchSlot = 104,
    NoVideoLeft = 106,
    Short = 107,
    NotReady = 108,
    HasIt = 111,
    NoChest = 113,
    AnotherOne = 114
};

struct Opened {
    int number = 0; ///< number of the chest
    OpenedChest brought;

    template <class Me>
    static inline const Field<Me> fields[] = {{"no", &Me::number}, {"brought", &Me::brought}};
};

struct Slots {
    int won = 0; ///< number of chests that the player has won so far
    TextMap<Chest> chests;
    /// The last opened chest of each slot. If the answer was lost, the client can ask for its contents again.
    TextMap<Opened> opened;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"won", &Me::won}, {"chests", &Me::chests}, {"opened", &Me::opened}};
};

Path slotsOf(const std::string& uid) { return {"system", "chests", uid}; }

Slots read(Change& change, const std::string& uid) {
    auto slots = change.read<Slots>(slotsOf(uid));
    for (auto& [slot, chest] : slots.chests)
        if (chest.status == Chest::Unlocking && chest.unlockTime <= change.now) chest.status = Chest::Ready;
    return slots;
}

void keep(Change& change, const Caller& caller, const Slots& slots) {
    change.set(slotsOf(caller.uid), recordJson(slots));
}

Json answer(int code, bool isDone) { return {{"s", isDone}, {"c", code}}; }
Json refused(int code) { return answer(code, false); }

struct Arguments {
    int slotId = -1;
    int number = 0; ///< number of the chest that the player sees in the slot; 0 for any chest
    int videos = 0; ///< videos left for the chest, as shown to the player; detects repeated requests

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"slotId", &Me::slotId}, {"no", &Me::number}, {"nv", &Me::videos}};
};

/// The chest that a request is about, together with all chest slots of its player.
struct Hand {
    Hand(Change& change, const Caller& caller, const Json& arguments)
        : slots(read(change, caller.uid)), asked(readOrRefuse<Arguments>(arguments)),
          slot(std::to_string(asked.slotId)), chest(slots.chests.find(slot)) {
        if (chest && asked.number && chest->number != asked.number) chest = nullptr;
    }
    Slots slots;
    const Arguments asked;
    const std::string slot;
    Chest* chest;
};

/// Returns the city in which the match is played, or null if there is none.
const CityData* cityOf(const ServerData& data, const MatchKind& match) {
    auto* name = data.configured->citiesOf(match.variant, match.seats == 4).find(std::to_string(match.bet));
    return name ? data.findCity(*name) : nullptr;
}

/// Randomly picks the items whose pieces a chest will contain. Only items that are still locked need pieces.
TextMap<ChestRewardRange> drawAssets(Change& change, const std::string& uid, int city,
                                     const RewardsData::Chest& kind) {
    std::vector<std::string> lots;
    for (auto& [id, asset] : change.data.assets->catalogue) {
        if (!asset.isFoundIn(city)) continue;
        auto own = OwnedAssets::of(change, uid, asset.id);
        if (own.status == AssetConfig::Locked) lots.insert(lots.end(), own.pieces ? Favour : 1, id);
    }
    TextMap<ChestRewardRange> drawn;
    while (int(drawn.size()) < kind.assets && !lots.empty()) {
        auto id = lots[size_t(change.random.range(0, int(lots.size())))];
        std::erase(lots, id);
        drawn[id] = kind.pieces;
    }
    return drawn;
}

int draw(Change& change, const ChestRewardRange& range) {
    return change.random.range(range.lowerValue, range.uperValue + 1);
}

} // namespace

std::string Chests::win(Change& change, const std::string& uid, const MatchKind& match) {
    auto* city = cityOf(change.data, match);
    if (!city || !change.data.configured->active_asset) return "";

    auto slots = read(change, uid);
    int free = 0;
    while (free < Chest::SlotCount && slots.chests.contains(std::to_string(free))) ++free;
    if (free == Chest::SlotCount) return "";

    std::vector<std::string> kinds;
    for (auto code : std::views::split(city->chests, ',')) kinds.emplace_back(code.begin(), code.end());
    auto type = kinds[size_t(change.random.range(0, int(kinds.size())))];
    auto& kind = *change.data.rewards->chests.find(type);
    auto chest = kind.config;
    chest.chestType = type;
    chest.betCountryname = std::to_string(city->place);
    chest.number = ++slots.won;
    // The first chest can be opened immediately, to show new players what chests are for.
    if (chest.number == 1) chest.status = Chest::Ready;
    chest.r.pieces = drawAssets(change, uid, city->place, kind);
    slots.chests[std::to_string(free)] = std::move(chest);
    change.set(slotsOf(uid), recordJson(slots));
    return type;
}

// --- Functions

Json getUserChestData(Change& change, const Caller& caller, const Json&) {
    auto slots = read(change, caller.uid);
    Json data = {{"os", ""}};
    for (int slot = 0; slot < Chest::SlotCount; ++slot) {
        auto id = std::to_string(slot);
        auto* chest = slots.chests.find(id);
        if (!chest) continue;
        auto& filled = data["os"].get_ref<std::string&>();
        filled += (filled.empty() ? "" : ",") + id;
        data[id] = recordJson(*chest);
    }
    return {{"s", true}, {"data", std::move(data)}};
}

Json startUnlockingChest(Change& change, const Caller& caller, const Json& arguments) {
    Hand hand(change, caller, arguments);
    if (!hand.chest) return refused(NoChest);
    auto& chest = *hand.chest;
    if (chest.status == Chest::Ready) return refused(IsReady);
    bool isNew = chest.status == Chest::Locked;
    if (isNew) {
        for (auto& [slot, other] : hand.slots.chests)
            if (other.status == Chest::Unlocking) return refused(AnotherOne);
        chest.status = Chest::Unlocking;
        chest.unlockTime = change.now + chest.lockTime * int64_t(60000);
        keep(change, caller, hand.slots);
    }
    auto reply = answer(isNew ? Done : IsUnlocking, isNew);
    reply["unlockTime"] = chest.unlockTime;
    return reply;
}

Json reduceTimeOfChestUnlocking(Change& change, const Caller& caller, const Json& arguments) {
    Hand hand(change, caller, arguments);
    if (!hand.chest) return refused(NoChest);
    auto& chest = *hand.chest;
    if (chest.status != Chest::Unlocking) return refused(chest.status == Chest::Ready ? IsReady : IsLocked);
    if (hand.asked.videos <= chest.num_video) {
        if (chest.num_video < 1) return refused(NoVideoLeft);
        --chest.num_video;
        chest.unlockTime -= chest.reduceTime * int64_t(60000);
        keep(change, caller, hand.slots);
    }
    auto reply = answer(Done, true);
    reply["unlockTime"] = chest.unlockTime;
    return reply;
}

Json purchaseChestAndChangeState(Change& change, const Caller& caller, const Json& arguments) {
    Hand hand(change, caller, arguments);
    if (!hand.chest) return refused(NoChest);
    auto& chest = *hand.chest;
    if (chest.status == Chest::Ready) return answer(HasIt, true);
    if (!change.attempt([&] { Accounts::pay(change, caller, Accounts::Gems, chest.pricePurchase.value); }))
        return refused(Short);
    chest.status = Chest::Ready;
    keep(change, caller, hand.slots);
    return answer(Done, true);
}

/// Opens a chest and credits its contents. If the client asks for the same chest again, it gets the same
/// answer.
Json claimChest(Change& change, const Caller& caller, const Json& arguments) {
    Hand hand(change, caller, arguments);
    if (!hand.chest) {
        auto* before = hand.slots.opened.find(hand.slot);
        if (!before || (hand.asked.number && before->number != hand.asked.number)) return refused(NoChest);
        auto reply = answer(Done, true);
        reply.update(recordJson(before->brought));
        reply["again"] = true;
        return reply;
    }
    auto chest = *hand.chest;
    if (chest.status != Chest::Ready) return refused(NotReady);

    OpenedChest brought{.coins = draw(change, chest.r.coins), .gems = draw(change, chest.r.gems)};
    for (auto& [id, range] : chest.r.pieces) {
        int pieces = draw(change, range);
        auto own = OwnedAssets::addPieces(change, caller.uid, numberOf<int>(id).value_or(0), pieces);
        brought.assets[id] = {pieces, own.status};
    }
    auto balances = Accounts::statsOf(caller) / "m";
    change.add(balances / Accounts::Coins, brought.coins);
    change.add(balances / Accounts::Gems, brought.gems);
    hand.slots.opened[hand.slot] = {chest.number, brought};
    hand.slots.chests.erase(hand.slot);
    keep(change, caller, hand.slots);
    auto reply = answer(Done, true);
    reply.update(recordJson(brought));
    return reply;
}
