#include "backend/hub/StatsSync.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/HubPrefs.h"
#include "platform/Json.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/session/DailyCounts.h"
#include "shared/session/PlayerStats.h"

namespace {

/// Returns the items that the player had equipped at the last synchronization, by kind.
TextMap<int> wornInCommon() {
    if (auto known = readRecordText<TextMap<int>>(Prefs::WornInCommon.get())) return std::move(*known);
    return Prefs::StatsLoadedFor == hub().getCurrentUserId() ? equippedAssets() : TextMap<int>{};
}

/// Returns the items that differ between `before` and `now`. Items that the player has taken off are null.
Json changesOf(const TextMap<int>& before, const TextMap<int>& now) {
    auto changes = Json::object();
    for (auto& [kind, id] : before)
        if (!now.contains(kind)) changes[kind] = nullptr;
    for (auto& [kind, id] : now)
        if (auto* had = before.find(kind); !had || *had != id) changes[kind] = id;
    return changes;
}

void change(TextMap<int>& worn, const Json& changes) {
    for (auto& [kind, id] : changes.items())
        if (id.is_null())
            worn.erase(kind);
        else
            worn[kind] = id;
}

/// If this device has lost its statistics, deletes the values of the last synchronization, too. With them,
/// the next synchronization would subtract the lost counts from the account.
void forgetLostCommon() {
    if (onlineStats().totalPlayed != -1) return;
    for (auto* known :
         {&Prefs::StatsLoadedFor, &Prefs::SoloInCommon, &Prefs::CampaignInCommon, &Prefs::WornInCommon})
        known->remove();
}

void takeAllowances(const std::optional<SocialBuddies>& slots) {
    SocialClass::CanAdd_Buddy_Count =
        slots ? slots->extraBuddies + slots->freeBuddies : SocialClass::Max_Buddy_Count.get();
    SocialClass::CanAdd_Recent_Count =
        slots ? slots->extraRecentPlayers + slots->freeRecentPlayers : SocialClass::Max_Recent_Count.get();
    if (!slots) return;
    SocialClass::Buddy_LastFriendCount = slots->buddyCount;
    SocialClass::Fb_LastFriendCount = slots->friendCount;
}

DatabaseReference own() { return hub().own(addresses().DEFAULT_DB_URL, "Y"); }

} // namespace

StatsSync::StatsSync()
    : solo(*this, "s", soloStats, Prefs::SoloInCommon),
      campaign(*this, "c", campaignStats, Prefs::CampaignInCommon) {
    provide<StatsSync>(*this);
    provide<StatsRecord>(*this);
}

void StatsSync::started() {
    cloud().auth.onStateChanged.connect(this, [this] { stopListening(); });
    connection = cloud().session.whenConnected(this, [this] {
        if (statsRef) getAllStatsOnce();
    });
}

void StatsSync::stopListening() {
    solo.leave();
    campaign.leave();
    statsRef.stop();
    passRef.stop();
}

// --- Loading

// Checking `totalPlayed` alone isn't enough, because `AddStatsListener` may load it before the other
// statistics.
bool StatsSync::areStatsLoaded() const {
    return Prefs::StatsLoadedFor == hub().getCurrentUserId() && onlineStats().totalPlayed != -1;
}

bool StatsSync::isAllSent() const { return areStatsLoaded() && solo.isSent() && campaign.isSent(); }

void StatsSync::checkIfStatsLoaded() {
    if (hub().getCurrentUserId().empty()) return;
    forgetLostCommon();
    getAllStatsOnce();
}

void StatsSync::loadStats(bool mayUpgrade) {
    auto uid = hub().getCurrentUserId();
    if (std::exchange(loadingFor, uid) == uid) return;
    auto take = [=, this](Snapshot answer) {
        if (uid != hub().getCurrentUserId()) return;
        loadingFor.clear();
        auto layout = answer.as<UserStats_Node>();
        if (!layout) return;
        if (layout->oldLayout.empty())
            takeStats(answer);
        else if (mayUpgrade)
            cloud().call("updateStats1", Json::object(), {this, [this](Snapshot reply) {
                                                              if (reply.ok()) loadStats(false);
                                                          }});
    };
    own().get({this, take});
}

bool StatsSync::takeStats(const Snapshot& record) {
    auto loaded = record.as<UserStats_Node>();
    if (!loaded) return false;
    forgetLostCommon();
    bool isFirst = !areStatsLoaded();
    auto before = Prefs::PlayerStats.get();
    auto& stats = PlayerStats();
    stats.merge(*loaded);
    solo.mergeRecord(record.value());
    campaign.mergeRecord(record.value());
    auto changedHere = changesOf(wornInCommon(), stats.UserAssets);
    Prefs::WornInCommon = recordText(stats.UserAssets = loaded->UserAssets);
    change(stats.UserAssets, changedHere);
    StorePlayerStats();
    Prefs::StatsLoadedFor = hub().getCurrentUserId();

    solo.send();
    campaign.send();
    sendWorn();
    if (loaded->version.empty()) updateStatastoNewVerion();
    if (isFirst || Prefs::PlayerStats != before) onStatsLoaded();
    return true;
}

void StatsSync::updateStatastoNewVerion() {
    auto take = [uid = hub().getCurrentUserId()](Snapshot reply) {
        if (!outcomeOf(reply).is(FunctionReply::Done) || uid != hub().getCurrentUserId()) return;
        PlayerStats().version = '1';
        StorePlayerStats();
    };
    cloud().call("oldUserBonuss", Json::object(), {this, take});
}

// --- Listening

void StatsSync::AddStatsListener() {
    if (hub().getCurrentUserId().empty()) return;
    statsRef = (own() / "m").listen(this, [this](const Snapshot& value) {
        auto online = value.as<MultiplayerStats_Node>();
        if (!online) return;
        if (std::exchange(onlineStats(), *online) != *online) StorePlayerStats();
        set_Coin_Event();
    });
}

void StatsSync::AddPassListener() {
    if (hub().getCurrentUserId().empty()) return;
    passRef = (own() / "P").listen(this, [this](const Snapshot& value) {
        if (!value.exists()) return;
        if (auto extras = value.as<PurchaseableItems>()) {
            if (std::exchange(PlayerStats().extras, extras) != extras) StorePlayerStats();
            takeAllowances(extras->friendSlots);
        }
        pass_Event();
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
    (own() / "wn").set(value);
    PlayerStats().whatsNew = value;
    StorePlayerStats();
}

void StatsSync::UpdateAssetsData() {
    StorePlayerStats();
    sendWorn();
}

void StatsSync::sendWorn() {
    auto changes = changesOf(wornInCommon(), equippedAssets());
    if (changes.empty() || std::exchange(isWornUnderWay, true)) return;
    auto take = [this, changes, uid = hub().getCurrentUserId()](bool kept) {
        isWornUnderWay = false;
        if (uid == hub().getCurrentUserId()) {
            auto common = wornInCommon();
            if (kept) {
                change(common, changes);
                Prefs::WornInCommon = recordText(common);
            } else { // the player no longer owns the item
                equippedAssets() = common;
                StorePlayerStats();
                onStatsLoaded();
            }
        }
        sendWorn();
    };
    (own() / "a").update(changes, {this, take});
}
