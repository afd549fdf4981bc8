#include "backend/hub/StatsSync.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/HubPrefs.h"
#include "platform/Json.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/session/DailyCounts.h"
#include "shared/session/PlayerStats.h"

namespace {

struct Upgrade {
    std::optional<int> striker;

    template <class Me> static inline const Field<Me> fields[] = {{"striker", &Me::striker}};
};

const Pref<bool>& isUnsent(bool campaign) { return campaign ? Prefs::IsCampaignUnsent : Prefs::IsSoloUnsent; }

void takeAllowances(const std::optional<SocialBuddies>& slots) {
    SocialClass::CanAdd_Buddy_Count = slots ? slots->bb + slots->fb : SocialClass::Max_Buddy_Count.get();
    SocialClass::CanAdd_Recent_Count = slots ? slots->br + slots->fr : SocialClass::Max_Recent_Count.get();
    if (!slots) return;
    SocialClass::Buddy_LastFriendCount = slots->bc;
    SocialClass::Fb_LastFriendCount = slots->fc;
}

DatabaseReference own() { return hub().own(addresses().DEFAULT_DB_URL, "Y"); }

} // namespace

StatsSync::StatsSync() {
    provide<StatsSync>(*this);
    provide<StatsRecord>(*this);
}

void StatsSync::started() {
    cloud().auth.onStateChanged.connect(this, [this] { stopListening(); });
    // What had to be given up offline.
    connection = cloud().session.whenConnected(this, [this] {
        if (statsRef && !areStatsLoaded()) getAllStatsOnce();
    });
}

void StatsSync::stopListening() {
    statsRef.stop();
    passRef.stop();
}

// --- Loading

// The balances alone don't tell: their listener may have been answered where the load was not.
bool StatsSync::areStatsLoaded() const {
    return Prefs::StatsLoadedFor == hub().getCurrentUserId() && onlineStats().totalPlayed != -1;
}

void StatsSync::checkIfStatsLoaded() {
    if (hub().getCurrentUserId().empty()) return;
    if (!areStatsLoaded()) return getAllStatsOnce();
    for (bool campaign : {false, true})
        if (isUnsent(campaign)) sendStats(campaign);
    if (PlayerStats().version.empty()) updateStatastoNewVerion();
}

void StatsSync::loadStats(bool mayUpgrade) {
    auto take = [=, this, uid = hub().getCurrentUserId()](Snapshot answer) {
        auto loaded = answer.as<UserStats_Node>();
        if (!loaded || uid != hub().getCurrentUserId()) return;
        if (loaded->l.empty())
            takeStats(*loaded);
        else if (mayUpgrade)
            cloud().call("updateStats1", Json::object(), {this, [this](Snapshot reply) {
                                                              if (reply.ok()) loadStats(false);
                                                          }});
    };
    own().get({this, take});
}

void StatsSync::takeStats(const UserStats_Node& loaded) {
    auto& stats = PlayerStats();
    auto solo = stats.soloStats;
    stats.merge(loaded);
    // A larger stock of power aims is taken over, but not the fewer matches that come with it.
    if (solo.playedCount > stats.soloStats.playedCount) {
        solo.total_PowerAim = stats.soloStats.total_PowerAim;
        stats.soloStats = solo;
    }
    if (loaded.P) stats.P = loaded.P;
    // The mark of a device that has never had a power aim is nothing to hand over.
    stats.soloStats.total_PowerAim = std::max(stats.soloStats.total_PowerAim, 0);
    StorePlayerStats();
    Prefs::StatsLoadedFor = hub().getCurrentUserId();

    if (stats.soloStats != loaded.soloStats) sendStats(false);
    auto progress = [](auto& campaign) { return std::pair(campaign.level, campaign.starCollected); };
    if (progress(stats.challengeStats) > progress(loaded.challengeStats) ||
        stats.challengeStats.starList != loaded.challengeStats.starList)
        sendStats(true);
    if (loaded.version.empty()) updateStatastoNewVerion();
    onStatsLoaded();
}

void StatsSync::updateStatastoNewVerion() {
    auto take = [this, uid = hub().getCurrentUserId()](Snapshot reply) {
        auto upgrade = reply.as<Upgrade>();
        if (!outcomeOf(reply).is(FunctionReply::Done) || !upgrade || !upgrade->striker ||
            uid != hub().getCurrentUserId())
            return;
        soloStats().total_PowerAim = *upgrade->striker;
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
            if (std::exchange(PlayerStats().P, extras) != extras) StorePlayerStats();
            takeAllowances(extras->sf);
        }
        pass_Event();
    });
}

// --- Writing

// The mark is stored with the statistics, so what a kill has kept from the server goes with the next start.
// Before the account's record is loaded nothing goes: it would replace what another device has reached.
void StatsSync::sendStats(bool campaign) {
    if (hub().getCurrentUserId().empty() || !areStatsLoaded()) return;
    auto& stats = PlayerStats();
    isUnsent(campaign) = true;
    ++statsUnderWay[campaign];
    (own() / (campaign ? "c" : "s"))
        .update(campaign ? recordJson(stats.challengeStats) : recordJson(stats.soloStats),
                {this, [this, campaign](bool kept) {
                     if (--statsUnderWay[campaign] == 0 && kept) isUnsent(campaign) = false;
                 }});
}

void StatsSync::updateSoloModeStats() {
    if (hub().getCurrentUserId().empty()) return;
    DailyCounts::UpdateDailySoloModeCount(soloStats());
    sendStats(false);
}

void StatsSync::updateChallengeModeStats() {
    if (hub().getCurrentUserId().empty()) return;
    DailyCounts::UpdateDailyChallengeModeCount(campaignStats());
    sendStats(true);
}

void StatsSync::UpdateWhatsNewValue(int value) {
    if (hub().getCurrentUserId().empty()) return;
    (own() / "wn").set(value);
    PlayerStats().whatsNew = value;
    StorePlayerStats();
}

void StatsSync::UpdateAssetsData() {
    StorePlayerStats();
    (own() / "a").set(recordJson(equippedAssets()));
}
