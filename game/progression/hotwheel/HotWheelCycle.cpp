#include "progression/hotwheel/HotWheelCycle.h"

void HotWheelCycle::reset() {
    if (currentPhase == Phase::Coins) lastLobby = currentLobby; // its result was shown, and isn't shown again
    currentPhase = Phase::Wait;
    currentLobby.clear();
    ownBet.reset();
    countdownEnd = 0;
    hasLanded = false;
}

// --- Received data

void HotWheelCycle::receiveLobby(const std::string& id, const std::optional<HotWheelBid>& record,
                                 int64_t time) {
    if (id == lastLobby) { // its result was shown, so only the start of the next lobby matters
        if (record && currentPhase == Phase::Wait) countdownEnd = record->NextStart;
        return;
    }
    bool isNewLobby = id != currentLobby;
    if (isNewLobby && !canSwitchLobby()) return;
    if (!record) {
        // The server has deleted this lobby. Its result can still be shown if the winning colour is known.
        bool isOnScreen = !isNewLobby && currentPhase != Phase::Wait;
        if (isOnScreen && winningColour == ColorCodeEnum::NONE) reset();
        return;
    }
    if (isNewLobby) {
        reset();
        currentLobby = id;
        winningColour = ColorCodeEnum::NONE;
        if (newestBet && newestBet->LobbyId == id) ownBet = newestBet;
    }
    nextStart = record->NextStart;
    if (record->BidStatus == BidStatus::BiddingOver) return setWinner(record->WinnerColorCode, time);
    // If the player's bet has already reported the winning colour, this record is outdated.
    bool isOutdated = winningColour != ColorCodeEnum::NONE;
    if (isOutdated || record->BidStatus == BidStatus::None) return;
    bool isOpen = record->BidStatus == BidStatus::BiddingAllow;
    currentPhase = isOpen ? Phase::Bets : Phase::Draw;
    countdownEnd = isOpen ? record->timestamp : record->end(); // end of the bets, or of the draw
}

void HotWheelCycle::receiveBet(const std::optional<HotWheelBid>& record, int64_t time) {
    newestBet = record;
    bool isForThisLobby = record && record->LobbyId == currentLobby;
    if (isForThisLobby) {
        ownBet = record;
        if (record->BidStatus == BidStatus::BiddingOver) setWinner(record->WinnerColorCode, time);
    } else if (ownBet) {
        // The player has seen the result on another device, or has bet in another lobby. So forget the bet,
        // unless this screen is already showing its result.
        bool isResultOnScreen = ownBet->BidStatus == BidStatus::BiddingOver && !canSwitchLobby();
        if (!isResultOnScreen) ownBet.reset();
    }
    // Shows the result if the wheel has already stopped.
    callOut();
}

/// Stores the winning colour. The lobby's record and the player's bet both contain it, and either can arrive
/// first.
void HotWheelCycle::setWinner(ColorCodeEnum winner, int64_t time) {
    if (winningColour != ColorCodeEnum::NONE) return;
    winningColour = winner;
    if (currentPhase == Phase::Draw) {
        currentPhase = Phase::Land;
        return;
    }
    // The draw ended before this screen could show it. So show a short draw, with these times in
    // milliseconds.
    constexpr int64_t TurnTime = 3000, Countdown = 10000;
    currentPhase = Phase::Draw;
    earliestLanding = time + TurnTime;
    countdownEnd = time + Countdown;
}

void HotWheelCycle::advanceTo(int64_t time) {
    bool isWinnerKnown = winningColour != ColorCodeEnum::NONE;
    if (currentPhase == Phase::Draw && isWinnerKnown && time >= earliestLanding) currentPhase = Phase::Land;
}

// --- Reports from the screen

void HotWheelCycle::wheelStopped() {
    hasLanded = currentPhase == Phase::Land;
    // Shows the result if the payment of the player's bet is already known.
    callOut();
}

/// Shows the player's result when the wheel has stopped and the server has reported the payment of the
/// player's bet.
void HotWheelCycle::callOut() {
    bool isPaymentKnown = !ownBet || ownBet->BidStatus == BidStatus::BiddingOver;
    if (currentPhase != Phase::Land || !hasLanded || !isPaymentKnown) return;
    hasLanded = false;
    currentPhase = Phase::Callout;
    if (!ownBet) resultShown(); // without a bet, the player has no result to see
}

void HotWheelCycle::resultShown() {
    if (currentPhase != Phase::Callout) return;
    currentPhase = Phase::Coins;
    countdownEnd = nextStart;
}

void HotWheelCycle::coinsMoved() {
    if (currentPhase != Phase::Coins) return;
    reset();
    countdownEnd = nextStart;
}

// --- Values for the screen

const char* HotWheelCycle::label() const {
    return currentPhase == Phase::Bets                                   ? "Bet_Time"
           : currentPhase == Phase::Coins || currentPhase == Phase::Wait ? "Next_Bet"
                                                                         : "Draw_Time";
}

int HotWheelCycle::secondsLeft(int64_t time) const {
    constexpr int Unknown = -1;
    bool isNextLobbyLate = currentPhase == Phase::Wait && time >= countdownEnd;
    if (!countdownEnd || isNextLobbyLate) return Unknown;
    return int(std::max<int64_t>(0, countdownEnd - time) / 1000 % 60);
}

const char* HotWheelCycle::refusalReason(ColorCodeEnum color, int64_t stake, int64_t coins,
                                         int64_t time) const {
    if (currentPhase != Phase::Bets || time >= countdownEnd) return "Wait_for_next";
    if (stake > coins) return "Insufficient_Coins";
    return ownBet && ownBet->ColorCode != color ? "you_can_select_only_one_color" : nullptr;
}

bool HotWheelCycle::showsResultOf(const std::string& lobby) const {
    return lobby == currentLobby && currentPhase != Phase::Wait && currentPhase != Phase::Coins;
}
