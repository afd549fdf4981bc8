#include "server/rewards/HotWheelLobbies.h"

#include "platform/Crypto.h"
#include "platform/Numbers.h"
#include "server/account/Accounts.h"
#include "server/numbers/HotWheelData.h"
#include "server/numbers/ServerData.h"
#include "time/Spans.h"

namespace {

const Path CurrentLobbyPath{"hotwheel", "CL"};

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

Lobby currentLobby(Change& change) {
    auto length = change.data.hotWheel->length();
    auto stored = change.read<CurrentLobby>(CurrentLobbyPath);
    auto id = numberOf<int64_t>(stored.LobbyId);
    int64_t pausedTime = id ? stored.Timestamp - *id * Span::Second : 0;
    int64_t start = (change.now - pausedTime) / length * length;
    return {start / Span::Second, start + pausedTime};
}

void revealColor(Change& change, HotWheelBid& lobby) {
    lobby.BidStatus = BidStatus::BiddingOver;
    lobby.WinnerColorCode = HotWheelLobbies::colorOf(change, numberOf<int64_t>(lobby.LobbyId).value_or(0));
}

/// Writes the winning colour of the hot wheel's previous turn again, in case the server was paused when that
/// turn ended.
void endLobby(Change& change, const std::string& id) {
    if (id.empty()) return;
    Path path{"hotwheel", "L", id, "W"};
    auto state = change.read<HotWheelBid>(path);
    if (state.LobbyId.empty()) return;
    revealColor(change, state);
    change.set(path, recordJson(state));
}

/// Returns the winning colours of the previous turns of the hot wheel, the oldest first.
std::string trendBefore(Change& change, int64_t lobby) {
    constexpr int TrendLength = 50;
    std::string trend;
    for (int turnsAgo = TrendLength; turnsAgo > 0; --turnsAgo)
        trend += std::to_string(int(HotWheelLobbies::colorOf(
                     change, lobby - turnsAgo * change.data.hotWheel->length() / Span::Second))) +
                 (turnsAgo > 1 ? "," : "");
    return trend;
}

Json answer(HotWheelResponseCode code, const std::string& lobby) {
    return {{"c", int(code)}, {"lobbyId", lobby}};
}

} // namespace

// --- The wheel

ColorCodeEnum HotWheelLobbies::colorOf(Change& change, int64_t lobby) {
    Path path{"system", "hotWheel", "secret"};
    if (change.get(path).is_null())
        change.set(path, std::to_string(change.random.next()) + std::to_string(change.random.next()));
    auto hash = keyedHash(change.read<std::string>(path), std::to_string(lobby));
    return HotWheelSegments::colors[std::stoull(hash.substr(0, 15), nullptr, 16) % HotWheelSegments::Count];
}

bool HotWheelLobbies::canRead(Change& change, const Caller&, const Path&) {
    if (change.get(CurrentLobbyPath).is_null()) updateWheel(change, CurrentLobbyPath);
    return true;
}

void HotWheelLobbies::updateWheel(Change& change, const Path&) {
    auto& data = *change.data.hotWheel;
    change.set({"hotwheel", "Config"}, recordJson(data.bets));
    auto lobby = currentLobby(change);
    if (auto id = change.read<CurrentLobby>(CurrentLobbyPath).LobbyId; id != std::to_string(lobby.id))
        endLobby(change, id);
    if (!isHotWheelOpen(data.hours, lobby.start)) {
        // The hot wheel opens at the start of a lobby, never in the middle.
        auto opensAt = isHotWheelOpen(data.hours, change.now) ? lobby.start + data.length()
                                                              : nextHotWheelSwitch(data.hours, change.now);
        change.set(CurrentLobbyPath, recordJson(CurrentLobby{.Timestamp = opensAt}));
        // This record is only in memory, and is evicted if it isn't used for a minute. Handling a deadline
        // uses the record, so it has one at least every 30 seconds.
        return change.setDue(CurrentLobbyPath, std::min(opensAt, change.now + 30 * Span::Second));
    }
    auto state = lobby.state(data);
    int64_t nextUpdate = state.timestamp;
    state.BidStatus = BidStatus::BiddingAllow;
    if (change.now >= state.timestamp) {
        state.BidStatus = BidStatus::BiddingNoAllow;
        nextUpdate = state.end();
    }
    if (change.now >= state.end()) {
        revealColor(change, state);
        nextUpdate = state.NextStart;
    }
    bool isOver = state.BidStatus == BidStatus::BiddingOver;
    change.set({"hotwheel", "R"}, trendBefore(change, lobby.id + isOver * data.length() / Span::Second));
    change.set({"hotwheel", "L", state.LobbyId, "W"}, recordJson(state));
    change.set(CurrentLobbyPath,
               recordJson(CurrentLobby{.LobbyId = state.LobbyId, .Timestamp = lobby.start}));
    change.setDue(CurrentLobbyPath, nextUpdate);
}

void HotWheelLobbies::shiftTimes(Change& change, const Path& record, int64_t pause) {
    if (record == CurrentLobbyPath && !change.read<CurrentLobby>(CurrentLobbyPath).LobbyId.empty()) {
        change.add(CurrentLobbyPath / "t", pause);
        updateWheel(change, CurrentLobbyPath);
    } else if (Tree::fits("event/E/*", record) && !change.get(record / "W").is_null()) {
        change.add(record / "W" / "t", pause);
    }
}

// --- Bets

void HotWheelLobbies::settleBet(Change& change, const Path& record) {
    auto bet = change.read<HotWheelBid>(record / "W");
    if (bet.BidStatus != BidStatus::BiddingAllow) return;
    revealColor(change, bet);
    if (bet.ColorCode == bet.WinnerColorCode)
        bet.Paid = bet.TotalBidAmount * change.data.hotWheel->bets.BettingCategory[size_t(bet.ColorCode) - 1];
    change.add(Accounts::statsOf({std::string(record[2])}) / "m" / Accounts::Coins, bet.Paid);
    change.set(record / "W", recordJson(bet));
    change.setDue(record, 0);
}

void HotWheelLobbies::dismissBet(const WriteRequest& request) {
    auto bet = request.change.read<HotWheelBid>(request.place);
    if (bet.BidStatus == BidStatus::BiddingAllow)
        throw Refusal("the bet can't be removed before its lobby is over");
    if (request.value == bet.LobbyId) request.change.set(request.place, nullptr);
}

/// Places a bet on the hot wheel. The client sends the id of the lobby that it shows, because a bet that
/// waited for a connection may arrive during the next lobby.
Json joinWheel(Change& change, const Caller& caller, const Json& arguments) {
    auto& data = *change.data.hotWheel;
    auto lobby = currentLobby(change);
    auto state = lobby.state(data);
    auto refuse = [&](HotWheelResponseCode why) { return answer(why, state.LobbyId); };

    auto card = numberOf<size_t>(readOrRefuse<std::string>(Tree::member(arguments, "betId")));
    auto color = readOrRefuse<int>(Tree::member(arguments, "cardId"));
    if (!card || *card >= data.bets.BetCards.size() || color < 1 || color > HotWheelSegments::Colors)
        return refuse(HotWheelResponseCode::UNKOWN_STATE);
    int64_t stake = data.bets.BetCards[*card];

    auto& shownLobby = Tree::member(arguments, "lobbyId");
    if (!isHotWheelOpen(data.hours, lobby.start) || change.now >= state.timestamp ||
        (!shownLobby.is_null() && shownLobby != state.LobbyId))
        return refuse(HotWheelResponseCode::BETS_CLOSED);

    auto path = betOf(caller);
    auto bet = change.read<HotWheelBid>(path);
    if (bet.LobbyId != state.LobbyId) {
        // The player must see the result of their last bet before they can place a new one. If the server was
        // down, the last bet may not be settled yet.
        if (bet.BidStatus == BidStatus::BiddingAllow) HotWheelLobbies::settleBet(change, path.first(3));
        if (bet.BidStatus != BidStatus::None) return refuse(HotWheelResponseCode::BETS_CLOSED);
        bet = state;
        bet.BidStatus = BidStatus::BiddingAllow;
        bet.ColorCode = ColorCodeEnum(color);
    }
    if (bet.ColorCode != ColorCodeEnum(color)) return refuse(HotWheelResponseCode::OTHER_COLOR);
    if (change.read<int64_t>(Accounts::statsOf(caller) / "m" / Accounts::Coins) < stake)
        return refuse(HotWheelResponseCode::IN_SUFFICIENT_AMOUNT);

    Accounts::pay(change, caller, Accounts::Coins, stake);
    bet.TotalBidAmount += stake;
    change.set(path, recordJson(bet));
    // Bets are settled while the wheel comes to rest. A random delay of up to this many milliseconds spreads
    // the work over several steps.
    constexpr int Spread = 1000;
    change.setDue(path, bet.end() + change.random.range(0, Spread));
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
