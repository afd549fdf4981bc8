#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/HubPrefs.h"
#include "platform/Json.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/session/UserPrefs.h"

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

} // namespace

// --- Loading

// The balances alone don't tell: their listener may have been answered where the load was not.
bool FirebaseHelper::areStatsLoaded() const {
    return Prefs::StatsLoadedFor == getCurrentUserId() &&
           userPrefs().PlayerStats().multiplayerStats.totalPlayed != -1;
}

void FirebaseHelper::checkIfStatsLoaded() {
    if (getCurrentUserId().empty()) return;
    if (!areStatsLoaded()) return getAllStatsOnce();
    for (bool campaign : {false, true})
        if (isUnsent(campaign)) sendStats(campaign);
    if (userPrefs().PlayerStats().version.empty()) updateStatastoNewVerion();
}

void FirebaseHelper::loadStats(bool mayUpgrade) {
    auto take = [=, this, uid = getCurrentUserId()](Snapshot answer) {
        auto loaded = answer.as<UserStats_Node>();
        if (!loaded || uid != getCurrentUserId()) return;
        if (loaded->l.empty())
            takeStats(*loaded);
        else if (mayUpgrade)
            cloud().call("updateStats1", Json::object(), {this, [this](Snapshot reply) {
                                                              if (reply.ok()) loadStats(false);
                                                          }});
    };
    ownStats().get({this, take});
}

void FirebaseHelper::takeStats(const UserStats_Node& loaded) {
    auto& stats = userPrefs().PlayerStats();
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
    userPrefs().StorePlayerStats();
    Prefs::StatsLoadedFor = getCurrentUserId();

    if (stats.soloStats != loaded.soloStats) sendStats(false);
    auto progress = [](auto& campaign) { return std::pair(campaign.level, campaign.starCollected); };
    if (progress(stats.challengeStats) > progress(loaded.challengeStats) ||
        stats.challengeStats.starList != loaded.challengeStats.starList)
        sendStats(true);
    if (loaded.version.empty()) updateStatastoNewVerion();
    onStatsLoaded();
}

void FirebaseHelper::updateStatastoNewVerion() {
    auto take = [this, uid = getCurrentUserId()](Snapshot reply) {
        auto upgrade = reply.as<Upgrade>();
        if (!outcomeOf(reply).is(FunctionReply::Done) || !upgrade || !upgrade->striker ||
            uid != getCurrentUserId())
            return;
        userPrefs().PlayerStats().soloStats.total_PowerAim = *upgrade->striker;
        userPrefs().PlayerStats().version = '1';
        userPrefs().StorePlayerStats();
    };
    cloud().call("oldUserBonuss", Json::object(), {this, take});
}

// --- Listening

void FirebaseHelper::AddStatsListener() {
    if (getCurrentUserId().empty()) return;
    statsRef = (ownStats() / "m").listen(this, [this](const Snapshot& value) {
        auto online = value.as<MultiplayerStats_Node>();
        if (!online) return;
        if (std::exchange(userPrefs().PlayerStats().multiplayerStats, *online) != *online)
            userPrefs().StorePlayerStats();
        set_Coin_Event();
    });
}

void FirebaseHelper::AddPassListener() {
    if (getCurrentUserId().empty()) return;
    passRef = (ownStats() / "P").listen(this, [this](const Snapshot& value) {
        if (!value.exists()) return;
        if (auto extras = value.as<PurchaseableItems>()) {
            if (std::exchange(userPrefs().PlayerStats().P, extras) != extras) userPrefs().StorePlayerStats();
            takeAllowances(extras->sf);
        }
        pass_Event();
    });
}

// --- Writing

// The mark is stored with the statistics, so what a kill has kept from the server goes with the next start.
// Before the account's record is loaded nothing goes: it would replace what another device has reached.
void FirebaseHelper::sendStats(bool campaign) {
    if (getCurrentUserId().empty() || !areStatsLoaded()) return;
    auto& stats = userPrefs().PlayerStats();
    isUnsent(campaign) = true;
    ++statsUnderWay[campaign];
    (ownStats() / (campaign ? "c" : "s"))
        .update(campaign ? recordJson(stats.challengeStats) : recordJson(stats.soloStats),
                {this, [this, campaign](bool kept) {
                     if (--statsUnderWay[campaign] == 0 && kept) isUnsent(campaign) = false;
                 }});
}

void FirebaseHelper::updateSoloModeStats() {
    if (getCurrentUserId().empty()) return;
    DailyCounts::UpdateDailySoloModeCount(userPrefs().PlayerStats().soloStats);
    sendStats(false);
}

void FirebaseHelper::updateChallengeModeStats() {
    if (getCurrentUserId().empty()) return;
    DailyCounts::UpdateDailyChallengeModeCount(userPrefs().PlayerStats().challengeStats);
    sendStats(true);
}

void FirebaseHelper::UpdateWhatsNewValue(int value) {
    if (getCurrentUserId().empty()) return;
    (ownStats() / "wn").set(value);
    userPrefs().PlayerStats().whatsNew = value;
    userPrefs().StorePlayerStats();
}

void FirebaseHelper::UpdateAssetsData() {
    userPrefs().StorePlayerStats();
    (ownStats() / "a").set(recordJson(userPrefs().PlayerStats().UserAssets));
}
