#include "rewards/chests/ChestSlots.h"

#include "backend/claims/RewardClaims.h"
#include "backend/cloud/AskServer.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "platform/PreferenceStore.h"
#include "rewards/chests/ChestPrefs.h"
#include "shared/Constants.h"
#include "shared/services/Clips.h"
#include "shared/services/Toasts.h"
#include "shared/time/Countdown.h"
#include "shell/waiting/Loading.h"
#include "shell/waiting/RewardedVideo.h"
#include "store/assets/AssetsManager.h"

namespace {

using Chest = ChestSlotConfig;

constexpr int AlreadyUnlocking = 101, AnotherIsUnlocking = 114;
constexpr double AnswerSeconds = 10;
constexpr RewardedVideo Video{RewardedAd::ChestTime, Constants::PLACEMENT::ChestSlot, 0.05};
constexpr const char* ReduceTime = "assetStoreRelateFunctions-reduceTimeOfChestUnlocking";

struct SlotReply {
    bool s = false;
    int c = 0;
    int64_t unlockTime = 0;
    bool again = false; ///< true if the chest was opened before

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"s", &Me::s}, {"c", &Me::c}, {"unlockTime", &Me::unlockTime}, {"again", &Me::again}};
};

SlotReply slotReply(const Snapshot& reply) { return reply.as<SlotReply>().value_or(SlotReply{}); }

} // namespace

ChestSlots::ChestSlots() {
    provide(*this);
    provide<WonChests>(*this);
}

void ChestSlots::started() {
    // Requests all chests after each new connection, because the player may have won or opened chests on
    // another device.
    connection = cloud().session.whenConnected(this, [this] { GetSlotsData(); });
    find<RewardClaims>()->onUnheard.connect(this, [this](const std::string& function, const Snapshot&) {
        if (function == ReduceTime) GetSlotsData();
    });
}

bool ChestSlots::isActive() { return AssetsManager::isActive(); }

int64_t ChestSlots::RemainTime(const Chest& chest) { return chest.unlockTime - serverNow(); }

int ChestSlots::ActiveSlotId() const {
    for (auto& [slot, chest] : slots)
        if (chest.status == Chest::Unlocking) return std::atoi(slot.c_str());
    return -1;
}

// --- The state of the chests

void ChestSlots::frame() {
    bool isReady = false;
    for (auto& [slot, chest] : slots)
        if (chest.status == Chest::Unlocking && RemainTime(chest) <= 0) {
            chest.status = Chest::Ready;
            isReady = true;
        }
    if (isReady) callback_OnSlotDataFetch();
}

void ChestSlots::GetSlotsData() {
    if (!isActive() || hub().getCurrentUserId().empty()) return;
    if (std::exchange(isAsking, true)) {
        asksAgain = true;
        return;
    }
    auto take = [this, user = hub().getCurrentUserId()](Snapshot reply) {
        isAsking = false;
        if (std::exchange(asksAgain, false)) return GetSlotsData();
        if (!reply.ok() || user != hub().getCurrentUserId()) return;
        if (slotReply(reply).s && reply.value().contains("data")) {
            auto& data = reply.value()["data"];
            slots.clear();
            int newest = Prefs::NewestChest;
            for (int slot = 0; slot < Chest::SlotCount; ++slot) {
                auto id = std::to_string(slot);
                auto chest = data.contains(id) ? readRecord<Chest>(data[id]) : Reading<Chest>();
                if (!chest) continue;
                if (chest->number > newest) {
                    Prefs::RewardedSlotList = Prefs::RewardedSlotList.get() + id;
                    Prefs::NewestChest = std::max(Prefs::NewestChest.get(), chest->number);
                    hasNews = true;
                }
                slots[id] = std::move(*chest);
            }
        }
        callback_OnSlotDataFetch();
    };
    cloud().call("assetStoreRelateFunctions-getUserChestData", Json::object(), {this, take});
}

void ChestSlots::forget() {
    slots.clear();
    Prefs::RewardedSlotList = "";
    Prefs::NewestChest = 0;
    putAway();
}

void ChestSlots::chestWon() { GetSlotsData(); }

// --- Actions on a chest

void ChestSlots::ask(const char* function, int slot, Book book, Reply<bool> done) {
    auto* chest = chestIn(slot);
    if (!chest) return done(false);
    Json arguments = {{"slotId", slot}, {"no", chest->number}};
    auto tell = askForDeed(this, done);
    auto receive = [=, this, number = chest->number](Snapshot reply) {
        reply.ok() ? tell(take(slot, number, reply, book)) : tell({});
    };
    cloud().call(function, arguments, {this, receive});
}

bool ChestSlots::take(int slot, int number, const Snapshot& reply, const Book& book) {
    auto* chest = chestIn(slot);
    auto told = slotReply(reply);
    bool isDone = chest && chest->number == number && (told.s || told.c == AlreadyUnlocking);
    if (isDone) {
        book(*chest, reply);
        callback_OnSlotDataFetch();
    } else {
        told.c == AnotherIsUnlocking ? showToast("chestwarn") : AssetsManager::ShowToastWithError(told.c);
        GetSlotsData(); // the data on the device was outdated
    }
    return isDone;
}

void ChestSlots::StartUnLock_Slot_Cloud(int slot, Reply<bool> done) {
    if (int other = ActiveSlotId(); other >= 0 && other != slot) {
        showToast("chestwarn");
        return done(false);
    }
    playClip(Clip::ChestUnlockTimer);
    ask(
        "assetStoreRelateFunctions-startUnlockingChest", slot,
        [](Chest& chest, const Snapshot& reply) {
            chest.status = Chest::Unlocking;
            chest.unlockTime = slotReply(reply).unlockTime;
        },
        std::move(done));
}

bool ChestSlots::canReduce(const Chest& chest) {
    return chest.status == Chest::Unlocking && chest.num_video > 0 && chest.lockTime != -1 &&
           hasRewardedVideos();
}

void ChestSlots::WatchAds(int slot, Loading& spinner) {
    if (spinner.IsActive()) return;
    watchForReward(Video, spinner, [this, slot] { ReduceSlotTime_Cloud(slot); });
}

void ChestSlots::ReduceSlotTime_Cloud(int slot) {
    auto* chest = chestIn(slot);
    if (!chest) return;
    auto book = [](Chest& chest, const Snapshot& reply) {
        --chest.num_video;
        chest.unlockTime = slotReply(reply).unlockTime;
    };
    claimReward(ReduceTime, {{"slotId", slot}, {"no", chest->number}},
                [=, this, number = chest->number](const Snapshot& reply) {
                    reply.ok() ? void(take(slot, number, reply, book)) : showToast("Try_After_sometime");
                },
                {.seconds = AnswerSeconds});
}

void ChestSlots::PurchaseSlot_Cloud(int slot) {
    ask("assetStoreRelateFunctions-purchaseChestAndChangeState", slot,
        [](Chest& chest, const Snapshot&) { chest.status = Chest::Ready; }, {});
}

// --- Opening a chest

std::optional<ChestSlots::InHand> ChestSlots::inHand() {
    auto chest = readRecordText<InHand>(Prefs::ChestInHand.get());
    if (!chest || chest->slot < 0) return {};
    return *chest;
}

void ChestSlots::putAway() {
    Prefs::ChestInHand = "";
    chestSlots().callback_OnSlotDataFetch();
}

void ChestSlots::ClaimChest_Cloud(const InHand& chest, Reply<std::optional<OpenedChest>> done) {
    Prefs::ChestInHand = recordText(chest);
    app().preferences().flush(); // if the app ended now, the cards would be lost
    auto tell = ::ask<std::optional<OpenedChest>>(
        this, {.seconds = AnswerSeconds}, [done](auto opened) { done(std::move(opened)); },
        [done] {
            showToast("Try_After_sometime");
            done({});
        });
    auto take = [=, this, user = hub().getCurrentUserId()](Snapshot reply) {
        if (user != hub().getCurrentUserId()) return tell({});
        auto told = slotReply(reply);
        if (!reply.ok()) {
            showToast("Try_After_sometime");
            return tell({});
        }
        auto opened = reply.as<OpenedChest>();
        if (!told.s || !opened) {
            // The server can't open this chest, so delete it from the device, unless a newer chest has
            // already replaced it.
            if (auto held = inHand(); held && held->number == chest.number) putAway();
            AssetsManager::ShowToastWithError(told.c);
            GetSlotsData();
            return tell({});
        }
        if (auto* emptied = chestIn(chest.slot); emptied && emptied->number == chest.number) {
            slots.erase(std::to_string(chest.slot));
            callback_OnSlotDataFetch();
        }
        auto& assets = assetsManager();
        for (auto& [id, reward] : opened->assets) {
            int asset = std::atoi(id.c_str());
            auto* known = assets.GetAssetByID(asset);
            // Marks an item as new if this chest unlocked it. If the server repeats an answer, the device may
            // already have unlocked the item.
            if (reward.lockedStatus == AssetConfig::ForSale && known &&
                (told.again || known->status == AssetConfig::Locked))
                assets.addNew(asset);
            if (!told.again) assets.UpdateUserAssets(asset, reward.gainedPieces, reward.lockedStatus);
        }
        if (told.again) assets.GetUserAssetsData();
        tell(std::move(opened));
    };
    cloud().call("assetStoreRelateFunctions-claimChest", {{"slotId", chest.slot}, {"no", chest.number}},
                 {this, take});
}
