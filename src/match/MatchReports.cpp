/*
 * Sends a match's statistics and steers the adverts around it. begin() reports the start, counts a
 * solo game and schedules the opening advert, while the match's turn event leads to
 * prepareLastAdvert() as the board empties. Pots are added to the player's stats node as they are
 * reported, and a pause has the account update them. Services are looked up at the moment of use,
 * and the work is skipped where one is absent.
 */
#include "match/MatchReports.h"

#include "match/GameManager.h"
#include "match/StrikerReports.h"
#include "shared/UserPrefs.h"
#include "shared/services/Ads.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"

#include <algorithm>

namespace {

/// How the makers' statistics call the variants of a match.
const char* variantName(bool computer) {
    // Team-up is asked first, as its names differ from those of a plain match. Outside team-up,
    // disc pool is spelt differently against the computer and between people, so the two spellings
    // must stay apart.
    auto& chosen = userPrefs();
    if (chosen.IsTeamUpMode())
        return chosen.IsCarrom() ? "team_BW" : chosen.IsDiscPool() ? "team_Discpool" : "team_Freestyle";
    return chosen.IsCarrom() ? "BW" : !chosen.IsDiscPool() ? "FreeStyle" : computer ? "Discpool" : "DiscPool";
}

} // namespace

MatchReports::MatchReports(GameManager& match) : Object(match), match(match) {
    match.onTurn.connect(this, [this](int) { prepareLastAdvert(); });
}

// An online match sets only the flag for the way back and leaves; the log, the solo count, the
// events and the start adverts below are for offline play.
void MatchReports::begin() {
    auto& chosen = userPrefs();
    chosen.UserCameBackFromGAmeScreen = true;
    if (chosen.IsOnlineMode()) return;

    bool isLesson = chosen.GameType == GameTypeEnum::TUTORIAL;
    if (auto* log = find<MatchLog>(); log && !isLesson)
        log->SendOnlineMatchData(2, int(chosen.GameMode), int(chosen.GameType), true);
    if (chosen.IsComputerType() && chosen.nodeY) {
        // Counted before the account is told to update, so that the update already finds this game
        // in the stats.
        ++chosen.nodeY->soloStats.playedCount;
        if (auto* account = find<Account>()) account->updateSoloModeStats();
    }
    // A level has a name, which only its own screens know.
    if (chosen.GameType != GameTypeEnum::CHALLENGE) logBeginning();
    later("ManageAdsAtStart", 0.2, [this] { ManageAdsAtStart(); });
}

void MatchReports::logBeginning() {
    auto* analytics = find<Analytics>();
    if (!analytics) return;
    auto& chosen = userPrefs();
    // In team-up the team type decides, not IsComputerType(): a SOLO team is logged as "computer",
    // other teams as "local".
    bool computer = chosen.IsTeamUpMode() ? chosen.TeamUpType == TeamUpEnum::SOLO : chosen.IsComputerType();
    const char* mode = computer ? "computer" : "local";
    analytics->logEvent("GAME_BEGIN", {{"mode", mode}, {"submode", variantName(computer)}});

    bool isMatch = chosen.IsComputerType() || chosen.IsLocalType() || chosen.IsTeamUpMode();
    if (!isMatch || Prefs::TutorialAB != "B" || Prefs::FTU_2_Gameplay != 0) return;
    analytics->logEvent("FTU_2_First_Game_begin", {{"Game_Made", matchKind()}});
    // Closes the test above, so the first-game event is logged once. Without analytics the method
    // has left earlier, and the event stays due for a later match.
    Prefs::FTU_2_Gameplay = 1;
}

void MatchReports::ManageAdsAtStart() {
    auto* ads = find<Ads>();
    if (!ads) return;
    if (userPrefs().IsComputerType()) ads->show(InterstitialAd::Computer);
    if (userPrefs().IsLocalType()) ads->show(InterstitialAd::Local);
    if (userPrefs().GameType == GameTypeEnum::CHALLENGE && !ads->isLoaded(RewardedAd::LevelGameOver))
        ads->load(RewardedAd::LevelGameOver);
}

/// The match is nearly over: what follows it should be loaded by then.
void MatchReports::prepareLastAdvert() {
    // Compared with "greater than": at 5 tokens nothing happens yet, at 4 the advert is requested.
    constexpr int NearlyOver = 4;
    auto& chosen = userPrefs();
    auto* ads = find<Ads>();
    if (!ads || chosen.IsOnlineMode() || match.board.tokensInPlay().count() > NearlyOver) return;
    bool computer = chosen.IsTeamUpMode() ? chosen.TeamUpType == TeamUpEnum::SOLO : chosen.IsComputerType();
    if (!computer && !chosen.IsLocalType() && !chosen.IsTeamUpMode()) return;
    auto advert = computer ? InterstitialAd::ComputerGameOver : InterstitialAd::LocalGameOver;
    // This runs on every turn, also after the limit is reached, so an advert that can already be
    // shown is not requested again.
    if (!ads->canShow(advert)) ads->request(advert);
}

void MatchReports::countSoloPots(int tokens) {
    if (auto& stats = userPrefs().nodeY) stats->soloStats.total_Pot += tokens;
}

void MatchReports::countLevelPots(int tokens, int awesome) {
    auto& stats = userPrefs().nodeY;
    if (!stats) return;
    auto& level = stats->challengeStats;
    // A negative count takes pots back, but the total stops at zero: 3 with -5 gives 0, not -2.
    level.totalPottedToken = std::max(0, level.totalPottedToken + tokens);
    level.awsome += awesome;
}

void MatchReports::paused(bool on) {
    auto* account = find<Account>();
    // Resuming changes nothing; the updates go out on the way into a pause, and only if there are
    // stats.
    if (!on || !account || !userPrefs().nodeY) return;
    account->updateSoloModeStats();
    account->updateChallengeModeStats();
}
