#include "economy/OwnServer.h"

#include "server/account/Accounts.h"
#include "server/match/Matches.h"
#include "server/numbers/ServerData.h"
#include "server/requests/Functions.h"
#include "server/rewards/Tasks.h"
#include "server/storage/MemoryStorage.h"

OwnServer::OwnServer(const ServerData& data, uint64_t seed)
    : data(data), random(seed), records(std::make_unique<MemoryStorage>()), player(newGuest()),
      opponent(newGuest()) {}

Caller OwnServer::newGuest() {
    // `Records` always calls these functions. They are for sessions, which this server doesn't have.
    records.onOpened = [](auto&) {};
    records.onChanged = [](auto&, auto*, auto&) {};
    Caller guest;
    change([&](Change& change) { guest.uid = Accounts::signInAsGuest(change, {}).uid; });
    return guest;
}

void OwnServer::change(const std::function<void(Change&)>& work) {
    auto seed = random.next(); // each repetition of `work` gets the same random numbers
    for (;;) try {
            Random changeRandom(seed);
            Change change(records, data, now, changeRandom);
            work(change);
            return change.apply();
        } catch (NotLoaded) { // load the record that `work` needs, and run `work` again
            records.processStorageResults();
        }
}

Json OwnServer::call(const std::string& name, const Json& arguments) {
    Json reply;
    change([&](Change& change) { reply = findFunction(name)(change, player, arguments); });
    return reply;
}

int64_t OwnServer::statistic(const char* which) {
    int64_t value = 0;
    change([&](Change& change) { value = change.read<int64_t>(Accounts::statsPath(player) / "m" / which); });
    return value;
}

void OwnServer::playMatch(int bet, bool wins) {
    change([&](Change& change) {
        // Give the opponent enough coins for the fee of the match. "m" has the player's balances.
        auto fee = findBet(data.bets, bet)->fee;
        change.set(Accounts::statsPath(opponent) / "m" / Accounts::Coins, fee);

        Matches::create(change, {.seats = 2, .betId = bet}, {{player.uid}, {opponent.uid}});
        auto node = Match::nodeOf(change.read<std::string>(Matches::statusOf(player.uid) / "id"));
        // Both players join the match. "i" and "j" are the letters of their seats.
        for (auto& [caller, key] : {std::pair(player, "i"), {opponent, "j"}})
            Matches::join({change, caller, node / Match::Node::JOIN, {{key, caller.uid}}});
        Match match(change, node);
        if (match.state() != Match::Running) throw std::logic_error("a match for that bet can't start");
        int winner = wins ? 0 : 1; // the player has seat 0
        // End the match as if a shot had decided it. Then delete the match and its announcements at once.
        match.data.shot = {.board = match.turn, .winner = winner};
        Matches::finish(match, match.turn, winner);
        for (auto& caller : {player, opponent}) change.set(Matches::statusOf(caller.uid), nullptr);
        change.set(node, nullptr);
        // The daily tasks also count messages and pocketed tokens. So let the player send some messages, and
        // pocket four tokens.
        for (auto messageKind : {TaskEntity::Emoji, TaskEntity::Chat})
            Tasks::countTalk(change, player.uid, node, messageKind);
        constexpr int AnyToken = 0, PocketedTokens = 4;
        Tasks::count(change, player.uid, TaskEntity::Tokens, AnyToken, PocketedTokens);
    });
}
