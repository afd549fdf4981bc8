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

constexpr int AlreadyUnlocking = 101, AnotherIsUnlocking = 114; // error codes of the server
constexpr double AnswerSeconds = 10;
constexpr RewardedVideo Video{
    .ownAd = RewardedAd::ChestTime, .placement = Constants::PLACEMENT::ChestSlot, .ownAdDelay = 0.05};
constexpr const char* ReduceTime = "assetStoreRelateFunctions-reduceTimeOfChestUnlocking";

struct SlotReply {
    bool isSuccess = false;
    int errorCode = 0;
    int64_t unlockTime = 0;
    bool isRepeated = false; ///< true if the chest was opened before

    template <class Me>
    static inline const Field<Me> fields[] = {{"s", &Me::isSuccess},
                                              {"c", &Me::errorCode},
                                              {"unlockTime", &Me::unlockTime},
                                              {"again", &Me::isRepeated}};
};

SlotReply slotReply(const Snapshot& reply) { return reply.as<SlotReply>().value_or(SlotReply{}); }

/// Adds the pieces from an opened chest to the player's items on this device. If the server has repeated an
/// earlier answer, the pieces may have been added before, so all items are loaded again instead.
void addItems(const OpenedChest& opened, bool isRepeated) {
    auto& assets = assetsManager();
    for (auto& [id, reward] : opened.assets) {
        int asset = std::atoi(id.c_str());
        auto* known = assets.GetAssetByID(asset);
        // Marks an item as new if this chest unlocked it. If the answer is repeated, the device may already
        // have the item's new status, so that status doesn't count.
        bool isUnlocked = reward.lockedStatus == AssetConfig::ForSale;
        bool wasLocked = known && (isRepeated || known->status == AssetConfig::Locked);
        if (isUnlocked && wasLocked) assets.markNew(asset);
        if (!isRepeated) assets.UpdateUserAssets(asset, reward.gainedPieces, reward.lockedStatus);
    }
    if (isRepeated) assets.GetUserAssetsData();
}

} // namespace

ChestSlots::ChestSlots() {
    provide(*this);
    provide<WonChests>(*this);
}

void ChestSlots::started() {
    freshState.keepOnDevice(slots, Prefs::Chests, callback_OnSlotDataFetch);
    find<RewardClaims>()->onLateReply.connect(this, [this](const std::string& function, const Snapshot&) {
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
    if (isReady) callback_OnSlotDataFetch(); // notifies the listeners
}

void ChestSlots::GetSlotsData() {
    if (!isActive() || hub().getCurrentUserId().empty()) return;
    if (isFetching) {
        mustFetchAgain = true; // the answer to the first request may already be outdated
        return;
    }
    isFetching = true;
    auto onReply = [this, user = hub().getCurrentUserId()](Snapshot reply) {
        isFetching = false;
        bool isOutdated = std::exchange(mustFetchAgain, false);
        if (isOutdated) return GetSlotsData();
        if (!reply.ok() || user != hub().getCurrentUserId()) return;
        bool hasChests = slotReply(reply).isSuccess && reply.value().contains("data");
        if (hasChests) replaceChests(reply.value()["data"]);
        callback_OnSlotDataFetch();
    };
    cloud().call("assetStoreRelateFunctions-getUserChestData", Json::object(), {this, onReply});
}

void ChestSlots::replaceChests(const Json& chestsBySlot) {
    slots.clear();
    const int newestBefore = Prefs::NewestChest;
    for (int slot = 0; slot < Chest::SlotCount; ++slot) {
        auto id = std::to_string(slot);
        if (!chestsBySlot.contains(id)) continue;
        auto chest = readRecord<Chest>(chestsBySlot[id]);
        if (!chest) continue;
        bool isNew = chest->number > newestBefore; // the server numbers a player's chests in order
        if (isNew) {
            // Slots with new chests shine when the player opens the page.
            Prefs::RewardedSlotList = Prefs::RewardedSlotList.get() + id;
            Prefs::NewestChest = std::max(Prefs::NewestChest.get(), chest->number);
            hasNewChest = true;
        }
        slots[id] = std::move(*chest);
    }
}

void ChestSlots::forget() {
    slots.clear();
    Prefs::RewardedSlotList = "";
    Prefs::NewestChest = 0;
    clearPendingChest();
}

void ChestSlots::chestWon() { GetSlotsData(); }

// --- Actions on a chest

void ChestSlots::callServer(const char* function, int slot, UpdateChest updateChest, Reply<bool> done) {
    auto* chest = chestIn(slot);
    if (!chest) return done(false);
    // "no" is the number of the chest, because the slot may contain another one by now.
    Json arguments = {{"slotId", slot}, {"no", chest->number}};
    // `finish` passes the result to `done`, or false if the server doesn't answer in time.
    auto finish = actionReply(this, done);
    auto onReply = [=, this, number = chest->number](Snapshot reply) {
        if (!reply.ok()) return finish({}); // an empty result shows an error message
        finish(applyReply(slot, number, reply, updateChest));
    };
    cloud().call(function, arguments, {this, onReply});
}

bool ChestSlots::applyReply(int slot, int number, const Snapshot& reply, const UpdateChest& updateChest) {
    auto* chest = chestIn(slot);
    auto result = slotReply(reply);
    bool isSameChest = chest && chest->number == number;
    // `AlreadyUnlocking` means that an earlier request has succeeded, but its answer was lost.
    bool isAccepted = result.isSuccess || result.errorCode == AlreadyUnlocking;
    if (isSameChest && isAccepted) {
        updateChest(*chest, reply);
        callback_OnSlotDataFetch();
        return true;
    }
    if (result.errorCode == AnotherIsUnlocking)
        showToast("chestwarn");
    else
        AssetsManager::ShowToastWithError(result.errorCode);
    GetSlotsData(); // the data on the device was outdated
    return false;
}

void ChestSlots::StartUnLock_Slot_Cloud(int slot, Reply<bool> done) {
    int unlockingSlot = ActiveSlotId();
    bool isOtherUnlocking = unlockingSlot >= 0 && unlockingSlot != slot;
    if (isOtherUnlocking) {
        showToast("chestwarn");
        return done(false);
    }
    playClip(Clip::ChestUnlockTimer);
    callServer(
        "assetStoreRelateFunctions-startUnlockingChest", slot,
        [](Chest& chest, const Snapshot& reply) {
            chest.status = Chest::Unlocking;
            chest.unlockTime = slotReply(reply).unlockTime;
        },
        std::move(done));
}

bool ChestSlots::canReduce(const Chest& chest) {
    constexpr int NoLockTime = -1;
    if (chest.status != Chest::Unlocking || chest.lockTime == NoLockTime) return false;
    return chest.num_video > 0 && hasRewardedVideos();
}

void ChestSlots::WatchAds(int slot, Loading& spinner) {
    if (spinner.IsActive()) return; // a video is already loading
    watchForReward(Video, spinner, ReduceTime, [this, slot] { ReduceSlotTime_Cloud(slot); });
}

void ChestSlots::ReduceSlotTime_Cloud(int slot) {
    auto* chest = chestIn(slot);
    if (!chest) return;
    auto updateChest = [](Chest& chest, const Snapshot& reply) {
        --chest.num_video; // the number of videos that can still shorten the unlocking
        chest.unlockTime = slotReply(reply).unlockTime;
    };
    auto onReply = [=, this, number = chest->number](const Snapshot& reply) {
        if (!reply.ok()) return showToast("Try_After_sometime");
        applyReply(slot, number, reply, updateChest);
    };
    // "no" is the number of the chest, because the slot may contain another one by now.
    claimReward(ReduceTime, {{"slotId", slot}, {"no", chest->number}}, onReply, {.seconds = AnswerSeconds});
}

void ChestSlots::PurchaseSlot_Cloud(int slot) {
    callServer("assetStoreRelateFunctions-purchaseChestAndChangeState", slot,
               [](Chest& chest, const Snapshot&) { chest.status = Chest::Ready; }, {});
}

// --- Opening a chest

std::optional<ChestSlots::PendingChest> ChestSlots::pendingChest() {
    auto chest = readRecordText<PendingChest>(Prefs::ChestInHand.get());
    if (!chest || chest->slot < 0) return {};
    return *chest;
}

void ChestSlots::clearPendingChest() {
    Prefs::ChestInHand = "";
    chestSlots().callback_OnSlotDataFetch();
}

void ChestSlots::ClaimChest_Cloud(const PendingChest& chest, Reply<std::optional<OpenedChest>> done) {
    Prefs::ChestInHand = recordText(chest);
    app().preferences().flush(); // if the app ended now, the cards would be lost
    // Without an answer, the chest stays pending. It then opens by itself after the next connection, or at
    // the next visit to home.
    constexpr const char* PendingTerm = "Reward_follows";
    auto onTimeout = [done] {
        showToast(PendingTerm);
        done({});
    };
    // `finish` passes the chest to `done`, unless `onTimeout` has already answered.
    auto finish = ::ask<std::optional<OpenedChest>>(
        this, {.seconds = AnswerSeconds}, [done](auto opened) { done(std::move(opened)); }, onTimeout);
    auto onReply = [=, this, user = hub().getCurrentUserId()](Snapshot reply) {
        bool isOtherUser = user != hub().getCurrentUserId(); // the player has signed out meanwhile
        if (isOtherUser) return finish({});
        auto result = slotReply(reply);
        if (!reply.ok()) {
            bool isAnswered = reply.error() != Session::Offline && reply.error() != Session::Forgotten;
            showToast(isAnswered ? "Try_After_sometime" : PendingTerm);
            return finish({});
        }
        auto opened = reply.as<OpenedChest>();
        if (!result.isSuccess || !opened) {
            // The server can't open this chest, so delete it from the device, unless a newer chest has
            // already replaced it.
            if (auto pending = pendingChest(); pending && pending->number == chest.number)
                clearPendingChest();
            AssetsManager::ShowToastWithError(result.errorCode);
            GetSlotsData();
            return finish({});
        }
        if (auto* emptied = chestIn(chest.slot); emptied && emptied->number == chest.number) {
            slots.erase(std::to_string(chest.slot));
            callback_OnSlotDataFetch();
        }
        addItems(*opened, result.isRepeated);
        finish(std::move(opened));
    };
    cloud().call("assetStoreRelateFunctions-claimChest", {{"slotId", chest.slot}, {"no", chest.number}},
                 {this, onReply});
}
