#include "online/turns/OnlineTurns.h"

#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"
#include "rules/Seats.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"
#include "shared/time/Countdown.h"

/// Carries out each `TurnAction` on the board.
struct OnlineTurns::ActionHandler {
    OnlineTurns& turns;
    GameManager& match = turns.match;

    void operator()(const TurnAction::StartTurn& it) const {
        if (it.cancelsShot) match.cancelShot();
        if (turns.applyBoard(it.record)) turns.startTurn(it.record);
    }
    void operator()(const TurnAction::ShowFinalBoard& it) const {
        turns.applyBoard(it.record);
        localStorage().tokensFinalPosition.reset();
        match.endMatch();
    }
    void operator()(const TurnAction::ShowAim& it) const { turns.aimFollower.receiveAim(it.aim); }
    void operator()(const TurnAction::ReplayShot& it) const {
        // A shot that was released in the last moment can arrive after the turn has timed out here. The
        // striker has left the board by then, and must come back.
        constexpr double NoDelay = 0;
        if (match.isTurnSkipped) {
            match.isTurnSkipped = false;
            match.dragger(match.currentPlayerTurn())->Show_LiveStriker_Anim(NoDelay);
        }
        turns.aimFollower.receiveShot(it.shot);
    }
    void operator()(const TurnAction::StartTimer&) const { turns.startTimer(); }
    void operator()(const TurnAction::StopTimer&) const { turns.stopTimer(); }
    void operator()(const TurnAction::SetBoardTimeout& it) const {
        turns.cancel("boardIsOverdue");
        if (it.seconds > 0)
            turns.later("boardIsOverdue", it.seconds,
                        [&turns = turns] { turns.execute(turns.handover.boardIsOverdue()); });
    }
    void operator()(const TurnAction::SendShot& it) const {
        auto onAnswer = [&turns = turns, turnNumber = it.shot.turnNumber](bool isAccepted) {
            if (!isAccepted) turns.execute(turns.handover.shotRejected(turnNumber));
        };
        turns.sender.post(it, {&turns, onAnswer});
    }
    void operator()(const TurnAction::SendBoard& it) const {
        // If this device only replayed the shot, the rules haven't been applied to the shot yet. This call
        // applies them.
        if (it.isFallback) match.changePlayerTurn();
        constexpr int NoSeat = -1;
        int nextSeat = match.rules->match.isGameOver ? NoSeat : match.currentPlayerTurn();
        turns.sender.post(it, turns.currentBoard(), nextSeat);
    }
    /// All other actions only send something to the server.
    template <class Sent> void operator()(const Sent& it) const { turns.sender.post(it); }
};

OnlineTurns::OnlineTurns(Object& link, GameManager& match, TurnSender& sender)
    : Object(link), match(match), sender(sender),
      handover(
          Seats::getPlayerId_ToString(localStorage().online_me_playerIndex, chosenMatch().IsGame2VS2())) {
    match.onShot.connect(this, [this] { stopTimer(); });
}

void OnlineTurns::execute(const TurnActions& actions) {
    for (auto& action : actions) std::visit(ActionHandler{*this}, action);
}

// --- The board

bool OnlineTurns::applyBoard(const TokensFinalPosition& record) {
    auto turn = TurnRecord::decode(record, chosenMatch().IsGame2VS2());
    if (!turn) {
        logLine("a board record can't be read");
        return false;
    }
    if (turn->hasTokens) {
        int tokensInMatch = 0;
        for (auto& coin : match.board.coins) {
            auto token = size_t(coin.coinIndex);
            auto& state = turn->tokens[token];
            if (!state) continue; // the record doesn't contain this token
            bool isUsed = state->kind != TokenState::Unused;
            unusedTokens.set(token, !isUsed);
            if (isUsed && token != Tokens::Queen) ++tokensInMatch;
            if (state->kind != TokenState::OnBoard) {
                coin.disappearCoin();
                continue;
            }
            coin.body().stop();
            // If a visible token lies slightly elsewhere on this device, it must not jump.
            if (coin.isCoinActive())
                coin.glideTo(state->position);
            else
                coin.place(state->position);
            coin.show();
        }
        // The points that win a freestyle match depend on the number of tokens.
        match.board.tokenColorToast.FreestyleWinScore = freeStyleTarget(tokensInMatch);
    }
    turn->applyTo(match.rules->match, match.scores);
    if (auto* hud = find<MatchHud>()) hud->updateScores();
    return true;
}

/// Starts the turn of the player whom the record names.
void OnlineTurns::startTurn(const TokensFinalPosition& record) {
    auto& storage = localStorage();
    int seat = Seats::getPlayerId(record.shooter, chosenMatch().IsGame2VS2());
    int ownSeat = storage.online_me_playerIndex;
    if (!match.dragger(seat)) return logLine("there is no striker for the seat \"" + record.shooter + "\"");
    storage.tokensFinalPosition = record;
    storage.online_current_playerIndex = seat;
    storage.set_C_from_NODE_T(record.turnNumber); // the turn counter, which is stored twice
    storage.set_C_from_NODE_M(record.turnNumber);
    cancel("shotIsOver"); // the next turn has already begun, so the last shot's board isn't needed

    auto& toast = match.board.tokenColorToast;
    // The message that the queen needs a cover stays visible.
    if (!match.rules->match.isQueenHolding) toast.HideToast_OnTurn();
    match.startTurn(seat);
    bool isFirstTurn = record.turnNumber == 0;
    if (isFirstTurn) match.reports.reportOnlineStart();
    aimFollower.follow(match.dragger(seat));
    if (seat != ownSeat) return;
    // The player's token colour is shown only once in a match, at their first turn. A new match resets this
    // preference.
    if (Prefs::IsTokenToastShow) return;
    Prefs::IsTokenToastShow = true;
    toast.ShowToast(ownSeat, match.rules->match.isQueenHolding);
}

/// Returns a record of the tokens and scores on this device.
TokensFinalPosition OnlineTurns::currentBoard() const {
    std::array<TokenState, Tokens::Count> tokens;
    for (auto& coin : match.board.coins) {
        auto token = size_t(coin.coinIndex);
        if (coin.isCoinActive())
            tokens[token] = {TokenState::OnBoard, coin.position()};
        else if (!unusedTokens.test(token))
            tokens[token] = {TokenState::Pocketed};
    }
    return TurnRecord::encode(match.rules->match, match.scores, tokens);
}

bool OnlineTurns::isResting() const {
    auto* shooter = match.dragger(match.currentPlayerTurn());
    return match.board.isAtRest() && !aimFollower.isShooting() && (!shooter || shooter->isStrikerRested());
}

// --- The time limit of a turn

/// Starts the countdown of the current turn, or sets it again.
void OnlineTurns::startTimer() {
    auto* shooter = match.dragger(match.currentPlayerTurn());
    if (!shooter || match.isGameOver) return;
    double secondsPerTurn = shooter->turnTime; // `resetTimer` subtracts the time since the turn's start
    match.timer.resetTimer(match.currentPlayerTurn(), secondsPerTurn);
    // Right after a pause, this device's clock may be wrong, and may have ended the turn too early. If time
    // is left, restart the turn.
    bool isSkippedTooEarly = match.isTurnSkipped && match.timer.timeLeftToPlay > 0;
    if (isSkippedTooEarly) match.startTurn(match.currentPlayerTurn());
    // If there is still no shot shortly after the end of the countdown, this device asks the server to skip
    // the turn.
    turnEndsAt = app().realTime() + match.timer.timeLeftToPlay;
    skipAt = app().realTime() + match.timer.timeLeftToSkip;
}

void OnlineTurns::stopTimer() {
    skipAt.reset();
    match.timer.pauseTimer();
}

void OnlineTurns::paused(bool on) {
    // If the server runs inside the app (`ServerInGame`), it was paused, too. The countdown stops until the
    // server has corrected the start of the turn.
    constexpr double SyncSeconds = 0.5;
    match.timer.isTimerPaused = true;
    skipAt.reset();
    if (!on) later("comesBack", SyncSeconds, [this] { execute(handover.appResumed()); });
}

// --- Each frame

void OnlineTurns::frame() {
    if (handover.canStartNextTurn(serverNow()) && isResting()) execute(handover.startNextTurn());
    double now = app().realTime(); // an advert stops `time`, but not the turn
    if (!match.timer.isTimerPaused) match.timer.timeLeftToPlay = turnEndsAt - now;
    if (skipAt && now >= *skipAt) {
        skipAt.reset();
        execute(handover.turnTimedOut()); // asks the server to skip the turn
    }
    auto* shooter = match.dragger(match.currentPlayerTurn());
    bool isStrikerReady = shooter && handover.turn() && !shooter->strikerAnim_running();
    if (isStrikerReady) execute(handover.strikerIsReady());
    execute(handover.sendPendingAim(app().time(), Prefs::TimeBetweenStrikerUpdates));
}

// --- The local player

/// Returns the local player's aim. Its position is where the striker is now, even if the striker is still
/// sliding.
MoveResponse OnlineTurns::ownAim(double powerScale, double thrust, double yaw) const {
    auto* own = match.dragger(localStorage().online_me_playerIndex);
    return {.slider = own ? own->strikerBaseMover.valueAt(own->striker.position()) : 0,
            .yaw = float(yaw),
            .thrust = float(thrust),
            .powerScale = float(powerScale)};
}

void OnlineTurns::updateAim(double powerScale, double thrust, double yaw) {
    execute(
        handover.updateAim(ownAim(powerScale, thrust, yaw), app().time(), Prefs::TimeBetweenStrikerUpdates));
}

void OnlineTurns::fireShot(double powerScale, double thrust, double yaw) {
    execute(handover.fireShot(ownAim(powerScale, thrust, yaw)));
}

void OnlineTurns::shotSettled() {
    constexpr double Pause = 0.5; // seconds to see the result of the shot
    if (!handover.isFiredHere()) return;
    later("shotIsOver", Pause, [this] {
        match.changePlayerTurn(); // applies the rules to the shot
        execute(handover.shotIsOver());
    });
}
