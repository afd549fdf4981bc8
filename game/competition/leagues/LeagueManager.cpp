#include "competition/leagues/LeagueManager.h"

#include "backend/analytics/FireBaseAnalyticsHelper.h"
#include "backend/claims/RewardClaims.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/MatchRecord.h"
#include "backend/hub/StatsSync.h"
#include "backend/notifications/LocalNotificationManager.h"
#include "competition/screen/LeagueAndLeaderCanvas.h"
#include "platform/Json.h"
#include "platform/Scenes.h"
#include "records/MultiplayerStats_Node.h"
#include "records/PlayerStatus.h"
#include "records/UserStats_Node.h"
#include "shared/CommonUtill.h"
#include "shared/Constants.h"
#include "shared/prefs/DecodedPref.h"
#include "shared/prefs/LeaguePrefs.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Toasts.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "shell/home/WaysToPlay.h"
#include "time/Dates.h"
#include "time/Spans.h"

namespace {

constexpr const char* ClaimGems = "leagueManagerFunc-leagueRewardClaim";

} // namespace

LeagueManager::LeagueManager() {
    provide(*this);
    provide<League>(*this);
    provide<LeagueRank>(*this);
}

void LeagueManager::listen() {
    status = (cloud().database(addresses().configUrlFirebase) / "league_status")
                 .listen(this, [this](const Snapshot& value) {
                     if (value.ok()) takeStatus(value.as<LegaueStatus>().value_or(LegaueStatus{}));
                 });
}

// --- Current state of the league

KnownLeague LeagueManager::known() const {
    KnownLeague known{.isOn = LeaguePrefs::LeagueIsOn};
    if (statsSync().areStatsLoaded()) known.uid = hub().getCurrentUserId();
    if (auto* status = decoded(decodedStatus, LeaguePrefs::LeagueStatusJson)) known.status = *status;
    if (auto* place = decoded(decodedPlace, LeaguePrefs::LeagueCurrentData)) known.place = *place;
    return known;
}

LeagueCard LeagueManager::card() const { return leagueCard(known(), serverNow()); }

const JoinResponse* LeagueManager::place() const {
    return card().state == LeagueCard::State::Race ? decoded(decodedPlace, LeaguePrefs::LeagueCurrentData)
                                                   : nullptr;
}

LeagueGemConfig LeagueManager::gems() {
    return readRecordText<LeagueGemConfig>(LeaguePrefs::League_config_data.get()).value_or(LeagueGemConfig{});
}

void LeagueManager::takeStatus(const LegaueStatus& status) {
    if (status.clearId != LeaguePrefs::LeagueClearId) forget();
    LeaguePrefs::LeagueClearId = status.clearId;
    LeaguePrefs::LeagueStatusJson = recordText(status);
    decodedStatus = status;
    follow();
}

void LeagueManager::forget() {
    LeaguePrefs::LeagueCurrentData = "";
    LeaguePrefs::LastLeagueRewarded = "";
    decodedPlace.reset();
    lastWeek.reset();
    ranks = {};
    nextJoin = 0;
}

void LeagueManager::followAccount() {
    auto* place = decoded(decodedPlace, LeaguePrefs::LeagueCurrentData);
    if (place && place->uid != hub().getCurrentUserId()) forget();
}

void LeagueManager::frame() {
    if (second.hasMoved()) follow();
}

void LeagueManager::follow() {
    auto now = card();
    if (isWanted && !status && !hub().getCurrentUserId().empty()) listen();
    if (now.mustJoin && isWanted && !joins && app().time() >= nextJoin) JoinLeague();
    if (std::exchange(shown, now) != now) onChange();
}

// --- Joining a week's race

void LeagueManager::begin() {
    isWanted = true;
    nextJoin = 0;
    follow();
    if (!place()) return;
    Fetch_Rank();
    checkLeagueRewardClaim();
}

void LeagueManager::JoinLeague() {
    constexpr double Patience = 60;
    joins = true;
    nextJoin = app().time() + Patience;
    onChange();
    auto take = [this, uid = hub().getCurrentUserId()](Snapshot reply) {
        joins = false;
        auto place = reply.as<JoinResponse>();
        if (!place || uid != hub().getCurrentUserId()) return onChange();
        if (!place->isSuccess) place->uid = uid; // a rejection has no player id
        takePlace(std::move(*place));
    };
    cloud().call("leagueManagerFunc-leagueJoin",
                 {{"v", CommonUtill::GetVersionCode()}, {"os", CommonUtill::getOsName()}}, {this, take});
}

void LeagueManager::takePlace(JoinResponse place) {
    LeaguePrefs::LeagueCurrentData = recordText(place);
    decodedPlace = std::move(place);
    ranks = {};
    shown = card();
    onChange();
    auto* now = this->place();
    if (!now) return;
    if (auto* analytics = find<FireBaseAnalyticsHelper>())
        analytics->setProperty("league", std::to_string(now->tier));
    Fetch_Rank();
    checkLeagueRewardClaim();
    remind(now->weekEnd);
}

/// Schedules reminders for the end of a league week, unless they were scheduled before.
void LeagueManager::remind(int64_t end) {
    auto* reminders = find<LocalNotificationManager>();
    // Identifies the week by its end in UTC, so that the text doesn't depend on the device's time zone.
    auto week = Dates::DateTimeText(LocalTime(std::chrono::milliseconds(end)));
    // Some old versions stored the end of the week in Unix milliseconds.
    if (!reminders || Prefs::LastLeagueEndTime == week || Prefs::LastLeagueEndTime == std::to_string(end))
        return;
    Prefs::LastLeagueEndTime = week;
    auto wanted = reminders->localNotif_Config();
    if (wanted.lo) reminders->SendLeaugeOverNotification(end + Span::Day);
    if (wanted.le && end - Span::Day > serverNow()) reminders->SendLeaugeEndNotification(end - Span::Day);
}

// --- The player's group

template <class R>
void LeagueManager::post(const char* what, const LeagueGroup& group, Reply<std::optional<R>> done) {
    auto take = [done](HttpResponse reply) {
        auto read = readRecordText<R>(reply.body);
        done(reply.ok() && read ? std::optional<R>(std::move(*read)) : std::nullopt);
    };
    LeagueRequest request{group};
    request.data.versionCode = std::to_string(CommonUtill::GetVersionCode());
    cloud().send({.url = addresses().ldbLeagueService + what,
                  .method = "POST",
                  .headers = {{"Content-Type", "json"}},
                  .body = recordText(request)},
                 {this, take});
}

void LeagueManager::GetLeagueLeaderboard(bool isLastWeek, Reply<std::optional<LeaderboardResponse>> done) {
    auto* now = place();
    auto group = !now ? std::nullopt : isLastWeek ? lastGroupOf(*now) : groupOf(*now);
    group ? post("Ldb", *group, done) : done(std::nullopt);
}

void LeagueManager::GetLeagueLeaderboardRank(Reply<std::optional<LeaderboardRankResponse>> done) {
    auto* now = place();
    now ? post("LdbRank", groupOf(*now), done) : done(std::nullopt);
}

void LeagueManager::Fetch_Rank() {
    auto* asked = place();
    if (!asked) return;
    GetLeagueLeaderboardRank(
        {this, [this, week = asked->week, uid = asked->uid](std::optional<LeaderboardRankResponse> reply) {
             auto* now = place();
             if (!now || now->week != week || now->uid != uid) return;
             if (reply && reply->status) {
                 ranks.before = std::exchange(ranks.now, reply->rank);
                 ranks.seen = std::max(ranks.seen, ranks.now);
                 onChange();
             } else {
                 ranks.before = ranks.now; // so that players who were passed earlier aren't reported again
             }
             rank_Event();
         }});
}

League::Standing LeagueManager::standing() const {
    auto* now = place();
    if (!now) return {};
    return {now->tier, ranks.now, ranks.now > 0 && ranks.before > 0 ? ranks.before - ranks.now : 0};
}

int LeagueManager::climbedFrom() const { return ranks.now > 0 && ranks.seen > ranks.now ? ranks.seen : 0; }

void LeagueManager::showOver() { app().scenes().root()->make<LeagueAndLeaderCanvas>(Layer::Popup); }

void LeagueManager::playNext() {
    if (!Prefs::IsMultiplayerActive) return showToast("Coming_Soon!");
    auto running = readRecordText<PlayerStatus>(localStorage().getPsNodeData());
    if (!hub().isUserLoggedIn() || (!running && !Prefs::IsBetRoomActive)) {
        userPrefs().TabNumber = TabNumber::Home;
        isMatchWanted = sceneManager().GoToMainMenu();
        return;
    }
    FireAnalytics("LiveMatch");
    running ? ReConnectToOldGame(*running) : void(sceneManager().GoToBetScene({}));
}

// --- Result of a week

void LeagueManager::checkLeagueRewardClaim() {
    auto* now = place();
    auto last = now ? lastGroupOf(*now) : std::nullopt;
    if (!last || LeaguePrefs::LastLeagueRewarded == std::to_string(last->week)) return;
    if (find<RewardClaims>()->count(ClaimGems)) return; // the gems are already being claimed
    Result found{last->week, last->tier, now->tier, now->lastRank, now->lastGems.value_or(0)};
    auto take = [this, found, uid = now->uid](Snapshot value) {
        auto own = value.as<CurrentLeagueData>();
        if (!own || uid != hub().getCurrentUserId()) return;
        PlayerStats().league = own;
        StorePlayerStats();
        lastWeek = found;
        auto config = gems();
        bool isBadgeDue =
            found.gems > 0 && found.tierBefore == config.Tiers && found.rank <= config.lowestRankWithBadge;
        if (isBadgeDue) lastWeek->badges = own->badges + 1;
        bool isSeen = own->settledWeek == found.week; // the player has seen the result on another device
        bool hasNeverPlayed = found.rank < 1 && onlineStats().totalPlayed < 1;
        isSeen || hasNeverPlayed ? settleResult() : onResult();
    };
    (hub().own(addresses().DEFAULT_DB_URL, "Y") / "Z").get({this, take});
}

void LeagueManager::collectLeagueReward(Reply<Claim> done) {
    if (!lastWeek) return done(Claim::Failed);
    auto won = *lastWeek;
    auto take = [this, done, won](const Snapshot& reply) {
        auto outcome = outcomeOf(reply);
        if (outcome.is(FunctionReply::Done))
            if (auto* analytics = find<Analytics>())
                analytics->logEarnedVirtualCurrencyEvent(Constants::CURRENCY_NAME::GEMS, won.gems,
                                                         Constants::PLACEMENT_CURRENCY::LEAGUE_UP,
                                                         Constants::SOURCE_CURRENCY::FREE);
        bool isHis = outcome.is(FunctionReply::Done) || outcome.is(FunctionReply::DoneBefore);
        if (auto& own = PlayerStats().league; isHis && won.badges && own) {
            own->badges = won.badges;
            StorePlayerStats();
        }
        if (isHis) settleResult();
        done(outcome.is(FunctionReply::Done) ? Claim::Credited
             : isHis                         ? Claim::AlreadyClaimed
                                             : Claim::Failed);
    };
    auto follow = [this, done] {
        lastWeek.reset(); // the claim is stored, so nothing is left to collect unless the server rejects it
        done(Claim::Follows);
    };
    claimReward(ClaimGems,
                {{"v", CommonUtill::GetVersionCode()},
                 {"rank", won.rank},
                 {"league", won.tierBefore},
                 {"week", won.week},
                 {"currentLeague", won.tier},
                 {"os", CommonUtill::getOsName()}},
                take, {.seconds = 10, .overlay = true}, follow);
}

void LeagueManager::settleResult() {
    if (lastWeek) LeaguePrefs::LastLeagueRewarded = std::to_string(lastWeek->week);
    lastWeek.reset();
}
