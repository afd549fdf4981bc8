#include "progression/hotwheel/HotWheelCycle.h"

void HotWheelCycle::begin() {
    if (now == Phase::Coins) before = current;
    now = Phase::Wait;
    current.clear();
    own.reset();
    ends = 0;
}

// --- Received data

void HotWheelCycle::lobby(const std::string& id, const std::optional<HotWheelBid>& record, int64_t time) {
    if (id == before && record && now == Phase::Wait) ends = record->NextStart;
    if (id == before || (id != current && !takesNext())) return;
    if (!record) {
        // The server has deleted this lobby. Its result can still be shown if the winning colour is known.
        if (id != current || now == Phase::Wait || colour != ColorCodeEnum::NONE) return;
        begin();
        return;
    }
    if (id != current) {
        begin();
        current = id;
        colour = ColorCodeEnum::NONE;
        if (newest && newest->LobbyId == id) own = newest;
    }
    nextStart = record->NextStart;
    if (record->BidStatus == BidStatus::BiddingOver) return decide(record->WinnerColorCode, time);
    if (colour != ColorCodeEnum::NONE || record->BidStatus == BidStatus::None) return;
    bool isOpen = record->BidStatus == BidStatus::BiddingAllow;
    now = isOpen ? Phase::Bets : Phase::Draw;
    ends = isOpen ? record->timestamp : record->end();
}

void HotWheelCycle::bid(const std::optional<HotWheelBid>& record, int64_t time) {
    newest = record;
    if (record && record->LobbyId == current) {
        own = record;
        if (record->BidStatus == BidStatus::BiddingOver) decide(record->WinnerColorCode, time);
    } else if (own && (takesNext() || own->BidStatus != BidStatus::BiddingOver)) {
        // Forget the bet, because this screen won't show its result any more. The player has seen the result
        // on another device, or has bet in another lobby.
        own.reset();
    }
    callOut();
}

/// Stores the winning colour. The lobby's record and the player's bet both contain it, and either can arrive
/// first.
void HotWheelCycle::decide(ColorCodeEnum winner, int64_t time) {
    if (colour != ColorCodeEnum::NONE) return;
    colour = winner;
    if (now == Phase::Draw) {
        now = Phase::Land;
        return;
    }
    // The draw ended before this screen could show it. So show a short draw, with these times in
    // milliseconds.
    constexpr int64_t Turn = 3000, Countdown = 10000;
    now = Phase::Draw;
    landAt = time + Turn;
    ends = time + Countdown;
}

void HotWheelCycle::pass(int64_t time) {
    if (now == Phase::Draw && colour != ColorCodeEnum::NONE && time >= landAt) now = Phase::Land;
}

// --- Reports from the screen

void HotWheelCycle::landed() {
    hasLanded = now == Phase::Land;
    callOut();
}

/// Shows the player's result when the wheel has stopped and the server has reported the payment of the
/// player's bet.
void HotWheelCycle::callOut() {
    if (now != Phase::Land || !hasLanded || (own && own->BidStatus != BidStatus::BiddingOver)) return;
    hasLanded = false;
    now = Phase::Callout;
    if (!own) told();
}

void HotWheelCycle::told() {
    if (now != Phase::Callout) return;
    now = Phase::Coins;
    ends = nextStart;
}

void HotWheelCycle::finished() {
    if (now != Phase::Coins) return;
    begin();
    ends = nextStart;
}

// --- Values for the screen

const char* HotWheelCycle::label() const {
    return now == Phase::Bets                          ? "Bet_Time"
           : now == Phase::Coins || now == Phase::Wait ? "Next_Bet"
                                                       : "Draw_Time";
}

int HotWheelCycle::secondsLeft(int64_t time) const {
    if (!ends || (now == Phase::Wait && time >= ends)) return -1;
    return int(std::max<int64_t>(0, ends - time) / 1000 % 60);
}

const char* HotWheelCycle::refusal(ColorCodeEnum on, int64_t stake, int64_t owned, int64_t time) const {
    if (now != Phase::Bets || time >= ends) return "Wait_for_next";
    if (stake > owned) return "Insufficient_Coins";
    return own && own->ColorCode != on ? "you_can_select_only_one_color" : nullptr;
}

bool HotWheelCycle::tells(const std::string& lobby) const {
    return lobby == current && now != Phase::Wait && now != Phase::Coins;
}
