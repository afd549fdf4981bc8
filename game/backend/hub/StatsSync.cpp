#include "backend/hub/StatsSync.h"

#include "backend/cloud/Cloud.h"
#include "backend/cloud/TryWrite.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/HubPrefs.h"
#include "backend/hub/UserRecords.h"
#include "platform/Json.h"
#include "records/AssetConfig.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/session/DailyCounts.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

namespace {

/// Value of `MultiplayerStats_Node::totalPlayed` until the statistics are loaded.
constexpr int NotLoaded = -1;

/// Returns the items that the player had equipped at the last synchronization, by kind.
TextMap<int> syncedEquipment() {
    if (auto stored = readRecordText<TextMap<int>>(Prefs::WornInCommon.get())) return std::move(*stored);
    return Prefs::StatsLoadedFor == hub().getCurrentUserId() ? equippedAssets() : TextMap<int>{};
}

/// Returns the equipped item of a kind. Empty if the player has equipped none.
std::optional<int> itemOf(const TextMap<int>& equipped, const std::string& kind) {
    auto* id = equipped.find(kind);
    return id ? std::optional(*id) : std::nullopt;
}

void setItem(TextMap<int>& equipped, const std::string& kind, std::optional<int> id) {
    if (id)
        equipped[kind] = *id;
    else
        equipped.erase(kind);
}

/// If this device has lost its statistics, deletes the values of the last synchronization, too. With them,
/// the next synchronization would subtract the lost counts from the account.
void resetSyncIfLost() {
    if (onlineStats().totalPlayed != NotLoaded) return;
    for (auto* preference :
         {&Prefs::StatsLoadedFor, &Prefs::SoloInCommon, &Prefs::CampaignInCommon, &Prefs::WornInCommon})
        preference->remove();
}

/// Stores the numbers of friends and recent players that the player has and can have.
void storeFriendLimits(const std::optional<SocialBuddies>& slots) {
    SocialClass::CanAdd_Buddy_Count =
        slots ? slots->extraBuddies + slots->freeBuddies : SocialClass::Max_Buddy_Count.get();
    SocialClass::CanAdd_Recent_Count =
        slots ? slots->extraRecentPlayers + slots->freeRecentPlayers : SocialClass::Max_Recent_Count.get();
    if (!slots) return;
    SocialClass::Buddy_LastFriendCount = slots->buddyCount;
    SocialClass::Fb_LastFriendCount = slots->friendCount;
}

} // namespace

StatsSync::StatsSync()
    : solo(*this, "s", soloStats, Prefs::SoloInCommon),
      campaign(*this, "c", campaignStats, Prefs::CampaignInCommon) {
    provide<StatsSync>(*this);
    provide<StatsUpload>(*this);
}

void StatsSync::started() {
    cloud().auth.onStateChanged.connect(this, [this] { stopListening(); });
    connectionListener = cloud().session.whenConnected(this, [this] {
        if (statsRef) getAllStatsOnce();
    });
}

void StatsSync::stopListening() {
    solo.forgetReceived();
    campaign.forgetReceived();
    statsRef.stop();
    equippedRef.stop();
    passRef.stop();
    profileRef.stop();
    pendingItemKind.clear(); // `sendEquipped` ignores the answer for the previous account
}

// --- Loading

// Checking `totalPlayed` alone isn't enough, because `AddStatsListener` may load it before the other
// statistics.
bool StatsSync::areStatsLoaded() const {
    return Prefs::StatsLoadedFor == hub().getCurrentUserId() && onlineStats().totalPlayed != NotLoaded;
}

bool StatsSync::isAllSent() const { return areStatsLoaded() && solo.isSent() && campaign.isSent(); }

void StatsSync::checkIfStatsLoaded() {
    if (hub().getCurrentUserId().empty()) return;
    resetSyncIfLost();
    getAllStatsOnce();
}

/// Loads the account's statistics from the server. If they have an old layout and `mayUpgrade` is true, the
/// server converts them first.
void StatsSync::loadStats(bool mayUpgrade) {
    auto uid = hub().getCurrentUserId();
    if (loadingFor == uid) return;
    loadingFor = uid;
    auto onReply = [=, this](Snapshot answer) {
        if (uid != hub().getCurrentUserId()) return;
        loadingFor.clear();
        auto stats = answer.as<UserStats_Node>();
        if (!stats) return;
        if (stats->oldLayout.empty())
            mergeStats(answer);
        else if (mayUpgrade)
            cloud().call("updateStats1", Json::object(), {this, [this](Snapshot reply) {
                                                              if (reply.ok()) loadStats(/*mayUpgrade=*/false);
                                                          }});
    };
    ownStatsNode().get({this, onReply});
}

bool StatsSync::mergeStats(const Snapshot& record) {
    auto loaded = record.as<UserStats_Node>();
    if (!loaded) return false;
    resetSyncIfLost(); // otherwise, data lost on this device would lower the counts on the server
    bool isFirst = !areStatsLoaded();
    auto before = Prefs::PlayerStats.get();
    auto& stats = PlayerStats();
    stats.merge(*loaded);
    solo.mergeRecord(record.value());
    campaign.mergeRecord(record.value());
    mergeEquipped(loaded->UserAssets);
    StorePlayerStats();
    Prefs::StatsLoadedFor = hub().getCurrentUserId();

    solo.send();
    campaign.send();
    sendEquipped();
    if (loaded->version.empty()) updateStatastoNewVerion(); // the record was never upgraded
    if (isFirst || Prefs::PlayerStats != before) onStatsLoaded();
    return true;
}

/// Takes over the items that the player has equipped on other devices. An item that was equipped on this
/// device stays, unless another device has changed the same kind, too.
void StatsSync::mergeEquipped(const TextMap<int>& onServer) {
    auto newSynced = onServer, newEquipped = onServer;
    const auto lastSynced = syncedEquipment();
    for (auto type : AssetTypes) {
        auto kind = equippedKey(type);
        auto ownItem = itemOf(equippedAssets(), kind), syncedItem = itemOf(lastSynced, kind);
        bool isChangedHere = ownItem != syncedItem;
        bool isChangedElsewhere = itemOf(onServer, kind) != syncedItem;
        if (kind == pendingItemKind) { // changes nothing, because the answer to `sendEquipped` will be newer
            setItem(newSynced, kind, syncedItem);
            setItem(newEquipped, kind, ownItem);
        } else if (isChangedHere && !isChangedElsewhere) {
            setItem(newEquipped, kind, ownItem);
        }
    }
    equippedAssets() = std::move(newEquipped);
    Prefs::WornInCommon = recordText(newSynced);
}

void StatsSync::updateStatastoNewVerion() {
    auto onReply = [uid = hub().getCurrentUserId()](Snapshot reply) {
        if (!outcomeOf(reply).is(FunctionReply::Done) || uid != hub().getCurrentUserId()) return;
        PlayerStats().version = '1';
        StorePlayerStats();
    };
    cloud().call("oldUserBonuss", Json::object(), {this, onReply});
}

// --- Listening

/// Keeps the equipped items and the statistics of online matches up to date. These statistics include the
/// player's coins and gems.
void StatsSync::AddStatsListener() {
    if (hub().getCurrentUserId().empty()) return;
    auto onlineStatsNode = ownStatsNode() / "m";
    statsRef = onlineStatsNode.listen(this, [this](const Snapshot& value) {
        auto newStats = value.as<MultiplayerStats_Node>();
        if (!newStats) return;
        bool isChanged = onlineStats() != *newStats;
        onlineStats() = *newStats;
        if (isChanged) {
            StorePlayerStats();
            onAccountChanged();
        }
        set_Coin_Event(); // updates the balances on the screen
    });
    auto equippedNode = ownStatsNode() / "a";
    equippedRef = equippedNode.listen(this, [this](const Snapshot& value) {
        if (!value.ok()) return;
        const auto before = equippedAssets();
        mergeEquipped(value.as<TextMap<int>>().value_or(TextMap<int>{}));
        if (equippedAssets() == before) return;
        StorePlayerStats();
        onStatsLoaded();
    });
}

/// Keeps the player's extras up to date, such as boosters and the number of friends that they can have.
void StatsSync::AddPassListener() {
    if (hub().getCurrentUserId().empty()) return;
    auto extrasNode = ownStatsNode() / "P";
    passRef = extrasNode.listen(this, [this](const Snapshot& value) {
        if (!value.exists()) return;
        if (auto extras = value.as<PurchaseableItems>()) {
            auto before = std::exchange(PlayerStats().extras, extras);
            if (before != extras) StorePlayerStats();
            // `others` contains a number that the server raises whenever the player's items or chests change.
            bool haveItemsChanged = !before || before->others != extras->others;
            if (haveItemsChanged) onAccountChanged();
            storeFriendLimits(extras->friendSlots);
        }
        pass_Event(); // updates the extras on the screen
    });
}

/// Keeps the player's name, picture and country up to date.
void StatsSync::AddProfileListener() {
    auto uid = hub().getCurrentUserId();
    if (uid.empty()) return;
    profileRef = userNode(uid).listen(this, [this](const Snapshot& value) {
        auto user = value.as<AuthUser>();
        auto ownUser = PlayerIdentity::UserData();
        if (!user || !ownUser) return;
        // The providers stay, because they depend on the logins of this device.
        user->provider = ownUser->provider;
        user->allProvider = ownUser->allProvider;
        if (recordText(*user) == recordText(*ownUser)) return;
        Prefs::PlayerInfo = recordText(*user);
        onProfileChanged();
    });
}

// --- Writing

void StatsSync::updateSoloModeStats() {
    if (hub().getCurrentUserId().empty()) return;
    DailyCounts::UpdateDailySoloModeCount(soloStats());
    solo.send();
}

void StatsSync::updateChallengeModeStats() {
    if (hub().getCurrentUserId().empty()) return;
    DailyCounts::UpdateDailyChallengeModeCount(campaignStats());
    campaign.send();
}

void StatsSync::UpdateWhatsNewValue(int value) {
    if (hub().getCurrentUserId().empty()) return;
    (ownStatsNode() / "wn").set(value);
    PlayerStats().whatsNew = value;
    StorePlayerStats();
}

void StatsSync::UpdateAssetsData() {
    StorePlayerStats();
    sendEquipped();
}

/// Sends the server the items that the player has equipped or taken off since the last synchronization, one
/// after the other. If another device has changed the same kind of item, its item counts.
void StatsSync::sendEquipped() {
    const auto lastSynced = syncedEquipment();
    auto isChanged = [&](AssetType type) {
        return itemOf(equippedAssets(), equippedKey(type)) != itemOf(lastSynced, equippedKey(type));
    };
    auto* changed = std::ranges::find_if(AssetTypes, isChanged);
    if (!pendingItemKind.empty() || changed == std::end(AssetTypes)) return;
    pendingItemKind = equippedKey(*changed);
    auto jsonOf = [](std::optional<int> id) { return id ? Json(*id) : Json(); };
    auto onReply = [this, kind = pendingItemKind,
                    uid = hub().getCurrentUserId()](bool isStored, const Snapshot& itemOnServer) {
        if (uid != hub().getCurrentUserId()) return; // `stopListening` has reset `pendingItemKind`
        pendingItemKind.clear();
        // Without an answer, the next connection synchronizes the items.
        if (itemOnServer.error() == Session::Offline || itemOnServer.error() == Session::Forgotten) return;
        auto newSynced = syncedEquipment();
        if (itemOnServer.ok()) setItem(newSynced, kind, itemOnServer.as<int>());
        Prefs::WornInCommon = recordText(newSynced);
        if (!isStored) { // the player no longer owns the item, or has equipped another one on another device
            setItem(equippedAssets(), kind, itemOf(newSynced, kind));
            StorePlayerStats();
            onStatsLoaded();
        }
        sendEquipped();
    };
    auto itemNode = ownStatsNode() / "a" / pendingItemKind;
    tryWrite(cloud().session, itemNode.path(), jsonOf(itemOf(lastSynced, pendingItemKind)),
             jsonOf(itemOf(equippedAssets(), pendingItemKind)), this, onReply);
}
