#include "online/turns/OnlineTurns.h"

#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"
#include "rules/Seats.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"

/// Carries out each `TurnAction` on the board.
struct OnlineTurns::Doing {
    OnlineTurns& turns;
    GameManager& match = turns.match;

    void operator()(const TurnAction::Lay& it) const {
        if (it.skips) match.callOffShot();
        if (turns.layOut(it.record)) turns.giveTurn(it.record);
    }
    void operator()(const TurnAction::LayLast& it) const {
        turns.layOut(it.record);
        localStorage().tokensFinalPosition.reset();
        match.endMatch();
    }
    void operator()(const TurnAction::ShowAim& it) const { turns.follower.aimCame(it.aim); }
    void operator()(const TurnAction::Replay& it) const {
        // A shot that was released in the last moment can arrive after the turn has timed out here. The
        // striker has left the board by then, and must come back.
        if (std::exchange(match.isTurnSkipped, false))
            match.dragger(match.currentPlayerTurn())->Show_LiveStriker_Anim(0);
        turns.follower.shotCame(it.shot);
    }
    void operator()(const TurnAction::RunClock&) const { turns.runClock(); }
    void operator()(const TurnAction::StopClock&) const { turns.stopClock(); }
    void operator()(const TurnAction::AwaitBoard& it) const {
        turns.cancel("boardIsOverdue");
        if (it.seconds > 0)
            turns.later("boardIsOverdue", it.seconds,
                        [&turns = turns] { turns.act(turns.handover.boardIsOverdue()); });
    }
    void operator()(const TurnAction::SendBoard& it) const {
        // If this device only replayed the shot, the rules haven't been applied to the shot yet.
        if (it.standsIn) match.changePlayerTurn();
        turns.post.post(it, turns.boardNow(), match.rules->match.isGameOver ? -1 : match.currentPlayerTurn());
    }
    template <class Sent> void operator()(const Sent& it) const { turns.post.post(it); }
};

OnlineTurns::OnlineTurns(Object& link, GameManager& match, TurnPost& post)
    : Object(link), match(match), post(post),
      handover(
          Seats::getPlayerId_ToString(localStorage().online_me_playerIndex, chosenMatch().IsGame2VS2())) {
    match.onShot.connect(this, [this] { stopClock(); });
}

void OnlineTurns::act(const TurnActions& actions) {
    for (auto& action : actions) std::visit(Doing{*this}, action);
}

// --- The board

bool OnlineTurns::layOut(const TokensFinalPosition& record) {
    auto turn = TurnRecord::read(record, chosenMatch().IsGame2VS2());
    if (!turn) {
        logLine("a board record can't be read");
        return false;
    }
    if (turn->hasTokens) {
        int inMatch = 0;
        for (auto& coin : match.board.coins) {
            auto token = size_t(coin.coinIndex);
            auto& place = turn->tokens[token];
            if (!place) continue;
            away.set(token, place->kind == TokenPlace::Away);
            inMatch += place->kind != TokenPlace::Away && token != Tokens::Queen;
            if (place->kind != TokenPlace::OnBoard) {
                coin.disappearCoin();
                continue;
            }
            coin.body().stop();
            if (coin.isCoinActive())
                coin.glideTo(place->spot);
            else
                coin.place(place->spot);
            coin.show();
        }
        match.board.tokenColorToast.FreestyleWinScore = freeStyleTarget(inMatch);
    }
    turn->applyTo(match.rules->match, match.scores);
    if (auto* hud = find<MatchHud>()) hud->updateScores();
    return true;
}

void OnlineTurns::giveTurn(const TokensFinalPosition& record) {
    auto& online = localStorage();
    int seat = Seats::getPlayerId(record.u, chosenMatch().IsGame2VS2()), own = online.online_me_playerIndex;
    if (!match.dragger(seat)) return logLine("there is no striker for the seat \"" + record.u + "\"");
    online.tokensFinalPosition = record;
    online.online_current_playerIndex = seat;
    online.set_C_from_NODE_T(record.c);
    online.set_C_from_NODE_M(record.c);
    cancel("shotIsOver");

    auto& note = match.board.tokenColorToast;
    if (!match.rules->match.isQueenHolding) note.HideToast_OnTurn();
    match.startTurn(seat);
    if (record.c == 0) match.reports.begunOnline();
    follower.follow(match.dragger(seat));
    if (seat != own) return;
    // The player's token colour is shown only once in a match, at their first turn.
    if (Prefs::IsTokenToastShow) return;
    Prefs::IsTokenToastShow = true;
    note.ShowToast(own, match.rules->match.isQueenHolding);
}

TokensFinalPosition OnlineTurns::boardNow() const {
    std::array<TokenPlace, Tokens::Count> places;
    for (auto& coin : match.board.coins) {
        auto token = size_t(coin.coinIndex);
        if (coin.isCoinActive())
            places[token] = {TokenPlace::OnBoard, coin.position()};
        else if (!away.test(token))
            places[token] = {TokenPlace::Pocketed};
    }
    return TurnRecord::of(match.rules->match, match.scores, places);
}

bool OnlineTurns::isResting() const {
    auto* shooter = match.dragger(match.currentPlayerTurn());
    return match.board.isAtRest() && !follower.isShooting() && (!shooter || shooter->isStrikerRested());
}

// --- The time limit of a turn

void OnlineTurns::runClock() {
    auto* shooter = match.dragger(match.currentPlayerTurn());
    if (!shooter || match.isGameOver) return;
    match.timer.resetTimer(match.currentPlayerTurn(), shooter->turnTime);
    // Right after a pause, this device's clock may be wrong, and may have ended the turn too early. If time
    // is left, restart the turn.
    if (match.isTurnSkipped && match.timer.timeLeftToPlay > 0) match.startTurn(match.currentPlayerTurn());
    cancel("turnRanOut");
    later("turnRanOut", std::max(0.0, match.timer.timeLeftToSkip), [this] { act(handover.turnRanOut()); });
}

void OnlineTurns::stopClock() {
    cancel("turnRanOut");
    match.timer.pauseTimer();
}

void OnlineTurns::paused(bool on) {
    // If the server runs inside the app (`ServerInGame`), it was paused, too. Wait until it has corrected the
    // start of the turn.
    constexpr double Settles = 0.5;
    if (!on) later("comesBack", Settles, [this] { act(handover.comesBack()); });
}

// --- Each frame

void OnlineTurns::frame() {
    if (handover.awaitsRest() && isResting()) act(handover.boardRests());
    if (auto* shooter = match.dragger(match.currentPlayerTurn());
        shooter && handover.turn() && !shooter->strikerAnim_running())
        act(handover.strikerIsReady());
    act(handover.timePasses(app().time(), Prefs::TimeBetweenStrikerUpdates));
}

// --- The local player

/// Returns the local player's aim. Its position is where the striker is now, even if the striker is still
/// sliding.
MoveResponse OnlineTurns::ownAim(double powerScale, double thrust, double yaw) const {
    auto* own = match.dragger(localStorage().online_me_playerIndex);
    return {.p = own ? own->strikerBaseMover.valueAt(own->striker.position()) : 0,
            .r = float(yaw),
            .t = float(thrust),
            .s = float(powerScale)};
}

void OnlineTurns::aims(double powerScale, double thrust, double yaw) {
    act(handover.aims(ownAim(powerScale, thrust, yaw), app().time(), Prefs::TimeBetweenStrikerUpdates));
}

void OnlineTurns::shoots(double powerScale, double thrust, double yaw) {
    act(handover.shoots(ownAim(powerScale, thrust, yaw)));
}

void OnlineTurns::shotSettled() {
    constexpr double Pause = 0.5; // seconds to see the result of the shot
    if (!handover.isFiredHere()) return;
    later("shotIsOver", Pause, [this] {
        match.changePlayerTurn();
        act(handover.shotIsOver());
    });
}
