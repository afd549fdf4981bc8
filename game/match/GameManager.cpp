#include "match/GameManager.h"

#include "match/GameAudioHolder.h"
#include "match/striker/StrikerCatalogue.h"
#include "match/striker/StrikerDragger.h"
#include "rules/TutorialRules.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"

namespace {

/// How many seconds notifications wait after a match, because its result is being shown.
constexpr double CelebrationSeconds = 13;

/// Returns the rules for an online match, or for an offline match of two players. Null for levels, lessons,
/// trick shots and team-up matches, which set their own rules.
std::unique_ptr<MatchRules> createMatchRules(ScoreManager& scores) {
    auto& chosen = chosenMatch();
    if (!chosen.IsOnlineMode() && !chosen.IsComputerType() && !chosen.IsLocalType()) return {};
    MatchState match{.GameMode = chosen.GameMode,
                     .GameType = chosen.GameType,
                     .fourSeats = chosen.HasFourSeats(),
                     .IsOnlineMode = chosen.IsOnlineMode(),
                     .localSeat = localStorage().online_me_playerIndex};
    return std::make_unique<MatchRules>(match, scores);
}

/// Placeholder until a level, a lesson or another kind of match sets its own rules. No seat has the turn.
struct PlaceholderRules : Rules {
    Decisions tokenPocketed(int, int) override { return {}; }
    void strikerPocketed() override {}
    Decisions shotOver() override { return {}; }
    int shooter() const override { return -1; }
};

} // namespace

GameManager::GameManager(Board& board)
    : board(board), scores(app().preferences(), chosenMatch().GameMode), rules(createMatchRules(scores)) {
    // Other kinds of matches replace the placeholder with rules of their own.
    if (!rules) ownedRules = std::make_unique<PlaceholderRules>();
    useRules(rules ? *rules : *ownedRules);
    board.onPocketed.connect(this, [this](auto& coin, auto& pocket) { tokenPocketed(coin, pocket); });
    timer.onTimeUp = [this] { handleTimeUp(); };
    onNextShooter = [this](int seat) { startTurn(seat); };
    // This timer has no action of its own. While it is pending, `isShowingEnd` returns true.
    onGameOver = [this] { later("Celebration", CelebrationSeconds, [] {}); };
}

StrikerDragger* GameManager::dragger(int seat) const {
    for (auto* dragger : draggers)
        if (dragger && dragger->playerIndex == seat) return dragger;
    return nullptr;
}

bool GameManager::isLocalPlayer(int seat) const {
    if (chosenMatch().IsOnlineMode()) return seat == localStorage().online_me_playerIndex;
    auto* player = dragger(seat);
    return player && !player->isCpu;
}

/// Despite its name, prepares the board, the slider and the striker for the player at this device.
void GameManager::showProfile() {
    int seat = localStorage().online_me_playerIndex;
    rules->match.localSeat = seat;
    if (seat < 0) return; // the server hasn't assigned a seat yet
    // Turn the board, so that the player at this device sits at the bottom of the screen.
    board.turn = std::remainder(BoardSheet::seatYaw(seat), 360.f);
    for (int index = 0; index < board.strikerCount(); ++index)
        board.sliders[index]->show(board.seatOf(index) == seat);
    auto* ownDragger = dragger(seat);
    if (auto chosen = Get_Striker_ById(localStorage().get_Me_StrikerID()); chosen && ownDragger)
        Set_PlayerStriker(*ownDragger, *chosen);
}

void GameManager::on_node_U_response(const Users_Node& users) {
    if (users.total_token > 0) rules->match.totalTokenForAPlayerInMultiplayer = users.total_token;
    Set_Striker_Attributes(*this, users);
}

// --- A shot

void GameManager::shotFired() {
    timer.pauseTimer();
    board.tokenController.Stop_Token_Shine();
    onShot();
}

void GameManager::tokenPocketed(CoinController& coin, PocketCoinAnimator& pocket) {
    board.callouts.pocketName = pocket.index;
    carryOut(activeRules->tokenPocketed(coin.coinIndex, pocket.index));
}

void GameManager::strikerPotted(int pocket) {
    board.callouts.pocketName = pocket;
    activeRules->strikerPocketed();
}

void GameManager::cancelShot() {
    for (auto* dragger : draggers)
        if (dragger) dragger->cancelShot();
    rules->cancelShot();
}

// --- Turns

void GameManager::changePlayerTurn() {
    if (isGameOver) return;
    cancel("changePlayerTurn");
    timer.pauseTimer();
    carryOut(activeRules->shotOver());
}

void GameManager::startTurn(int seat) {
    activeRules->setShooter(seat);
    isTurnSkipped = false;
    for (auto* dragger : draggers)
        if (dragger && dragger->playerIndex != seat) {
            dragger->Hide_Striker_Anim();
            dragger->strikerBaseMover.hideSliderBaseMover();
        }
    auto* shooter = dragger(seat);
    if (shooter)
        shooter->Show_LiveStriker_Anim(/*delay=*/0, [shooter, isLocal = isLocalPlayer(seat)] {
            if (isLocal) shooter->strikerBaseMover.showSliderBaseMover(); // unlocks the slider
        });
    if (hasTimeLimit()) timer.resetTimer(seat, shooter ? shooter->turnTime : Rules::TURN_TIME);

    // Highlight the tokens that the shooter may pocket, and the queen if she must be next.
    bool hintsAtQueen = isLocalPlayer(seat) || chosenMatch().IsTeamUpMode();
    board.tokenController.Start_Token_Shine(colourToPlay(seat), hintsAtQueen);
    // If the queen is highlighted, a message asks the player to pocket her first.
    if (isLocalPlayer(seat)) board.tokenController.CalloutForQueen();
    if (auto* hud = find<MatchHud>()) hud->bounceProfile(seat); // marks the shooter's panel
    if (auto* sounds = find<GameAudioHolder>(); sounds && chosenMatch().IsOnlineMode() && isLocalPlayer(seat))
        sounds->playerTurnChangeSound();
    onTurnStart(seat);
}

/// Trick shots have no time limit.
bool GameManager::hasTimeLimit() const {
    return activeRules->hasTimeLimit() && !chosenMatch().IsSuperShotMode();
}

/// Ends a turn without a shot, because its time is up.
void GameManager::handleTimeUp() {
    isTurnSkipped = true;
    if (auto* shooter = dragger(currentPlayerTurn())) shooter->OnSkipTurn(); // cancels the aim
    ResetStrikerAttributes(); // despite its name, removes the strikers from the board
    if (auto* hud = find<MatchHud>()) hud->Set_BoltGray(); // shows that the time is up
    if (auto* sounds = find<GameAudioHolder>(); sounds && isLocalPlayer(currentPlayerTurn()))
        sounds->PlayTimer_complete_sfx();
    // Online, the rules only end the player's streak. The turn changes with the server's next board record.
    if (chosenMatch().IsOnlineMode()) return rules->handleTimeUp();
    double delaySeconds = chosenMatch().IsTeamUpMode() ? 0 : 1;
    later("changePlayerTurn", delaySeconds, [this] { changePlayerTurn(); });
}

void GameManager::ResetStrikerAttributes() {
    for (auto* dragger : draggers)
        if (dragger) {
            dragger->strikerBaseMover.hideSliderBaseMover();
            dragger->Hide_Striker_Anim();
        }
}

void GameManager::resetGame() {
    rules->resetGame();
    if (hasTimeLimit()) timer.resetTimer(currentPlayerTurn());
}

// --- Levels and the tutorial

void GameManager::startGameWithLevel(const LevelObjectClass& chosen) {
    board.setLevelCoinsFor(chosen);
    auto newRules = std::make_unique<LevelRules>(board.tokensInPlay(), chosen.numberOfShots);
    levelRules = newRules.get();
    useRules(*newRules);
    ownedRules = std::move(newRules);
    changePlayerTurn(); // begins the first turn
}

void GameManager::continueLevel(int shots) {
    isGameOver = levelRules->isGameOver = false;
    cancel("Celebration"); // `isShowingEnd` then returns false, because the level isn't over any more
    levelRules->total_Shots_left = shots;
    carryOut({Decide::ShowLevelCounts{.isDelayed = false}, Decide::UpdateBoosters{},
              Decide::SameShooter{.seat = 0}});
}

void GameManager::startTutorial(Vec2 position) {
    ownedRules = std::make_unique<TutorialRules>();
    useRules(*ownedRules);
    for (auto& coin : board.coins) coin.disappearCoin();
    auto& token = board.coins[TutorialRules::Token];
    token.coinPos = position;
    token.resetCoinToPos();
    // Show the striker without moving it, because the player may already have slid it.
    dragger(0)->striker.show();
}

void GameManager::endLevel(bool won) {
    isGameOver = true;
    ResetStrikerAttributes(); // despite its name, removes the striker from the board
    if (auto* hud = find<MatchHud>()) hud->hideExit();
    onGameOver();
    auto showResult = [won] {
        if (auto* hud = find<LevelHud>()) hud->gameOverChallenges(won);
    };
    // Before the result of a lost level, the player sees the board for a moment. After a win, only a visible
    // banner delays the result.
    bool isBannerVisible = board.callouts.alreadyAToast();
    if (won && !isBannerVisible) return showResult();
    later(won ? "DelayInGameOverLevelWhenCalloutActive" : "DelayToGameOverWhenYouLoose", 1.5, showResult);
}

// --- The end

void GameManager::endMatch() {
    if (isGameOver) return;
    isGameOver = true;
    cancel("changePlayerTurn");
    for (auto* dragger : draggers)
        if (dragger) dragger->cancelShot();
    timer.pauseTimer();
    ResetStrikerAttributes(); // despite its name, removes the strikers from the board
    board.tokenController.Stop_Token_Shine();
    board.tokenColorToast.HideToast_OnTurn();
    auto* hud = find<MatchHud>();
    if (hud) hud->hideExit();
    if (!chosenMatch().IsOnlineMode()) {
        reports.reportEnd(outcome().winner);
        // Delay the result, so that the player first sees how the panel counts the last token.
        later("gameOverLocal", chosenMatch().IsTeamUpMode() ? 0 : 1.5, [] {
            if (auto* hud = find<MatchHud>()) hud->gameOver();
        });
    }
    onGameOver();
}

void GameManager::showYouWinPanel() {
    auto& match = rules->match;
    int ownSeat = match.IsOnlineMode ? match.localSeat : 0;
    bool isPerfect = !match.hasLostTurn[size_t(ownSeat)];
    showYouWinPanel(isPerfect, outcome().sideOf(match.opponentOf(ownSeat)).decidingScore());
}

void GameManager::showYouWinPanel(bool isPerfect, int opponentPotted) {
    if (isPerfect) return showYouWinPanel(Callout::PerfectWin);
    showYouWinPanel(opponentPotted < 1 ? Callout::OpponentSlayer : Callout::YouWin);
}

void GameManager::showYouWinPanel(Callout callout) {
    board.callouts.show(callout, 0);
    if (auto* hud = find<MatchHud>()) hud->handleEndBanner();
}

void GameManager::showYouLosePanel() {
    board.callouts.show(Callout::YouLose, 0);
    if (auto* hud = find<MatchHud>()) hud->handleEndBanner();
}
