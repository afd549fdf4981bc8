#include "match/teamup/TeamUpHandler.h"

#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"
#include "shared/services/Ads.h"
#include "shared/session/ChosenMatch.h"

namespace {
// The pause lets players see the result of the shot before the board turns.
constexpr double PauseSeconds = 1, TurnSeconds = 1;
} // namespace

TeamUpHandler::TeamUpHandler(GameManager& match)
    : match(match), rules(chosenMatch().TeamUpType, chosenMatch().GameMode),
      noRotation(::noRotation(chosenMatch().TeamUpType)) {
    match.useRules(rules);
    match.onNextShooter = [this](int seat) { nextTurn(seat); };
    match.onGameOver.connect(this, [this] {
        UIUpdate(); // updates the numbers on the teams' panels
        // Makes all remaining tokens shine. Now that the match is over, this is only a decoration.
        this->match.board.tokenController.Start_Token_Shine(CoinController::COIN_ALL, /*hintsAtQueen=*/false);
    });
    match.colourHintDelay = noRotation ? 0 : PauseSeconds + TurnSeconds; // once the board has turned
}

void TeamUpHandler::started() {
    if (auto* ads = find<Ads>()) ads->request(noRotation ? InterstitialAd::Computer : InterstitialAd::Local);
    match.changePlayerTurn();
}

void TeamUpHandler::UIUpdate() {
    constexpr double DelaySeconds = 0.5; // the pocketed tokens are then halfway to the panels
    later("UIUpdate", DelaySeconds, [this] { onScored(); });
}

void TeamUpHandler::nextTurn(int seat) {
    UIUpdate(); // updates the numbers on the teams' panels
    // The striker lies where it came to rest until `UpdateParams` moves it to the next seat. Until then, it
    // must not be shot.
    match.draggers[0]->isInteractable = false;
    if (noRotation) { // the board doesn't turn to the next player
        UpdateParams(seat);
        match.startTurn(seat);
    } else {
        run("turnBoard", turnBoard(seat));
    }
}

/// Turns the board to the next player, and then starts their turn. When the board has turned halfway, the
/// striker moves to the new seat.
Routine TeamUpHandler::turnBoard(int seat) {
    co_await seconds(PauseSeconds);

    double from = match.board.turn, to = BoardSheet::seatYaw(seat),
           turnAngle = std::remainder(to - from, 360);
    bool isStrikerMoved = false;
    for (double t = 0; t < 1;) {
        co_await nextFrame();
        t = std::min(t + app().frameTime() / TurnSeconds, 1.0);
        match.board.turn = from + turnAngle * t * t * (3 - 2 * t); // begins and ends slowly
        bool isHalfDone = t > 0.5;
        if (isHalfDone && !isStrikerMoved) {
            isStrikerMoved = true;
            UpdateParams(seat);
        }
    }
    match.board.turn = to;
    match.startTurn(seat);
}

void TeamUpHandler::UpdateParams(int seat) {
    auto& striker = *match.draggers[0]; // all seats share it
    striker.UpdateParams(seat, rules.players[size_t(seat)].isAI);
    striker.strikerBaseMover.baseMoverSlider.show(!striker.isCpu);
}
