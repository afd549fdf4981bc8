#include "match/MatchReports.h"

#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"
#include "match/striker/StrikerReports.h"
#include "records/ChallengeStats_Node.h"
#include "records/SoloStats_Node.h"
#include "shared/Constants.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/Ads.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"
#include "shared/session/AdBreaks.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/PlayerStats.h"

#include <algorithm>

namespace {

/// Returns the game variant for the analytics, such as "FreeStyle". `isAgainstComputer` selects the spelling
/// "Discpool" instead of "DiscPool".
const char* variantName(bool isAgainstComputer) {
    auto& chosen = chosenMatch();
    bool isTeamUp = chosen.IsTeamUpMode();
    if (chosen.IsCarrom()) return isTeamUp ? "team_BW" : "BW";
    if (!chosen.IsDiscPool()) return isTeamUp ? "team_Freestyle" : "FreeStyle";
    if (isTeamUp) return "team_Discpool";
    return isAgainstComputer ? "Discpool" : "DiscPool";
}

/// Number of players in the match log. It is the same for all offline matches.
constexpr int LoggedPlayers = 2;

const char* modeName() { return chosenMatch().IsAgainstComputer() ? "computer" : "local"; }

/// Logs an event of an online match, together with the match's mode, bet and variant.
void logOnline(const char* event, Analytics::Parameters details = {}) {
    Analytics::Parameters parameters{{"mode", chosenMatch().IsGold() ? "LiveMatch_G" : "LiveMatch"},
                                     {"submode", "Bet " + std::to_string(chosenMatch().Selected_BetID)}};
    std::ranges::move(details, std::back_inserter(parameters));
    parameters.emplace_back("gmode", nameOf(chosenMatch().GameMode));
    logEvent(event, parameters);
}

void sendSoloStats() {
    if (auto* record = find<StatsUpload>()) record->updateSoloModeStats();
}

} // namespace

MatchReports::MatchReports(GameManager& match) : Object(match), match(match) {
    match.onTurnStart.connect(this, [this](int) { requestEndAdvert(); });
}

void MatchReports::reportStart() {
    // When the player returns to the home screen, this flag lets it show an advert.
    adBreaks().UserCameBackFromGAmeScreen = true;
    if (chosenMatch().IsOnlineMode()) return;

    bool isTutorial = chosenMatch().GameType == GameTypeEnum::TUTORIAL;
    constexpr bool IsRunning = true;
    // Despite its name, `SendOnlineMatchData` also logs offline matches.
    if (auto* log = find<MatchLog>(); log && !isTutorial)
        log->SendOnlineMatchData(LoggedPlayers, int(chosenMatch().GameMode), int(chosenMatch().GameType),
                                 IsRunning);
    if (chosenMatch().IsComputerType()) {
        ++soloStats().playedCount;
        StorePlayerStats();
        sendSoloStats();
    }
    // Levels (`CHALLENGE`) are logged by their own screens, because only those know the level's name.
    if (chosenMatch().GameType != GameTypeEnum::CHALLENGE) logStart();
    later("ManageAdsAtStart", 0.2, [this] { ManageAdsAtStart(); });
}

void MatchReports::logStart() {
    auto* analytics = find<Analytics>();
    if (!analytics) return;
    analytics->logEvent("GAME_BEGIN",
                        {{"mode", modeName()}, {"submode", variantName(chosenMatch().IsAgainstComputer())}});
    auto& chosen = chosenMatch();
    bool isMatch = chosen.IsComputerType() || chosen.IsLocalType() || chosen.IsTeamUpMode();
    // The next event is logged only in the first match of players with version "B" of the tutorial.
    // `FTU_2_Gameplay` is the last logged step of that match: 1 for its start.
    if (!isMatch || Prefs::TutorialAB != "B" || Prefs::FTU_2_Gameplay > 0) return;
    analytics->logEvent("FTU_2_First_Game_begin", {{"Game_Made", matchKind()}});
    Prefs::FTU_2_Gameplay = 1;
}

void MatchReports::reportLeft() {
    sendSoloStats();
    auto* analytics = find<Analytics>();
    // Levels (`CHALLENGE`) are logged by their own screens, because only those know the level's name.
    if (!analytics || chosenMatch().GameType == GameTypeEnum::CHALLENGE) return;
    if (chosenMatch().IsOnlineMode()) {
        auto* ownDragger = match.dragger(match.rules->match.localSeat);
        int shots = ownDragger ? ownDragger->totalShotsFired[size_t(ownDragger->playerIndex)] : 0;
        return logOnline("GAME_LEFT", {{"no", std::to_string(shots)}});
    }
    // Counts the shots of the first side: those of seat 0 and, in a team of friends, those of seat 2.
    bool isAmongFriends = chosenMatch().IsTeamUpMode() && !chosenMatch().IsAgainstComputer();
    int shots = 0;
    for (auto* dragger : match.draggers) {
        if (!dragger) continue;
        shots += dragger->totalShotsFired[0];
        if (isAmongFriends) shots += dragger->totalShotsFired[2];
    }
    analytics->logEvent("GAME_LEFT", {{"mode", modeName()},
                                      {"submode", variantName(chosenMatch().IsAgainstComputer())},
                                      {"no", std::to_string(shots)}});
}

void MatchReports::reportEnd(int winner) {
    if (chosenMatch().IsComputerType()) {
        bool hasPlayerWon = winner == 0; // 1 is the computer's side
        if (hasPlayerWon) ++soloStats().total_win;
        StorePlayerStats();
        sendSoloStats();
    }
    constexpr bool IsRunning = false;
    if (auto* log = find<MatchLog>())
        log->SendOnlineMatchData(LoggedPlayers, int(chosenMatch().GameMode), int(chosenMatch().GameType),
                                 IsRunning);
    auto* analytics = find<Analytics>();
    if (!analytics) return;
    const char* result = "";
    bool hasLost = winner == 1; // a draw is logged as a win
    if (chosenMatch().IsTeamUpMode())
        result = hasLost ? "Lose" : "Won"; // team matches are logged as "Won", others as "Win"
    else if (chosenMatch().IsComputerType())
        result = hasLost ? "Lose" : "Win";
    // This event always spells one variant "DiscPool". In matches against the computer, the other events
    // spell the variant "Discpool".
    analytics->logEvent(
        "GAME_COMPLETE",
        {{"mode", modeName()}, {"submode", variantName(/*isAgainstComputer=*/false)}, {"result", result}});
    reportFirstGameComplete();
}

void MatchReports::reportOnlineStart() const { logOnline("GAME_BEGIN"); }

void MatchReports::reportOnlineEnd(bool hasWon, int64_t prize) const {
    logOnline("GAME_COMPLETE", {{"result", hasWon ? "Win" : "Lose"}});
    if (auto* analytics = find<Analytics>(); analytics && hasWon)
        analytics->logEarnedVirtualCurrencyEvent(Constants::CURRENCY_NAME::COINS, prize,
                                                 Constants::PLACEMENT_CURRENCY::GAME_WON,
                                                 Constants::SOURCE_CURRENCY::FREE);
    reportFirstGameComplete();
    // `TutorialSession` is true while a new player's first matches are logged. Only players with version "A"
    // of the tutorial log this event.
    bool isFirstLiveMatch = Prefs::TutorialSession && Prefs::TutorialAB == "A" &&
                            chosenMatch().GameType == GameTypeEnum::MULTIPLAYER;
    if (!isFirstLiveMatch) return;
    logEvent("FTU_First_LM_complete");
    Prefs::TutorialSession = false; // so that this event is logged only once
}

/// Shows an advert at the start of an offline match, or loads the video that a lost level offers.
void MatchReports::ManageAdsAtStart() {
    auto* ads = find<Ads>();
    if (!ads) return;
    if (chosenMatch().IsComputerType()) ads->show(InterstitialAd::Computer);
    if (chosenMatch().IsLocalType()) ads->show(InterstitialAd::Local);
    if (chosenMatch().GameType == GameTypeEnum::CHALLENGE && !ads->isLoaded(RewardedAd::LevelGameOver))
        ads->load(RewardedAd::LevelGameOver);
}

/// Requests the advert for the end of the match when few tokens are left, so that the advert is loaded in
/// time.
void MatchReports::requestEndAdvert() {
    constexpr int FewTokens = 4;
    auto& chosen = chosenMatch();
    auto* ads = find<Ads>();
    if (!ads || chosen.IsOnlineMode() || match.board.tokensInPlay().count() > FewTokens) return;
    bool isAgainstComputer = chosenMatch().IsAgainstComputer();
    if (!isAgainstComputer && !chosen.IsLocalType() && !chosen.IsTeamUpMode()) return;
    auto advert = isAgainstComputer ? InterstitialAd::ComputerGameOver : InterstitialAd::LocalGameOver;
    if (!ads->canShow(advert)) ads->request(advert);
}

void MatchReports::countSoloPots(int tokens) {
    soloStats().total_Pot += tokens;
    StorePlayerStats();
}

void MatchReports::countLevelPots(int tokens, int combos) {
    auto& campaign = campaignStats();
    campaign.totalPottedToken = std::max(0, campaign.totalPottedToken + tokens);
    campaign.awsome += combos;
    StorePlayerStats();
}

void MatchReports::paused(bool on) {
    auto* record = find<StatsUpload>();
    bool areStatsLoaded = decodedStats() != nullptr; // otherwise, they can't have changed
    if (!on || !record || !areStatsLoaded) return;
    record->updateSoloModeStats();
    record->updateChallengeModeStats();
}
