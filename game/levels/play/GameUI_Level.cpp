#include "levels/play/GameUI_Level.h"

#include "levels/catalogue/LevelManager.h"
#include "levels/catalogue/LevelProgress.h"
#include "levels/play/FirstLevelEnd.h"
#include "levels/play/LevelReports.h"
#include "levels/result/GameOverChallenge.h"
#include "match/GameAudioHolder.h"
#include "match/striker/StrikerDragger.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/services/Ads.h"
#include "shared/services/Backend.h"
#include "shared/services/Clips.h"
#include "shared/session/Tutorials.h"
#include "shell/SceneManager.h"
#include "shell/popups/ExitPopup.h"

#include <algorithm>

namespace {

/// Seconds for which the screen shows what a shot has cost: breaking strikers, or the text "Free shot!".
constexpr double FeedbackSeconds = 1.3;
constexpr double BannerSeconds = 2;
/// Seconds before a popup covers the stars that the player has won.
constexpr double StarsSeconds = 1.5;

void sendStats() {
    if (auto* record = find<StatsUpload>()) record->updateChallengeModeStats();
}

const CoinController* firstInPlay(const Board& board) {
    for (auto& coin : board.coins)
        if (coin.isCoinActive()) return &coin;
    return nullptr;
}

} // namespace

GameUI_Level::GameUI_Level(GameManager& match, int position, LevelObjectClass layout)
    : MatchUI("GameUI_Level", match), position(position), layout(std::move(layout)) {
    provide<LevelHud>(*this);
    localInfo.MenuBtn.hide();
    freeShot.hide();
    showLevelUI();
    // Hides all tokens, because otherwise the first frame would show a full board.
    for (auto& coin : match.board.coins) coin.disappearCoin();

    match.onShot.connect(this, [this] {
        isShotFree = true; // until `breakStriker` reports that the shot has cost something
        banner.hide();
        if (mustLogFirstStrike) LevelReports::logFirstLevelEvent("FTU_Level_1_strike");
        mustLogFirstStrike = false;
    });
    match.onTurnStart.connect(this, [this](int) { showFreeShot(); });
    match.onGameOver.connect(this, [this] { finishLevel(); });
    match.dragger(0)->onAimStart.connect(this, [this] { banner.hide(); });
    extraStricker.onCountsChanged = [this] { ResetTotalLife(); };
    glove.onCountsChanged = [this] {
        ResetTotalLife();
        // Count the taken token in the progress bar now, because the rules don't update the bar after a foul.
        double pottedFraction = 1 - double(totalCoins) / gameManager.levelRules->total_coins_inLvl;
        double firstStarMark = starMarks->front(); // the bar reaches this mark when all tokens are potted
        UpdateProgress(pottedFraction * firstStarMark);
    };
}

void GameUI_Level::showLevelUI() {
    isBoss = LevelNumbers::isBoss(position);
    banner.show(isBoss);
    if (isBoss) {
        levelNumber.term("BOSS_LEVEL");
        gameManager.board.setBossLook();
    } else {
        levelNumber.term("LEVEL_X_GameOverChallenge",
                         {{"X_Level", std::to_string(LevelNumbers::shownNumber(position))}});
    }
    int failedPercentage = levelManager().ReturnFailedPercentage(position);
    bool isKnown = failedPercentage >= 0;
    failedDataText.show(isKnown);
    if (isKnown) failedDataText.term("Level_failed_share", {{"X", std::to_string(failedPercentage) + "%"}});
}

void GameUI_Level::started() {
    levelManager().CanShowReviewPopup = false; // set again by a win
    // `Tutorial2` returns whether a new player must still play the first level.
    mustLogFirstStrike = position == 0 && tutorials().Tutorial2();
    if (mustLogFirstStrike) Prefs::TutorialSession = true;
    // A second try of the first level still belongs to the tutorial.
    isTutorial =
        mustLogFirstStrike || (Prefs::TutorialSession && position == 0 && LevelProgress::nextLevel() == 0);

    gameManager.startGameWithLevel(layout);
    ResetTotalLife();
    LevelReports::reportStart(position);
    if (isBoss) {
        playClip(Clip::WooshImpact);
        later("hideBanner", BannerSeconds, [this] { banner.hide(); });
    }
    if (!tutorials().Tutorial2()) // new players see no advert after their first level
        later("LoadLevelCompleteInterstitial", 0.5, [] {
            auto* ads = find<Ads>();
            if (ads && !ads->canShow(InterstitialAd::LevelSuccess))
                ads->request(InterstitialAd::LevelSuccess);
        });
}

// --- Shots and tokens

/// The striker's appearance can change at any time, so each frame reads it again.
void GameUI_Level::lateFrame() { strikerLook = gameManager.board.strikers[0]->look.get(); }

void GameUI_Level::showCounts(int shotsLeft, int tokensLeft) {
    mostLife = std::max(mostLife.get(), shotsLeft);
    totalLife = shotsLeft;
    totalCoins = tokensLeft;
    // A symbol for each kind of token that is left.
    auto remaining = gameManager.levelRules->remainingTokens();
    if (remaining.none()) return; // the symbol of the last token stays visible
    hasBlack = remaining.count(Tokens::Black) > 0;
    hasWhite = remaining.count(Tokens::White) > 0;
    hasQueen = remaining.count(Tokens::Red) > 0;
}

/// Shows how many shots and tokens are left.
void GameUI_Level::ResetTotalLife() {
    showCounts(gameManager.levelRules->total_Shots_left, gameManager.levelRules->totalCoins_left);
}

void GameUI_Level::breakStriker() {
    playClip(Clip::StrikerBreak);
    isShotFree = false;
    breaking = totalLife - gameManager.levelRules->total_Shots_left;
    ResetTotalLife();
    cancel("swept");
    later("swept", FeedbackSeconds, [this] { breaking = 0; });
}

void GameUI_Level::showFreeShot() {
    if (!isShotFree) return;
    isShotFree = false;
    freeShot.show();
    later("hideFreeShot", FeedbackSeconds, [this] { freeShot.hide(); });
}

// --- Boosters

/// Removes the booster of the last turn, and sometimes shows a new one in front of a pocket.
void GameUI_Level::ApplyExtraLife_On_TurnChange() {
    auto& level = *gameManager.levelRules;
    if (!boosterChances) // the first turn: `CheckExtraLife` decides which boosters the level can have
        boosterChances.emplace().CheckExtraLife(position, level.totalShotsInaLevel, app().random());
    Remove_GloveAndLife();
    Booster nextBooster = boosterChances->onTurnChange(level.totalCoins_left, app().random());
    auto* firstToken = firstInPlay(gameManager.board); // the booster appears at a pocket on this token's side
    if (nextBooster == Booster::None || !firstToken) return;
    auto& booster = nextBooster == Booster::Glove ? static_cast<BoardBooster&>(glove) : extraStricker;
    booster.appearAt(
        BoosterChances::positionOf(nextBooster, BoosterChances::SelectPocket(firstToken->position())));
}

/// Removes boosters that weren't touched. Touched boosters have finished by now, because the next turn waits
/// for them.
void GameUI_Level::Remove_GloveAndLife() {
    glove.hide();
    extraStricker.hide();
}

// --- The end

void GameUI_Level::finishLevel() {
    Remove_GloveAndLife();
    ResetTotalLife();
    bool won = gameManager.levelRules->board.none(); // no token is left
    LevelReports::reportEnd(position, won);
    tutorials().SetTutorial2(false); // a new player needn't play the first level again
    if (!won) return sendStats();    // after a win, `saveWin` sends them
    stars = gameManager.levelRules->starsEarned();
    LevelProgress::saveWin(position, stars);
    // `enableTutorial_session` lets developers play the tutorials again, but only once.
    if (isTutorial) tutorials().enableTutorial_session = false;
}

void GameUI_Level::gameOverChallenges(bool) {
    constexpr double CalloutSeconds = 2;
    bool hasCallout = gameManager.board.callouts.alreadyAToast(); // such as "Fantastic shot!"
    if (!hasCallout) return showResult();
    later("InvokeShowGameOverChallengesPopup", CalloutSeconds, [this] { showResult(); });
}

void GameUI_Level::showResult() {
    starsEarned = stars;
    bool hasWon = stars > 0;
    if (hasWon) UpdateProgress(starMarks.get()[size_t(stars - 1)]); // fills the bar up to the last star won
    if (hasWon && isTutorial) {
        confetti += 1; // each increase starts a burst of confetti
        if (auto* sounds = find<GameAudioHolder>()) sounds->PlayLevelComplete();
        return later("showTutorialPopup", StarsSeconds, [this] { parent()->make<FirstLevelEnd>(); });
    }
    auto& result = parent()->make<GameOverChallenge>(gameManager, stars);
    // The button also logs a lost level as left. The back key only returns to the map.
    result.endBtnAction.connect(this, [this] { leaveMatch(); });
    result.onBack.connect(this, [this] {
        constexpr bool ShouldReport = false;
        leaveLevel(ShouldReport);
    });
    result.onContinued.connect(this, [this] {
        ExitBtn.show();
        gameManager.continueLevel(GameOverChallenge::ExtraShots);
    });
}

// --- Leaving

void GameUI_Level::setLeaveTexts(ExitPopup& popup) const {
    popup.SetMessages2("Leave_level", "Leave_level_message", "Leave_match_no", "Leave_match_yes");
}

void GameUI_Level::leaveMatch() {
    bool hasWon = stars > 0;
    leaveLevel(!hasWon); // only a level that isn't won is reported as left
}

/// Returns to the map of the levels. `shouldReport` is true if the level must be logged as left.
void GameUI_Level::leaveLevel(bool shouldReport) {
    if (!sceneManager().GoToLevel()) return;
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
    if (shouldReport) {
        int shotsFired = gameManager.dragger(0)->totalShotsFired[0]; // by the only player
        LevelReports::reportExit(position, shotsFired);
    }
    // A player who has seen a level needs no tutorial. Developers can replay the tutorials once after each
    // start of the app.
    tutorials().SetTutorial(false);
    tutorials().SetTutorial2(false);
    if (Prefs::EnableTutorials) tutorials().enableTutorial_session = false;
    sendStats();
}
