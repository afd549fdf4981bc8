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
    match.provide(match); // other features get it with `find<GameManager>()`
    // In a team-up match, all seats share the first striker.
    int strikerCount = chosenMatch().IsTeamUpMode() ? 1 : board.strikerCount();
    for (int index = 0; index < strikerCount; ++index) match.make<StrikerDragger>(match, index);
    if (Prefs::IsSfxOn) provide(make<GameAudioHolder>());
    if (chosenMatch().IsTeamUpMode()) match.provide(match.make<TeamUpHandler>(match));
    match.provide(match.make<ComputerPlayer>(match));
}

void MatchScene::started() {
    auto& chosen = chosenMatch();
    for (auto& striker : board.strikers) striker->hide();
    for (auto& slider : board.sliders) {
        slider->interactable = false; // until the first turn begins
        // A second slider is only needed if two people play at this device.
        slider->show(slider == board.sliders[0] || chosen.IsLocalType());
    }
    bool isSinglePlayer = chosen.GameType == GameTypeEnum::CHALLENGE ||
                          chosen.GameType == GameTypeEnum::TUTORIAL || chosen.IsSuperShotMode();
    board.numbered = chosen.IsFreeStyle() && !isSinglePlayer; // each token shows its value in points
    if (chosen.IsOnlineMode()) {
        board.city = BetRooms::cityOf(chosen.Selected_BetID);
        board.boardWaterMark = chosen.GameType == GameTypeEnum::MULTIPLAYER; // the city's emblem
        keepOwnStrikerColour();
        if (auto* cosmetics = find<Cosmetics>())
            cosmetics->onChanged.connect(this, [this] { applyCosmetics(); });
        applyCosmetics();
    }
    later("AnimateBoard", 0.1, [this] { AnimateBoard(); });
    prepareTokens();
    match.scores.clearCurrentScore();
    match.reports.reportStart();
    // Despite its name, `showProfile` turns the board to the local player. The server starts the first turn.
    if (chosen.IsOnlineMode()) return match.showProfile();

    constexpr int OpponentSeat = 2;
    if (chosen.IsComputerType()) match.dragger(OpponentSeat)->isCpu = true;
    match.players = seatOfflinePlayers();
    if (auto* hud = find<MatchHud>()) hud->setProfile(); // shows their names and portraits
    // The classes for levels, lessons and team-up matches start the first turn themselves.
    if (!chosen.IsComputerType() && !chosen.IsLocalType() && !chosen.IsSuperShotMode()) return;
    match.changePlayerTurn();
    // The turn's timer waits until the board is visible.
    match.timer.pauseTimer();
}

/// Swaps the strikers' default colours, so that the player's own striker has the same colour in every match.
void MatchScene::keepOwnStrikerColour() {
    auto& firstStriker = *board.strikers[0];
    for (auto& striker : board.strikers) {
        if (board.seatOf(striker->index) != localStorage().online_me_playerIndex) continue;
        auto look = striker->look.get();
        striker->look = firstStriker.look.get();
        firstStriker.look = look;
    }
}

/// Applies the looks that the players of an online match have chosen for the board, tokens and strikers.
void MatchScene::applyCosmetics() {
    auto* cosmetics = find<Cosmetics>();
    if (!cosmetics) return;
    board.setTokenLook(CoinController::COIN_BLACK, cosmetics->blackToken());
    board.setTokenLook(CoinController::COIN_WHITE, cosmetics->whiteToken());
    board.setTokenLook(CoinController::COIN_QUEEN, cosmetics->queenToken());
    board.setLook(cosmetics->board());
    for (auto& striker : board.strikers)
        if (auto look = cosmetics->striker(board.seatOf(striker->index)); !look.empty()) striker->look = look;
}

void MatchScene::prepareTokens() {
    auto& chosen = chosenMatch();
    if (chosen.IsComputerType() || chosen.IsLocalType() || chosen.IsTeamUpMode()) {
        board.tokenController.loadRotateToken(); // places the tokens in a random start pattern
        useOfflineAssets(board); // applies the looks that the player has chosen for this match
    }
    // This variant is played without the queen.
    if (chosen.IsDiscPool() && !chosen.IsOnlineMode()) board.coins[Tokens::Queen].disappearCoin();
}

void MatchScene::AnimateBoard() {
    board.revealed = true;
    // Only in these matches, the first turn's timer waits for the board.
    if (!chosenMatch().IsComputerType() && !chosenMatch().IsLocalType()) return;
    match.timer.unpauseTimer();
    board.tokenColorToast.ShowToast(match.currentPlayerTurn());
}
