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

constexpr const char* ClaimFunction = "leagueManagerFunc-leagueRewardClaim";

} // namespace

LeagueManager::LeagueManager() {
    provide(*this);
    provide<League>(*this);
    provide<LeagueRank>(*this);
}

void LeagueManager::listenToStatus() {
    statusListener = (cloud().database(addresses().configUrlFirebase) / "league_status")
                         .listen(this, [this](const Snapshot& value) {
                             if (value.ok()) receiveStatus(value.as<LegaueStatus>().value_or(LegaueStatus{}));
                         });
}

// --- Current state of the league

LeagueInfo LeagueManager::leagueInfo() const {
    LeagueInfo info{.isOn = LeaguePrefs::LeagueIsOn};
    if (statsSync().areStatsLoaded()) info.uid = hub().getCurrentUserId();
    if (auto* status = decodeOnce(cachedStatus, LeaguePrefs::LeagueStatusJson)) info.status = *status;
    if (auto* joinResponse = decodeOnce(cachedJoinResponse, LeaguePrefs::LeagueCurrentData))
        info.joinResponse = *joinResponse;
    return info;
}

LeagueCard LeagueManager::card() const { return leagueCard(leagueInfo(), serverNow()); }

const JoinResponse* LeagueManager::currentRace() const {
    return card().state == LeagueCard::State::Race
               ? decodeOnce(cachedJoinResponse, LeaguePrefs::LeagueCurrentData)
               : nullptr;
}

LeagueGemConfig LeagueManager::gemConfig() {
    return readRecordText<LeagueGemConfig>(LeaguePrefs::League_config_data.get()).value_or(LeagueGemConfig{});
}

void LeagueManager::receiveStatus(const LegaueStatus& status) {
    if (status.clearId != LeaguePrefs::LeagueClearId) clearData();
    LeaguePrefs::LeagueClearId = status.clearId;
    LeaguePrefs::LeagueStatusJson = recordText(status);
    cachedStatus = status;
    updateState();
}

void LeagueManager::clearData() {
    LeaguePrefs::LeagueCurrentData = "";
    LeaguePrefs::LastLeagueRewarded = "";
    cachedJoinResponse.reset();
    lastResult.reset();
    ranks = {};
    nextJoinTime = 0;
}

void LeagueManager::handleAccountChange() {
    auto* joinResponse = decodeOnce(cachedJoinResponse, LeaguePrefs::LeagueCurrentData);
    if (joinResponse && joinResponse->uid != hub().getCurrentUserId()) clearData();
}

void LeagueManager::frame() {
    if (secondHand.updateSecond()) updateState();
}

/// Joins the week's race if necessary, and reports a change of the league's state.
void LeagueManager::updateState() {
    auto newCard = card();
    if (mayJoin && !statusListener && !hub().getCurrentUserId().empty()) listenToStatus();
    if (newCard.mustJoin && mayJoin && !isJoinPending && app().time() >= nextJoinTime) JoinLeague();
    bool hasChanged = newCard != lastCard;
    lastCard = newCard;
    if (hasChanged) onChange();
}

// --- Joining a week's race

void LeagueManager::enterRace() {
    mayJoin = true;
    nextJoinTime = 0;
    updateState();
    if (!currentRace()) return;
    Fetch_Rank();
    checkLeagueRewardClaim();
}

/// Asks the server to put the player into a group of this week's race.
void LeagueManager::JoinLeague() {
    constexpr double RetryDelay = 60;
    isJoinPending = true;
    nextJoinTime = app().time() + RetryDelay;
    onChange(); // `isJoining` has changed
    auto onReply = [this, uid = hub().getCurrentUserId()](Snapshot reply) {
        isJoinPending = false;
        auto joinResponse = reply.as<JoinResponse>();
        if (!joinResponse || uid != hub().getCurrentUserId()) return onChange();
        if (!joinResponse->isSuccess) joinResponse->uid = uid; // a rejection has no player id
        handleJoinResponse(std::move(*joinResponse));
    };
    cloud().call("leagueManagerFunc-leagueJoin",
                 {{"v", CommonUtill::GetVersionCode()}, {"os", CommonUtill::getOsName()}}, {this, onReply});
}

void LeagueManager::handleJoinResponse(JoinResponse response) {
    LeaguePrefs::LeagueCurrentData = recordText(response);
    cachedJoinResponse = std::move(response);
    ranks = {};
    lastCard = card(); // so that `updateState` doesn't report this change again
    onChange();
    auto* race = this->currentRace();
    if (!race) return;
    if (auto* analytics = find<FireBaseAnalyticsHelper>())
        analytics->setProperty("league", std::to_string(race->tier));
    Fetch_Rank();
    checkLeagueRewardClaim();
    scheduleReminders(race->weekEnd);
}

/// Schedules a notification for the day before a league week ends, and one about its results for the day
/// after. Does nothing if they were scheduled before.
void LeagueManager::scheduleReminders(int64_t weekEnd) {
    auto* reminders = find<LocalNotificationManager>();
    // Identifies the week by its end in UTC, so that the text doesn't depend on the device's time zone.
    auto week = Dates::DateTimeText(LocalTime(std::chrono::milliseconds(weekEnd)));
    // Some old versions stored the end of the week in Unix milliseconds.
    bool areScheduled =
        Prefs::LastLeagueEndTime == week || Prefs::LastLeagueEndTime == std::to_string(weekEnd);
    if (!reminders || areScheduled) return;
    Prefs::LastLeagueEndTime = week;
    auto config = reminders->localNotif_Config();
    if (config.leagueOver) reminders->SendLeaugeOverNotification(weekEnd + Span::Day);
    if (config.leagueEnding && weekEnd - Span::Day > serverNow())
        reminders->SendLeaugeEndNotification(weekEnd - Span::Day);
}

// --- The player's group

/// Sends a request about a league group, and answers with the decoded record of type `R`.
template <class R>
void LeagueManager::post(const char* endpoint, const LeagueGroup& group, Reply<std::optional<R>> done) {
    auto onReply = [done](HttpResponse reply) {
        auto record = readRecordText<R>(reply.body);
        done(reply.ok() && record ? std::optional<R>(std::move(*record)) : std::nullopt);
    };
    LeagueRequest request{group};
    request.data.versionCode = std::to_string(CommonUtill::GetVersionCode());
    cloud().send({.url = addresses().ldbLeagueService + endpoint,
                  .method = "POST",
                  .headers = {{"Content-Type", "json"}}, // not a valid type, but the server ignores it
                  .body = recordText(request)},
                 {this, onReply});
}

void LeagueManager::GetLeagueLeaderboard(bool isLastWeek, Reply<std::optional<LeaderboardResponse>> done) {
    auto* race = currentRace();
    if (!race) return done(std::nullopt);
    auto group = isLastWeek ? lastGroupOf(*race) : groupOf(*race);
    group ? post("Ldb", *group, done) : done(std::nullopt);
}

void LeagueManager::GetLeagueLeaderboardRank(Reply<std::optional<LeaderboardRankResponse>> done) {
    auto* race = currentRace();
    race ? post("LdbRank", groupOf(*race), done) : done(std::nullopt);
}

void LeagueManager::Fetch_Rank() {
    auto* race = currentRace();
    if (!race) return;
    auto onReply = [this, week = race->week, uid = race->uid](std::optional<LeaderboardRankResponse> reply) {
        auto* newRace = currentRace();
        bool isSameRace = newRace && newRace->week == week && newRace->uid == uid;
        if (!isSameRace) return;
        // The difference between both ranks is the number of overtaken players. Without a new rank, it must
        // be 0, so that nobody is reported twice.
        ranks.previous = ranks.current;
        if (reply && reply->status) {
            ranks.current = reply->rank;
            ranks.worst = std::max(ranks.worst, ranks.current); // a popup celebrates the climb from there
            onChange();
        }
        rank_Event(); // the request has ended, perhaps without a new rank
    };
    GetLeagueLeaderboardRank({this, onReply});
}

League::Standing LeagueManager::standing() const {
    auto* race = currentRace();
    if (!race) return {};
    bool hasBothRanks = ranks.current > 0 && ranks.previous > 0;
    int passedPlayers = hasBothRanks ? ranks.previous - ranks.current : 0;
    return {race->tier, ranks.current, passedPlayers};
}

int LeagueManager::rankBeforeClimb() const {
    bool hasClimbed = ranks.current > 0 && ranks.worst > ranks.current;
    return hasClimbed ? ranks.worst : 0;
}

void LeagueManager::openOnTop() { app().scenes().root()->make<LeagueAndLeaderCanvas>(Layer::Popup); }

void LeagueManager::playOnline() {
    if (!Prefs::IsMultiplayerActive) return showToast("Coming_Soon!");
    // The device stores the match to which the player can return.
    auto runningMatch = localStorage().runningMatch();
    // `IsBetRoomActive` is true if players choose a city and its entry fee before a new match.
    bool canPlayFromHere = hub().isUserLoggedIn() && (runningMatch || Prefs::IsBetRoomActive);
    if (!canPlayFromHere) { // the home screen signs the player in, or starts a match with the default fee
        userPrefs().TabNumber = TabNumber::Home;
        isMatchWanted = sceneManager().GoToMainMenu(); // then the home screen starts the match when it opens
        return;
    }
    FireAnalytics("LiveMatch");
    if (runningMatch) return ReConnectToOldGame(*runningMatch);
    sceneManager().GoToBetScene(ChosenMatch{});
}

// --- Result of a week

/// Looks for the result of the player's last race. If they haven't seen it yet, `onResult` reports it.
void LeagueManager::checkLeagueRewardClaim() {
    auto* race = currentRace();
    auto lastGroup = race ? lastGroupOf(*race) : std::nullopt;
    if (!lastGroup) return; // no earlier race, so no result
    bool hasSeenResult = LeaguePrefs::LastLeagueRewarded == std::to_string(lastGroup->week);
    if (hasSeenResult) return;
    bool isClaimPending = find<RewardClaims>()->count(ClaimFunction) > 0;
    if (isClaimPending) return;
    Result weekResult{.week = lastGroup->week,
                      .tierBefore = lastGroup->tier,
                      .tier = race->tier,
                      .rank = race->lastRank,
                      .gems = race->lastGems.value_or(0)};
    auto onReply = [this, weekResult, uid = race->uid](Snapshot value) {
        auto leagueData = value.as<CurrentLeagueData>();
        if (!leagueData || uid != hub().getCurrentUserId()) return;
        PlayerStats().league = leagueData;
        StorePlayerStats();
        lastResult = weekResult;
        auto config = gemConfig();
        bool isBadgeDue = weekResult.gems > 0 && weekResult.tierBefore == config.Tiers &&
                          weekResult.rank <= config.lowestRankWithBadge;
        if (isBadgeDue) lastResult->badges = leagueData->badges + 1;
        // The server has already paid the gems if the player has claimed them on another device.
        bool isPaid = leagueData->settledWeek == weekResult.week;
        bool hasNeverPlayed = weekResult.rank < 1 && onlineStats().totalPlayed < 1;
        if (isPaid || hasNeverPlayed)
            dismissResult();
        else
            onResult();
    };
    // Reads the league data in the player's statistics. It shows whether the gems are already paid.
    constexpr const char *StatsNode = "Y", *LeagueKey = "Z";
    auto leagueRecord = hub().ownRecord(addresses().DEFAULT_DB_URL, StatsNode) / LeagueKey;
    leagueRecord.get({this, onReply});
}

/// Asks the server to pay the gems that the player has won in their last race.
void LeagueManager::collectLeagueReward(Reply<ClaimResult> done) {
    if (!lastResult) return done(ClaimResult::Failed);
    auto weekResult = *lastResult;
    auto onReply = [this, done, weekResult](const Snapshot& reply) {
        auto outcome = outcomeOf(reply);
        bool isCredited = outcome.is(FunctionReply::Done);
        bool isPaid = isCredited || outcome.is(FunctionReply::AlreadyDone);
        if (!isPaid) return done(ClaimResult::Failed);
        if (isCredited)
            if (auto* analytics = find<Analytics>())
                analytics->logEarnedVirtualCurrencyEvent(Constants::CURRENCY_NAME::GEMS, weekResult.gems,
                                                         Constants::PLACEMENT_CURRENCY::LEAGUE_UP,
                                                         Constants::SOURCE_CURRENCY::FREE);
        bool hasNewBadge = weekResult.badges != 0;
        if (auto& leagueData = PlayerStats().league; hasNewBadge && leagueData) {
            leagueData->badges = weekResult.badges;
            StorePlayerStats();
        }
        dismissResult();
        done(isCredited ? ClaimResult::Credited : ClaimResult::AlreadyClaimed);
    };
    // Called if no answer arrives in time. The claim stays stored, and `onReply` gets a later answer.
    auto onOffline = [this, done] {
        lastResult.reset(); // so that the player can't collect the gems again
        done(ClaimResult::Pending);
    };
    claimReward(ClaimFunction,
                {{"v", CommonUtill::GetVersionCode()},
                 {"rank", weekResult.rank},
                 {"league", weekResult.tierBefore},
                 {"week", weekResult.week},
                 {"currentLeague", weekResult.tier},
                 {"os", CommonUtill::getOsName()}},
                onReply, {.seconds = 10, .overlay = true}, onOffline);
}

void LeagueManager::dismissResult() {
    if (lastResult) LeaguePrefs::LastLeagueRewarded = std::to_string(lastResult->week);
    lastResult.reset();
}
