#include "match/MatchScene.h"

#include "match/GameAudioHolder.h"
#include "match/board/OfflineAssets.h"
#include "match/computer/ComputerPlayer.h"
#include "match/striker/StrikerDragger.h"
#include "match/teamup/TeamUpHandler.h"
#include "shared/BetRooms.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/services/Cosmetics.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"

MatchScene::MatchScene()
    : board(make<Board>(chosenMatch().HasFourSeats() ? 4 : 2)), match(make<GameManager>(board)) {
    match.provide(match);
    // In a team-up match, all seats share the first striker.
    int played = chosenMatch().IsTeamUpMode() ? 1 : board.sets();
    for (int set = 0; set < played; ++set) match.make<StrikerDragger>(match, set);
    if (Prefs::IsSfxOn) provide(make<GameAudioHolder>());
    if (chosenMatch().IsTeamUpMode()) match.provide(match.make<TeamUpHandler>(match));
    match.provide(match.make<ComputerPlayer>(match));
}

void MatchScene::started() {
    auto& chosen = chosenMatch();
    for (auto& striker : board.strikers) striker->hide();
    for (auto& slider : board.sliders) {
        slider->interactable = false;
        slider->show(slider == board.sliders[0] || chosen.IsLocalType());
    }
    bool isAlone = chosen.GameType == GameTypeEnum::CHALLENGE || chosen.GameType == GameTypeEnum::TUTORIAL ||
                   chosen.IsSuperShotMode();
    board.numbered = chosen.IsFreeStyle() && !isAlone;
    if (chosen.IsOnlineMode()) {
        board.city = BetRooms::cityOf(chosen.Selected_BetID);
        board.boardWaterMark = chosen.GameType == GameTypeEnum::MULTIPLAYER;
        showOwnStriker();
        if (auto* looks = find<Cosmetics>()) looks->onChanged.connect(this, [this] { dress(); });
        dress();
    }
    later("AnimateBoard", 0.1, [this] { AnimateBoard(); });
    layOut();
    match.scores.clearCurrentScore();
    match.reports.begin();
    if (chosen.IsOnlineMode()) return match.showProfile();

    if (chosen.IsComputerType()) match.dragger(2)->isCpu = true;
    match.players = seatOfflinePlayers();
    if (auto* hud = find<MatchHud>()) hud->setProfile();
    // The classes for levels, lessons and team-up matches start the first turn themselves.
    if (!chosen.IsComputerType() && !chosen.IsLocalType() && !chosen.IsSuperShotMode()) return;
    match.changePlayerTurn();
    // The turn's timer waits until the board is visible.
    match.timer.pauseTimer();
}

/// Swaps the strikers' default colours, so that the player's own striker has the same colour in every match.
void MatchScene::showOwnStriker() {
    auto& first = *board.strikers[0];
    for (auto& striker : board.strikers) {
        if (board.seatOf(striker->set) != localStorage().online_me_playerIndex) continue;
        auto look = striker->look.get();
        striker->look = first.look.get();
        first.look = look;
    }
}

/// Applies the looks that the players of an online match have chosen for the board, tokens and strikers.
void MatchScene::dress() {
    auto* looks = find<Cosmetics>();
    if (!looks) return;
    board.dressTokens(CoinController::COIN_BLACK, looks->blackToken());
    board.dressTokens(CoinController::COIN_WHITE, looks->whiteToken());
    board.dressTokens(CoinController::COIN_QUEEN, looks->queenToken());
    board.setLook(looks->board());
    for (auto& striker : board.strikers)
        if (auto look = looks->striker(board.seatOf(striker->set)); !look.empty()) striker->look = look;
}

void MatchScene::layOut() {
    auto& chosen = chosenMatch();
    if (chosen.IsComputerType() || chosen.IsLocalType() || chosen.IsTeamUpMode()) {
        board.tokens.loadRotateToken();
        useOfflineAssets(board);
    }
    if (chosen.IsDiscPool() && !chosen.IsOnlineMode()) board.coins[Tokens::Queen].disappearCoin();
}

void MatchScene::AnimateBoard() {
    board.revealed = true;
    if (!chosenMatch().IsComputerType() && !chosenMatch().IsLocalType()) return;
    match.timer.unpauseTimer();
    board.tokenColorToast.ShowToast(match.currentPlayerTurn());
}
