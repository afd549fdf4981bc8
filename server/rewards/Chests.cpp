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
#include "server/rewards/Rewards.h"
#include "time/Spans.h"

#include <ranges>

namespace {

using Chest = ChestSlotConfig;

/// Makes a chest more likely to contain an item that the player already has pieces of. This is the weight of
/// such an item; all others have weight 1.
constexpr int StartedItemWeight = 3;

/// Result codes in the answers about chests.
enum {
    Done = 200,
    IsUnlocking = 101,
    IsLocked = 102,
    IsReady = 103,
    NoSuchSlot = 104,
    NoVideoLeft = 106,
    TooFewGems = 107,
    NotReady = 108,
    AlreadyUnlocked = 111,
    NoChest = 113,
    OtherIsUnlocking = 114
};

struct Opened {
    int number = 0; ///< counts the chests that the player has won, from 1
    OpenedChest contents;

    template <class Me>
    static inline const Field<Me> fields[] = {{"no", &Me::number}, {"brought", &Me::contents}};
};

struct Slots {
    int wonCount = 0; ///< number of chests that the player has won so far
    TextMap<Chest> chests;
    /// The last opened chest of each slot. If the answer was lost, the client can ask for its contents again.
    TextMap<Opened> opened;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"won", &Me::wonCount}, {"chests", &Me::chests}, {"opened", &Me::opened}};
};

Path slotsOf(const std::string& uid) { return {"system", "chests", uid}; }

Slots readSlots(Change& change, const std::string& uid) {
    auto slots = change.read<Slots>(slotsOf(uid));
    for (auto& [slot, chest] : slots.chests)
        if (chest.status == Chest::Unlocking && chest.unlockTime <= change.now) chest.status = Chest::Ready;
    return slots;
}

void saveSlots(Change& change, const Caller& caller, const Slots& slots) {
    change.set(slotsOf(caller.uid), recordJson(slots));
}

/// Answers to requests about chests. "s" is true for a success, and "c" is a result code.
Json accepted(int code = Done) { return {{"s", true}, {"c", code}}; }
Json refused(int code) { return {{"s", false}, {"c", code}}; }

struct Arguments {
    int slotId = -1;
    int number = 0;     ///< number of the chest that the player sees in the slot; 0 for any chest
    int videosLeft = 0; ///< videos left for the chest, as shown to the player; detects repeated requests

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"slotId", &Me::slotId}, {"no", &Me::number}, {"nv", &Me::videosLeft}};
};

/// The chest that a request is about, together with all chest slots of its player.
struct ChestRequest {
    ChestRequest(Change& change, const Caller& caller, const Json& json)
        : slots(readSlots(change, caller.uid)), arguments(readOrRefuse<Arguments>(json)),
          slotKey(std::to_string(arguments.slotId)), chest(slots.chests.find(slotKey)) {
        // The player may see an older chest that was in this slot.
        bool isOther = chest && arguments.number && chest->number != arguments.number;
        if (isOther) chest = nullptr;
    }
    Slots slots;
    const Arguments arguments;
    const std::string slotKey;
    Chest* chest; ///< null if the chest is no longer in the slot
};

/// Returns the city in which the match is played, or null if there is none.
const CityData* cityOf(const ServerData& data, const MatchKind& match) {
    auto* name = data.configured->citiesOf(match.variant, match.seats == 4).find(std::to_string(match.betId));
    return name ? data.findCity(*name) : nullptr;
}

/// Randomly picks the items whose pieces a chest will contain. Only items that are still locked need pieces.
TextMap<ChestRewardRange> drawAssets(Change& change, const std::string& uid, int city,
                                     const RewardsData::Chest& kind) {
    std::vector<std::string> candidates;
    for (auto& [id, asset] : change.data.assets->catalogue) {
        if (!asset.isFoundIn(city)) continue;
        auto owned = OwnedAssets::progressOf(change, uid, asset.id);
        // Items of which the player already has pieces are more likely.
        if (owned.status == AssetConfig::Locked)
            candidates.insert(candidates.end(), owned.pieces ? StartedItemWeight : 1, id); // repeats the id
    }
    TextMap<ChestRewardRange> drawn;
    while (int(drawn.size()) < kind.assetCount && !candidates.empty()) {
        auto choice = size_t(change.random.range(0, int(candidates.size())));
        auto id = candidates[choice];
        std::erase(candidates, id);
        drawn[id] = kind.pieces;
    }
    return drawn;
}

int drawAmount(Change& change, const ChestRewardRange& range) {
    return change.random.range(range.lowerValue, range.uperValue + 1);
}

/// Returns the contents of the chest that was last opened in this slot, for a client that asks for them
/// again.
Json repeatedContents(const ChestRequest& request) {
    int number = request.arguments.number;
    auto* lastOpened = request.slots.opened.find(request.slotKey);
    if (!lastOpened || (number && lastOpened->number != number)) return refused(NoChest);
    auto reply = accepted();
    reply.update(recordJson(lastOpened->contents));
    reply["again"] = true; // the contents aren't credited again
    return reply;
}

} // namespace

std::string Chests::win(Change& change, const std::string& uid, const MatchKind& match) {
    auto* city = cityOf(change.data, match);
    bool hasAssetStore = change.data.configured->active_asset; // chests contain pieces of its items
    if (!city || !hasAssetStore) return "";

    auto slots = readSlots(change, uid);
    int freeSlot = 0;
    while (freeSlot < Chest::SlotCount && slots.chests.contains(std::to_string(freeSlot))) ++freeSlot;
    if (freeSlot == Chest::SlotCount) return "";

    std::vector<std::string> types;
    for (auto type : std::views::split(city->chests, ',')) types.emplace_back(type.begin(), type.end());
    auto type = types[size_t(change.random.range(0, int(types.size())))];
    auto& kind = *change.data.rewards->chests.find(type);
    auto chest = kind.config;
    chest.chestType = type;
    chest.betCountryname = std::to_string(city->cityIndex); // the city's number, not its name
    chest.number = ++slots.wonCount;
    // The first chest can be opened immediately, to show new players what chests are for.
    if (chest.number == 1) chest.status = Chest::Ready;
    chest.rewards.pieces = drawAssets(change, uid, city->cityIndex, kind);
    slots.chests[std::to_string(freeSlot)] = std::move(chest);
    change.set(slotsOf(uid), recordJson(slots));
    return type;
}

// --- Functions

/// Returns the chests of all slots. "os" lists the slots that aren't empty.
Json getUserChestData(Change& change, const Caller& caller, const Json&) {
    auto slots = readSlots(change, caller.uid);
    Json data = {{"os", ""}};
    std::string filledSlots;
    for (int slot = 0; slot < Chest::SlotCount; ++slot) {
        auto id = std::to_string(slot);
        auto* chest = slots.chests.find(id);
        if (!chest) continue;
        filledSlots += (filledSlots.empty() ? "" : ",") + id;
        data[id] = recordJson(*chest);
    }
    data["os"] = filledSlots;
    return {{"s", true}, {"data", std::move(data)}};
}

/// Starts the time after which a chest can be opened.
Json startUnlockingChest(Change& change, const Caller& caller, const Json& arguments) {
    ChestRequest request(change, caller, arguments);
    if (!request.chest) return refused(NoChest);
    auto& chest = *request.chest;
    if (chest.status == Chest::Ready) return refused(IsReady);
    bool isNew = chest.status == Chest::Locked;
    if (isNew) {
        for (auto& [slot, other] : request.slots.chests)
            if (other.status == Chest::Unlocking) return refused(OtherIsUnlocking);
        chest.status = Chest::Unlocking;
        chest.unlockTime = change.now + chest.lockTime * Span::Minute;
        saveSlots(change, caller, request.slots);
        Accounts::countChange(change, caller);
    }
    auto reply = isNew ? accepted() : refused(IsUnlocking);
    reply["unlockTime"] = chest.unlockTime;
    return reply;
}

/// Shortens the time until a chest is unlocked, because the player has watched a video.
Json reduceTimeOfChestUnlocking(Change& change, const Caller& caller, const Json& arguments) {
    ChestRequest request(change, caller, arguments);
    if (!request.chest) return refused(NoChest);
    auto& chest = *request.chest;
    if (chest.status != Chest::Unlocking) return refused(chest.status == Chest::Ready ? IsReady : IsLocked);
    // If the chest has fewer videos left than the player saw, this video was already counted, and the client
    // repeats its request.
    bool isRepeated = request.arguments.videosLeft > chest.num_video;
    if (!isRepeated) {
        if (chest.num_video < 1) return refused(NoVideoLeft);
        --chest.num_video;
        chest.unlockTime -= chest.reduceTime * Span::Minute;
        saveSlots(change, caller, request.slots);
        Accounts::countChange(change, caller);
    }
    auto reply = accepted();
    reply["unlockTime"] = chest.unlockTime;
    return reply;
}

/// Unlocks a chest at once, for gems.
Json purchaseChestAndChangeState(Change& change, const Caller& caller, const Json& arguments) {
    ChestRequest request(change, caller, arguments);
    if (!request.chest) return refused(NoChest);
    auto& chest = *request.chest;
    if (chest.status == Chest::Ready) return accepted(AlreadyUnlocked);
    bool isPaid =
        change.attempt([&] { Accounts::pay(change, caller, Accounts::Gems, chest.pricePurchase.value); });
    if (!isPaid) return refused(TooFewGems);
    chest.status = Chest::Ready;
    saveSlots(change, caller, request.slots);
    return accepted();
}

/// Opens a chest and credits its contents. If the client asks for the same chest again, it gets the same
/// answer.
Json claimChest(Change& change, const Caller& caller, const Json& arguments) {
    ChestRequest request(change, caller, arguments);
    if (!request.chest) return repeatedContents(request);
    auto chest = *request.chest;
    if (chest.status != Chest::Ready) return refused(NotReady);

    OpenedChest contents{.coins = drawAmount(change, chest.rewards.coins),
                         .gems = drawAmount(change, chest.rewards.gems)};
    for (auto& [id, range] : chest.rewards.pieces) {
        int pieces = drawAmount(change, range);
        auto asset = OwnedAssets::addPieces(change, caller.uid, numberOf<int>(id).value_or(0), pieces);
        contents.assets[id] = {pieces, asset.status};
    }
    auto balances = Rewards::balancesOf(caller);
    change.add(balances / Accounts::Coins, contents.coins);
    change.add(balances / Accounts::Gems, contents.gems);
    request.slots.opened[request.slotKey] = {chest.number, contents};
    request.slots.chests.erase(request.slotKey);
    saveSlots(change, caller, request.slots);
    auto reply = accepted();
    reply.update(recordJson(contents));
    return reply;
}
