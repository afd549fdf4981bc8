#include "server/rewards/HotWheelLobbies.h"

#include "platform/Crypto.h"
#include "platform/Numbers.h"
#include "server/account/Accounts.h"
#include "server/numbers/HotWheelData.h"
#include "server/numbers/ServerData.h"
#include "time/Spans.h"

namespace {

const Path Present{"hotwheel", "CL"};

Path betOf(const Caller& caller) { return {"event", "E", caller.uid, "W"}; }

/// One round of the hot wheel: first the players bet, then the wheel turns.
struct Lobby {
    int64_t id = 0;    ///< start in seconds by the wheel's own clock, which stops while the server is paused
    int64_t start = 0; ///< start by the server's clock

    HotWheelBid state(const HotWheelData& data) const {
        return {.LobbyId = std::to_string(id),
                .timestamp = start + data.betSeconds * Span::Second,
                .RotationTime = float(data.turnSeconds),
                .NextStart = start + data.length()};
    }
};

Lobby presentLobby(Change& change) {
    auto length = change.data.hotWheel->length();
    auto known = change.read<CurrentLobby>(Present);
    auto id = numberOf<int64_t>(known.LobbyId);
    int64_t stoodStill = id ? known.Timestamp - *id * Span::Second : 0;
    int64_t start = (change.now - stoodStill) / length * length;
    return {start / Span::Second, start + stoodStill};
}

void tellColor(Change& change, HotWheelBid& lobby) {
    lobby.BidStatus = BidStatus::BiddingOver;
    lobby.WinnerColorCode = HotWheelLobbies::colorOf(change, numberOf<int64_t>(lobby.LobbyId).value_or(0));
}

/// Writes the winning colour of the hot wheel's previous turn again, in case the server was paused when that
/// turn ended.
void endLobby(Change& change, const std::string& id) {
    if (id.empty()) return;
    Path place{"hotwheel", "L", id, "W"};
    auto state = change.read<HotWheelBid>(place);
    if (state.LobbyId.empty()) return;
    tellColor(change, state);
    change.set(place, recordJson(state));
}

/// Returns the winning colours of the previous turns of the hot wheel, the oldest first.
std::string trendBefore(Change& change, int64_t lobby) {
    constexpr int Told = 50;
    std::string trend;
    for (int back = Told; back > 0; --back)
        trend += std::to_string(int(HotWheelLobbies::colorOf(
                     change, lobby - back * change.data.hotWheel->length() / Span::Second))) +
                 (back > 1 ? "," : "");
    return trend;
}

Json answer(HotWheelResponseCode code, const std::string& lobby) {
    return {{"c", int(code)}, {"lobbyId", lobby}};
}

} // namespace

// --- The wheel

ColorCodeEnum HotWheelLobbies::colorOf(Change& change, int64_t lobby) {
    Path place{"system", "hotWheel", "secret"};
    if (change.get(place).is_null())
        change.set(place, std::to_string(change.random.next()) + std::to_string(change.random.next()));
    auto hash = keyedHash(change.read<std::string>(place), std::to_string(lobby));
    return HotWheelSegments::colors[std::stoull(hash.substr(0, 15), nullptr, 16) % HotWheelSegments::Count];
}

bool HotWheelLobbies::look(Change& change, const Caller&, const Path&) {
    if (change.get(Present).is_null()) turn(change, Present);
    return true;
}

void HotWheelLobbies::turn(Change& change, const Path&) {
    auto& data = *change.data.hotWheel;
    change.set({"hotwheel", "Config"}, recordJson(data.bets));
    auto lobby = presentLobby(change);
    if (auto id = change.read<CurrentLobby>(Present).LobbyId; id != std::to_string(lobby.id))
        endLobby(change, id);
    if (!isHotWheelOpen(data.hours, lobby.start)) {
        // The hot wheel opens at the start of a lobby, never in the middle.
        auto opens = isHotWheelOpen(data.hours, change.now) ? lobby.start + data.length()
                                                            : nextHotWheelSwitch(data.hours, change.now);
        change.set(Present, recordJson(CurrentLobby{.Timestamp = opens}));
        // This record is only in memory, and is evicted if it isn't used for a minute. Handling a deadline
        // uses the record, so it has one at least every 30 seconds.
        return change.setDue(Present, std::min(opens, change.now + 30 * Span::Second));
    }
    auto state = lobby.state(data);
    int64_t next = state.timestamp;
    state.BidStatus = BidStatus::BiddingAllow;
    if (change.now >= state.timestamp) {
        state.BidStatus = BidStatus::BiddingNoAllow;
        next = state.end();
    }
    if (change.now >= state.end()) {
        tellColor(change, state);
        next = state.NextStart;
    }
    bool isOver = state.BidStatus == BidStatus::BiddingOver;
    change.set({"hotwheel", "R"}, trendBefore(change, lobby.id + isOver * data.length() / Span::Second));
    change.set({"hotwheel", "L", state.LobbyId, "W"}, recordJson(state));
    change.set(Present, recordJson(CurrentLobby{.LobbyId = state.LobbyId, .Timestamp = lobby.start}));
    change.setDue(Present, next);
}

void HotWheelLobbies::standStill(Change& change, const Path& record, int64_t pause) {
    if (record == Present && !change.read<CurrentLobby>(Present).LobbyId.empty()) {
        change.add(Present / "t", pause);
        turn(change, Present);
    } else if (Tree::fits("event/E/*", record) && !change.get(record / "W").is_null()) {
        change.add(record / "W" / "t", pause);
    }
}

// --- Bets

void HotWheelLobbies::settle(Change& change, const Path& record) {
    auto bet = change.read<HotWheelBid>(record / "W");
    if (bet.BidStatus != BidStatus::BiddingAllow) return;
    tellColor(change, bet);
    if (bet.ColorCode == bet.WinnerColorCode)
        bet.Paid = bet.TotalBidAmount * change.data.hotWheel->bets.BettingCategory[size_t(bet.ColorCode) - 1];
    change.add(Accounts::statsOf({std::string(record[2])}) / "m" / Accounts::Coins, bet.Paid);
    change.set(record / "W", recordJson(bet));
    change.setDue(record, 0);
}

void HotWheelLobbies::dismiss(const WriteRequest& request) {
    auto bet = request.change.read<HotWheelBid>(request.place);
    if (bet.BidStatus == BidStatus::BiddingAllow)
        throw Refusal("the bet can't be removed before its lobby is over");
    if (request.value == bet.LobbyId) request.change.set(request.place, nullptr);
}

/// Places a bet on the hot wheel. The client sends the id of the lobby that it shows, because a bet that
/// waited for a connection may arrive during the next lobby.
Json joinWheel(Change& change, const Caller& caller, const Json& arguments) {
    auto& data = *change.data.hotWheel;
    auto lobby = presentLobby(change);
    auto present = lobby.state(data);
    auto refuse = [&](HotWheelResponseCode why) { return answer(why, present.LobbyId); };

    auto card = numberOf<size_t>(readOrRefuse<std::string>(Tree::member(arguments, "betId")));
    auto color = readOrRefuse<int>(Tree::member(arguments, "cardId"));
    if (!card || *card >= data.bets.BetCards.size() || color < 1 || color > HotWheelSegments::Colors)
        return refuse(HotWheelResponseCode::UNKOWN_STATE);
    int64_t stake = data.bets.BetCards[*card];

    auto& meant = Tree::member(arguments, "lobbyId");
    if (!isHotWheelOpen(data.hours, lobby.start) || change.now >= present.timestamp ||
        (!meant.is_null() && meant != present.LobbyId))
        return refuse(HotWheelResponseCode::BETS_CLOSED);

    auto place = betOf(caller);
    auto bet = change.read<HotWheelBid>(place);
    if (bet.LobbyId != present.LobbyId) {
        // The player must see the result of their last bet before they can place a new one. If the server was
        // down, the last bet may not be settled yet.
        if (bet.BidStatus == BidStatus::BiddingAllow) HotWheelLobbies::settle(change, place.first(3));
        if (bet.BidStatus != BidStatus::None) return refuse(HotWheelResponseCode::BETS_CLOSED);
        bet = present;
        bet.BidStatus = BidStatus::BiddingAllow;
        bet.ColorCode = ColorCodeEnum(color);
    }
    if (bet.ColorCode != ColorCodeEnum(color)) return refuse(HotWheelResponseCode::OTHER_COLOR);
    if (change.read<int64_t>(Accounts::statsOf(caller) / "m" / Accounts::Coins) < stake)
        return refuse(HotWheelResponseCode::IN_SUFFICIENT_AMOUNT);

    Accounts::pay(change, caller, Accounts::Coins, stake);
    bet.TotalBidAmount += stake;
    change.set(place, recordJson(bet));
    // Bets are settled while the wheel comes to rest. A random delay of up to this many milliseconds spreads
    // the work over several steps.
    constexpr int Spread = 1000;
    change.setDue(place, bet.end() + change.random.range(0, Spread));
    return answer(HotWheelResponseCode::OK, bet.LobbyId);
}

Json isHotWheelActive(Change& change, const Caller&, const Json& arguments) {
    auto& data = *change.data.hotWheel;
    Json reply = {{"c", int(HotWheelResponseCode::OK)},
                  {"isMatchStarted", isHotWheelOpen(data.hours, change.now)},
                  {"timeTimeStampToStartOrEnd", nextHotWheelSwitch(data.hours, change.now) - change.now},
                  {"fv", data.hoursVersion}};
    if (readOrRefuse<int>(Tree::member(arguments, "fv")) < data.hoursVersion)
        reply["startConfigData"] = recordJson(data.hours);
    return reply;
}
