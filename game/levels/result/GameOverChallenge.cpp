#include "levels/result/GameOverChallenge.h"

#include "backend/analytics/AnalyticsEvents.h"
#include "backend/config/RemoteConfigManager.h"
#include "levels/catalogue/LevelManager.h"
#include "levels/catalogue/LevelProgress.h"
#include "match/GameAudioHolder.h"
#include "match/GameManager.h"
#include "match/striker/StrikerReports.h"
#include "matchui/offer/PowerAimOffer.h"
#include "shared/Constants.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"
#include "shared/services/Clips.h"
#include "shared/session/ChosenMatch.h"
#include "shell/SceneManager.h"
#include "shell/waiting/RewardedVideo.h"

namespace {

constexpr RewardedVideo Video{RewardedAd::LevelGameOver, Constants::PLACEMENT::EXTARLIFE};

void logForNewPlayer(const char* name) {
    if (Prefs::TutorialSession && Prefs::TutorialAB == "A") logEvent(name);
}

void playMatchSound(void (GameAudioHolder::*play)()) {
    if (auto* sounds = find<GameAudioHolder>()) (sounds->*play)();
}

} // namespace

GameOverChallenge::GameOverChallenge(const GameManager& match, int stars)
    : Screen("GameOverChallenge", Layer::Scene), position(chosenMatch().SelectedLevel) {
    modal = true;
    starsEarned = stars;
    gocWin.skipBtn.onClick = [this] { skipAnimation(); };
    gocWin.NextBtn.onClick = [this] { NextBtn_OnClick(); };
    gocLose.offer.gocWatchBtn.onClick = [this] { RewardBtn_OnClick(); };
    gocLose.RetryBtn.onClick = [this] { RetryBtn_OnClick(); };
    endGameBtn.onClick = [this] { leaveWith(endBtnAction); };
    for (auto* part : std::initializer_list<Node*>{&gocWin, &gocWin.NextBtn, &gocLose, &endGameBtn})
        part->hide();
    showSummary(match);
}

bool GameOverChallenge::hasNextLevel() const {
    int blockOfNext = (position + 1) / LevelNumbers::BlockSize;
    return blockOfNext < levelManager().blockCount();
}

void GameOverChallenge::showSummary(const GameManager& match) {
    isBoss = LevelNumbers::isBoss(position);
    LevelNumber.term(isBoss ? "BOSS_LEVEL" : "LEVEL_X_GameOverChallenge",
                     {{"X_Level", std::to_string(LevelNumbers::shownNumber(position))}});
    gocWin.isLast = !hasNextLevel();
    gocWin.NextText.term(gocWin.isLast ? "HOME" : "NEXT");
    headline.term(hasWon() ? "Level_completed" : "Out_of_shots");
    leftover.title.term(hasWon() ? "Shots_to_spare" : "Tokens_still_to_pot");

    strikerLook = match.board.strikers[0]->look.get();
    auto& level = *match.levelRules;
    if (hasWon()) {
        leftover.shots = std::max(0, level.total_Shots_left);
        return;
    }
    leftover.black = level.board.count(Tokens::Black);
    leftover.white = level.board.count(Tokens::White);
    leftover.queen = level.board.count(Tokens::Red);
    // Says "So close" if about a third of the tokens or fewer are left.
    if (3 * int(level.board.count()) <= level.total_coins_inLvl + 1) headline.term("So_close");
}

void GameOverChallenge::started() {
    logResult();
    if (!hasWon()) return showGocLose();
    if (auto* ads = find<Ads>()) ads->show(InterstitialAd::LevelSuccess);
    later("ShowGocWin", 1.5, [this] { run("ShowGocWin", ShowGocWin()); });
}

void GameOverChallenge::logResult() const {
    auto label = LevelNumbers::label(position);
    if (hasWon()) logEvent("level_end", {{"level_name", label}});
    logEvent("GAME_COMPLETE", {{"mode", "level"}, {"submode", label}, {"result", hasWon() ? "Win" : "Lose"}});
    reportFirstGameComplete();
    // Despite its name, `SendOnlineMatchData` also logs levels. It ignores this number for them.
    constexpr int PlayerCount = 2;
    constexpr bool IsRunning = false;
    if (auto* log = find<MatchLog>())
        log->SendOnlineMatchData(PlayerCount, int(chosenMatch().GameMode), int(chosenMatch().GameType),
                                 IsRunning);
}

// --- Won

/// Shows the result of a won level step by step: a cloth, the words, the stars, a crown for a boss level, and
/// the buttons.
Routine GameOverChallenge::ShowGocWin() {
    constexpr double StarFallSeconds = 0.15, CrownFallSeconds = 0.4;
    levelManager().CanShowReviewPopup = true;
    gocWin.show();
    entrance = Cloth;
    gocWin.confetti = starsEarned > 1;
    playMatchSound(&GameAudioHolder::PlayLevelComplete);
    co_await seconds(0.2);
    entrance = Words;
    co_await seconds(0.4);
    while (gocWin.starsShown < starsEarned) {
        gocWin.starsShown += 1;
        co_await seconds(StarFallSeconds);
        playMatchSound(&GameAudioHolder::PlayStarPopSound);
        co_await seconds(0.5 - StarFallSeconds);
    }
    if (isBoss) {
        entrance = Crown;
        co_await seconds(CrownFallSeconds);
        playClip(Clip::Thump);
        if (auto* sound = find<Sound>()) sound->PlayConfettiCheerSound(/*recording=*/1);
    }
    co_await seconds(0.2);
    showButtons();
}

void GameOverChallenge::skipAnimation() {
    stop("ShowGocWin");
    if (gocWin.starsShown < starsEarned) playMatchSound(&GameAudioHolder::PlayStarPopSound);
    gocWin.starsShown = starsEarned.get();
    showButtons();
}

void GameOverChallenge::showButtons() {
    entrance = Ways; // the ways to continue or to leave
    gocWin.skipBtn.hide();
    gocWin.NextBtn.show();
    endGameBtn.show();
    // Ignores touches for a moment. Otherwise, a player who taps to skip the animation could press a button
    // that has just appeared. The timer has no action, because `takesTouches` only checks whether it is
    // pending.
    if (hasWon()) later("WaysComeIn", 0.25, [] {});
}

bool GameOverChallenge::takesTouches() const { return !isPending("WaysComeIn"); }

// --- Lost

/// Shows the result of a lost level. If possible, offers extra shots for watching a video.
void GameOverChallenge::showGocLose() {
    // `AreShotsOwed` is true if the player has watched a video before, but hasn't got the shots yet.
    bool hasOffer = Prefs::AreShotsOwed || (hasRewardedVideos() && hasInternet());
    bool hasCountdown = Prefs::LevelGameOverAb == "A"; // only players of this test group see the countdown
    gocLose.show();
    gocLose.offer.show(hasOffer);
    gocLose.offer.gocLoseTimer.hide();
    gocLose.offer.areOwed = Prefs::AreShotsOwed;
    if (Prefs::AreShotsOwed) gocLose.offer.watchText.term("Continue");
    showButtons();
    bool mustBeLoaded = hasCountdown; // the countdown only starts if the video is already loaded
    if (hasOffer && (!mustBeLoaded || Video.isReady())) {
        Video.log(Constants::REWARDED_AVAILABLE);
        if (hasCountdown) run("countDown", countDown());
        return;
    }
    if (hasOffer) Video.preload(this); // loads the video before the player asks for it
    playMatchSound(&GameAudioHolder::PlaylevelFailed);
}

Routine GameOverChallenge::countDown() {
    auto& offer = gocLose.offer;
    offer.gocLoseTimer.show();
    int shownSecond = -1; // none yet
    const double startTime = app().time();
    for (double secondsLeft = Offer::Seconds; secondsLeft > 0;
         secondsLeft = Offer::Seconds - (app().time() - startTime)) {
        offer.timeLeft = secondsLeft / Offer::Seconds;
        int second = int(secondsLeft);
        offer.gocLoseTimer = std::to_string(second);
        if (shownSecond > second) playMatchSound(&GameAudioHolder::PlaylevelFailedTimer);
        shownSecond = second;
        co_await nextFrame();
    }
    offer.gocLoseTimer.hide(); // the offer itself stays valid
}

void GameOverChallenge::stopCountdown() {
    stop("countDown");
    gocLose.offer.gocLoseTimer.hide();
}

void GameOverChallenge::RewardBtn_OnClick() {
    if (isBusy() || gocLose.offer.adLoading.IsActive()) return;
    if (Prefs::AreShotsOwed) return continueLevel();
    Video.log(Constants::REWARDED_OPT_IN);
    Video.fetch(gocLose.offer.adLoading, [this] { showVideo(); });
}

void GameOverChallenge::showVideo() {
    if (isBusy()) return;
    stopCountdown();
    logEvent("WATCH_VIDEO", {{"level", LevelNumbers::label(position)}});
    // Block the buttons for up to 5 s, so that the player can't leave before the video opens. The timer has
    // no action, because `isBusy` only checks whether it is pending.
    later("VideoOpens", 5, [] {});
    // If the player leaves during the video, `AreShotsOwed` stores that they have earned extra shots. The
    // next lost level offers these shots.
    playForReward(
        Video, [] { Prefs::AreShotsOwed = true; },
        [self = Ref(this)](bool isEarned) {
            if (self && !self->isLeaving) self->handleVideoEnd(isEarned);
        });
}

void GameOverChallenge::handleVideoEnd(bool isEarned) {
    cancel("VideoOpens");
    if (!isEarned) return Video.log(Constants::REWARDED_FAILED);
    constexpr const char* LostAndContinued = "LL"; // the event's code in the developers' log
    logEvent(AnalyticsEvents::Rewarded_Ad_LO);
    logForNewPlayer(AnalyticsEvents::FTU_Level_1_Video);
    Video.log(Constants::REWARDED_COMPLETED);
    if (auto* analytics = find<Analytics>())
        analytics->logEarnedVirtualCurrencyEvent(Constants::CURRENCY_NAME::SHOT, ExtraShots,
                                                 Constants::PLACEMENT_CURRENCY::LevelGameOver,
                                                 Constants::SOURCE_CURRENCY::ADS);
    if (auto* log = find<MatchLog>(); log && position == LevelProgress::nextLevel())
        log->SendLevelStats(position, LostAndContinued);
    continueLevel();
}

void GameOverChallenge::continueLevel() {
    Prefs::AreShotsOwed = false;
    stopCountdown();
    destroy();
    onContinued();
}

// --- Leaving the screen. Only the first press counts, even if it first opens a popup.

bool GameOverChallenge::isBusy() const { return isLeaving || isPending("VideoOpens"); }

bool GameOverChallenge::back() {
    leaveWith(onBack);
    return true;
}

void GameOverChallenge::leaveWith(Signal<>& exitSignal) {
    if (isBusy()) return;
    isLeaving = true;
    stopCountdown();
    exitSignal();
}

bool GameOverChallenge::startLevel(int level) {
    return sceneManager().startMatch({.GameType = GameTypeEnum::CHALLENGE, .SelectedLevel = level});
}

/// Opens the next level. After the last level, returns to the home screen.
void GameOverChallenge::NextBtn_OnClick() {
    if (isBusy()) return;
    auto& levels = levelManager();
    if (hasNextLevel()) levels.SelectedLevel = position + 1;
    // Players of test group "A" start the next level immediately. The others return to the map first.
    auto* config = find<RemoteConfigManager>();
    bool startsImmediately = !config || config->AB_TEST == "A";
    if (!gocWin.isLast && startsImmediately) {
        isLeaving = startLevel(position + 1);
        return;
    }
    isLeaving = gocWin.isLast ? sceneManager().GoToMainMenu() : sceneManager().GoToLevel();
    if (!isLeaving) return;
    levels.IsComingFromGame = !gocWin.isLast; // the map then offers the next level
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
}

void GameOverChallenge::RetryBtn_OnClick() {
    if (isBusy()) return;
    isLeaving = true;
    stopCountdown();
    PowerAimOffer::propose(chosenMatch(), {this, [this] { isLeaving = startLevel(position); }});
    logForNewPlayer(AnalyticsEvents::FTU_Level_1_Retry);
}
