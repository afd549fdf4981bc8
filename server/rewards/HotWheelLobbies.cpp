#include "server/rewards/HotWheelLobbies.h"

#include "platform/Crypto.h"
#include "platform/Numbers.h"
#include "server/account/Accounts.h"
#include "server/numbers/HotWheelData.h"
#include "server/numbers/ServerData.h"
#include "server/rewards/Rewards.h"
#include "time/Spans.h"

namespace {

const Path CurrentLobbyPath{"hotwheel", "CL"};

/// Key of the player's bet in their record, a `HotWheelBid`.
constexpr const char* BetKey = "W";
/// Key of `CurrentLobby::Timestamp` and `HotWheelBid::timestamp`.
constexpr const char* TimeKey = "t";
Path betOf(const Caller& caller) { return {"event", "E", caller.uid, BetKey}; }

/// One round of the hot wheel: first the players bet, then the wheel turns.
struct Lobby {
    int64_t id = 0;    ///< start in seconds by the wheel's own clock, which stops while the server is paused
    int64_t start = 0; ///< start by the server's clock

    HotWheelBid state(const HotWheelData& data) const {
        return {.LobbyId = std::to_string(id),
                .timestamp = start + data.betSeconds * Span::Second, // end of the time for bets
                .RotationTime = float(data.turnSeconds),
                .NextStart = start + data.turnLength()};
    }
};

Lobby currentLobby(Change& change) {
    auto length = change.data.hotWheel->turnLength();
    auto stored = change.read<CurrentLobby>(CurrentLobbyPath);
    // A lobby's id is its start by the wheel's own clock, in seconds. This clock stops while the server is
    // paused, so it falls behind the server's clock by the paused time.
    int64_t pausedTime = 0;
    if (auto storedId = numberOf<int64_t>(stored.LobbyId)) {
        int64_t startOnWheel = *storedId * Span::Second;
        pausedTime = stored.Timestamp - startOnWheel;
    }
    int64_t wheelTime = change.now - pausedTime;
    int64_t start = wheelTime - wheelTime % length;
    return {start / Span::Second, start + pausedTime};
}

/// Returns the difference between the ids of two consecutive lobbies.
int64_t lobbyStep(const HotWheelData& data) { return data.turnLength() / Span::Second; }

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

/// Returns the winning colours of the lobbies before the lobby with the id `lobby`, the oldest first.
std::string trendBefore(Change& change, int64_t lobby) {
    constexpr int TrendLength = 50;
    std::string trend;
    for (int turnsAgo = TrendLength; turnsAgo > 0; --turnsAgo) {
        auto color = HotWheelLobbies::colorOf(change, lobby - turnsAgo * lobbyStep(*change.data.hotWheel));
        if (!trend.empty()) trend += ",";
        trend += std::to_string(int(color));
    }
    return trend;
}

Json answer(HotWheelResponseCode code, const std::string& lobby) {
    return {{"c", int(code)}, {"lobbyId", lobby}};
}

} // namespace

// --- The wheel

ColorCodeEnum HotWheelLobbies::colorOf(Change& change, int64_t lobby) {
    // Without this secret, players could calculate the colour before they bet.
    Path path{"system", "hotWheel", "secret"};
    if (change.get(path).is_null())
        change.set(path, std::to_string(change.random.next()) + std::to_string(change.random.next()));
    auto hash = keyedHash(change.read<std::string>(path), std::to_string(lobby));
    constexpr size_t DigitsUsed = 15; // hexadecimal digits that fit into a number
    auto number = std::stoull(hash.substr(0, DigitsUsed), nullptr, 16);
    return HotWheelSegments::colors[number % HotWheelSegments::Count];
}

bool HotWheelLobbies::canRead(Change& change, const Caller&, const Path&) {
    if (change.get(CurrentLobbyPath).is_null()) updateWheel(change, CurrentLobbyPath);
    return true;
}

void HotWheelLobbies::updateWheel(Change& change, const Path&) {
    auto& data = *change.data.hotWheel;
    change.set({"hotwheel", "Config"}, recordJson(data.bets));
    auto lobby = currentLobby(change);
    auto storedId = change.read<CurrentLobby>(CurrentLobbyPath).LobbyId;
    if (storedId != std::to_string(lobby.id)) endLobby(change, storedId);
    if (!isHotWheelOpen(data.hours, lobby.start)) {
        // The hot wheel opens at the start of a lobby, never in the middle.
        auto opensAt = isHotWheelOpen(data.hours, change.now) ? lobby.start + data.turnLength()
                                                              : nextHotWheelSwitch(data.hours, change.now);
        change.set(CurrentLobbyPath, recordJson(CurrentLobby{.Timestamp = opensAt}));
        // This record is only in memory, and is evicted if it isn't used for a minute. Handling a deadline
        // uses the record, so it has one at least every 30 seconds.
        return change.setDeadline(CurrentLobbyPath, std::min(opensAt, change.now + 30 * Span::Second));
    }
    // A lobby has three parts: players bet, the wheel turns, and the result is shown.
    auto state = lobby.state(data);
    int64_t nextUpdate = state.timestamp;
    state.BidStatus = BidStatus::BiddingAllow;
    if (change.now >= state.timestamp) {
        state.BidStatus = BidStatus::BiddingNoAllow;
        nextUpdate = state.end();
    }
    if (change.now >= state.end()) {
        revealColor(change, state); // also changes `BidStatus` to `BiddingOver`
        nextUpdate = state.NextStart;
    }
    // The list of previous colours includes this lobby as soon as its colour is shown.
    bool isOver = state.BidStatus == BidStatus::BiddingOver;
    int64_t nextWithoutColor = isOver ? lobby.id + lobbyStep(data) : lobby.id;
    change.set({"hotwheel", "R"}, trendBefore(change, nextWithoutColor));
    change.set({"hotwheel", "L", state.LobbyId, "W"}, recordJson(state));
    change.set(CurrentLobbyPath,
               recordJson(CurrentLobby{.LobbyId = state.LobbyId, .Timestamp = lobby.start}));
    change.setDeadline(CurrentLobbyPath, nextUpdate);
}

void HotWheelLobbies::shiftTimes(Change& change, const Path& record, int64_t pause) {
    if (record == CurrentLobbyPath && !change.read<CurrentLobby>(CurrentLobbyPath).LobbyId.empty()) {
        change.add(CurrentLobbyPath / TimeKey, pause);
        updateWheel(change, CurrentLobbyPath);
    } else if (Tree::matches("event/E/*", record) && !change.get(record / BetKey).is_null()) {
        change.add(record / BetKey / TimeKey, pause);
    }
}

// --- Bets

void HotWheelLobbies::settleBet(Change& change, const Path& record) {
    auto bet = change.read<HotWheelBid>(record / BetKey);
    if (bet.BidStatus != BidStatus::BiddingAllow) return; // already settled
    revealColor(change, bet); // also changes `BidStatus`, which marks the bet as settled
    if (bet.ColorCode == bet.WinnerColorCode) {
        auto& factors = change.data.hotWheel->bets.BettingCategory; // colours are numbered from 1
        bet.Paid = bet.TotalBidAmount * factors[size_t(bet.ColorCode) - 1];
    }
    std::string uid(record[2]);
    change.add(Rewards::balancesOf({uid}) / Accounts::Coins, bet.Paid);
    change.set(record / BetKey, recordJson(bet));
    change.setDeadline(record, 0);
}

void HotWheelLobbies::dismissBet(const WriteRequest& request) {
    auto bet = request.change.read<HotWheelBid>(request.path);
    if (bet.BidStatus == BidStatus::BiddingAllow)
        throw Refusal("the bet can't be removed before its lobby is over");
    if (request.value == bet.LobbyId) request.change.set(request.path, nullptr);
}

/// Places a bet on the hot wheel. The client sends the id of the lobby that it shows, because a bet that
/// waited for a connection may arrive during the next lobby.
Json joinWheel(Change& change, const Caller& caller, const Json& arguments) {
    auto& data = *change.data.hotWheel;
    auto lobby = currentLobby(change);
    auto state = lobby.state(data);
    auto refuse = [&](HotWheelResponseCode why) { return answer(why, state.LobbyId); };

    // "betId" is the index of the card with the stake, and "cardId" the number of the colour.
    auto card = numberOf<size_t>(readOrRefuse<std::string>(Tree::member(arguments, "betId")));
    auto color = readOrRefuse<int>(Tree::member(arguments, "cardId"));
    if (!card || *card >= data.bets.BetCards.size() || color < 1 || color > HotWheelSegments::Colors)
        return refuse(HotWheelResponseCode::UNKOWN_STATE);
    int64_t stake = data.bets.BetCards[*card];

    auto& shownLobby = Tree::member(arguments, "lobbyId");
    bool isForOtherLobby = !shownLobby.is_null() && shownLobby != state.LobbyId;
    bool isTooLate = change.now >= state.timestamp;
    if (!isHotWheelOpen(data.hours, lobby.start) || isTooLate || isForOtherLobby)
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
    if (change.read<int64_t>(Rewards::balancesOf(caller) / Accounts::Coins) < stake)
        return refuse(HotWheelResponseCode::IN_SUFFICIENT_AMOUNT);

    Accounts::pay(change, caller, Accounts::Coins, stake);
    bet.TotalBidAmount += stake;
    change.set(path, recordJson(bet));
    // Bets are settled while the wheel comes to rest. A random delay of up to this many milliseconds spreads
    // the work over several steps.
    constexpr int Spread = 1000;
    change.setDeadline(path, bet.end() + change.random.range(0, Spread));
    return answer(HotWheelResponseCode::OK, bet.LobbyId);
}

/// Returns whether the hot wheel is open, and the time until this changes. "fv" is the version of the opening
/// hours that the client knows.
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
