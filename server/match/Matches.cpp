#include "server/match/Matches.h"

#include "board/BoardSheet.h"
#include "rules/ConstantsMp.h"
#include "rules/Rules.h"
#include "server/account/Accounts.h"
#include "server/account/Cards.h"
#include "server/match/Referee.h"
#include "server/match/Search.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/MatchesData.h"
#include "server/numbers/ServerData.h"

#include <algorithm>

using Node = Match::Node;

namespace {

/// Key of a placeholder in the map of joined players. Clients can only add to a map that exists, and an empty
/// map isn't stored.
constexpr const char* NobodyYet = "w";
/// Key with which a player declines a match. It is also the fourth player's seat letter, so that player joins
/// with "m" instead.
constexpr const char* StaysAway = "l";
std::string joinKeyOf(int player) { return player == 3 ? "m" : Match::keyOf(player); }

/// Returns the striker's attributes from the catalogue, or those of the standard striker if it isn't listed.
StrikerAttributes attributesOf(int striker, const Strikers& catalogue) {
    using namespace BoardSheet;
    if (auto* known = findStriker(catalogue, striker)) return *known;
    return {.i = striker,
            .m = StrikerMaterial.mass,
            .p = ForceFactor,
            .f = StrikerMaterial.friction,
            .b = StrikerMaterial.bounciness};
}

/// Copies the attributes of each player's striker into the match. So all devices use the same values, even if
/// the catalogue changes during the match.
void arm(std::vector<Match::Player>& players, const Strikers& catalogue) {
    bool haveOwnTimes = players.size() > 2 || std::ranges::all_of(players, [](auto& player) {
                            return player.version >= ConstantsMp::FIRST_WITH_TURN_TIMES;
                        });
    for (auto& player : players) {
        player.plays = attributesOf(player.striker, catalogue);
        if (!haveOwnTimes) player.plays->t = Rules::TURN_TIME;
    }
}

/// Returns the data about all players that their devices receive once, at the start of the match.
Json usersOf(const Match& match) {
    auto& change = match.change;
    auto& kind = match.books.kind;
    Json users = {{"c", match.books.tokens}, {"b", kind.bet}, {"t", int(kind.isPrivate)}};
    for (int player = 0; player < int(match.books.players.size()); ++player) {
        auto& one = match.books.players[size_t(player)];
        auto user = Cards::userOf(change, one.uid);
        auto number = std::to_string(player + 1);
        users[Match::keyOf(player)] = one.striker;
        if (one.plays) users["st" + number] = recordJson(*one.plays);
        users["n" + number] = user.name;
        users["a" + number] = user.avatarId;
        users["c" + number] = user.countryId;
        users["p" + number] = user.provider;
        users["ch" + number] = one.chat;
        users["v" + number] = one.version;
        users["vc"]["v" + number] = one.voice;
        auto stats = recordJson(Cards::publicRecordOf(change, one.uid).stats);
        for (auto* part : {"m", "s", "c", "Z", "P"}) users["s" + number][part] = stats[part];
    }
    return users;
}

void callOff(Match& match, Match::State why) {
    match.end(why);
    for (auto& player : match.books.players)
        if (Matches::isToldOf(match, player.uid)) match.change.set(Matches::statusOf(player.uid), nullptr);
}

/// Calls off a match because of absent players. An absent player has declined, hasn't joined in time, or
/// can't pay the fee any more.
void desert(Match& match, const std::function<bool(int player)>& isAbsent) {
    callOff(match, Match::Deserted);
    Search::wasSpoilt(match, isAbsent);
}

void start(Match& match) {
    auto& change = match.change;
    bool isPaid = change.attempt([&] {
        for (auto& player : match.books.players)
            Accounts::pay(change, {player.uid}, Accounts::Coins, match.books.fee);
    });
    auto cannotPay = [&](int player) {
        auto purse = Accounts::statsOf({match.books.players[size_t(player)].uid}) / "m" / Accounts::Coins;
        return change.read<int64_t>(purse) < match.books.fee;
    };
    if (!isPaid)
        return match.books.kind.isPrivate ? callOff(match, Match::CannotStart) : desert(match, cannotPay);

    Search::hasBegun(match);
    change.set(match.node / Node::OTHERS / Node::USERS, usersOf(match));
    match.turn.c = -1; // the first turn has the number 0
    Matches::openTurn(match, Referee::opening(match.rules()), 1);
    match.setState(Match::Running);
}

void withdraw(Match& match, int player) {
    auto& uid = match.books.players[size_t(player)].uid;
    if (Matches::isToldOf(match, uid)) match.change.set(Matches::statusOf(uid), nullptr);
    if (match.state() == Match::Waiting)
        desert(match, [player](int other) { return other == player; });
    else if (match.state() == Match::Running)
        Matches::takeOut(match, player);
}

} // namespace

Path Matches::statusOf(const std::string& uid) { return {"lobby", "S", uid}; }

bool Matches::isToldOf(const Match& match, const std::string& uid) {
    return match.change.get(statusOf(uid) / "id") == match.node[2];
}

void Matches::open(Change& change, const MatchKind& kind, std::vector<Match::Player> players) {
    auto* bet = findBet(change.data.bets, kind.bet);
    if (!bet) throw Refusal("there is no such bet");
    Match match(change, Match::nodeOf(change.freeKey({"default", Node::MATCH}, 20)),
                {.kind = kind,
                 .fee = bet->a,
                 .prize = bet->prize(),
                 .tokens = bet->t,
                 .players = std::move(players)});
    auto& all = match.books.players;
    TextMap<UserInPs> cards;
    for (size_t player = 0; player < all.size(); ++player) {
        auto& uid = all[player].uid;
        auto key = Match::keyOf(int(player));
        auto& card = cards[key] = Cards::cardOf(change, uid);
        if (auto* chosen = card.z.find("a0")) all[player].striker = *chosen;
        change.set(match.node / Node::USER[player], uid);
        change.set(match.node / Node::PLAYERS / key,
                   {{"s", Accounts::isAutomatic(change, uid) ? ConstantsMp::P_NODE_STATUS_BOT
                                                             : ConstantsMp::P_NODE_STATUS_ACTIVE},
                    {"c", 0}});
    }
    arm(all, change.data.configured->strikers);
    match.keepBooks();
    change.set(match.node / Node::JOIN / NobodyYet, 1);
    match.setState(Match::Waiting);
    auto& timing = *change.data.matches;
    change.setDue(match.node,
                  change.now + 1000 * (kind.isPrivate ? timing.friendsJoinSeconds : timing.joinSeconds));

    auto type = kind.isPrivate ? GameTypeEnum::PRIVATE
                : kind.gold    ? GameTypeEnum::GOLD
                               : GameTypeEnum::MULTIPLAYER;
    for (size_t player = 0; player < all.size(); ++player) {
        PlayerStatus status{.tt = kind.isPrivate || all[player].hasPartner,
                            .c = kind.seats,
                            .id = std::string(match.node[2]),
                            .w = Match::keyOf(int(player)),
                            .s = change.server,
                            .gm = int(kind.variant),
                            .t = int(type),
                            .mt = change.data.matches->protocol,
                            .b = kind.bet};
        auto others = cards;
        others.erase(status.w);
        if (kind.seats == 2)
            status.o = others.begin()->second;
        else
            status.ao = std::move(others);
        change.set(statusOf(all[player].uid), recordJson(status));
    }
}

void Matches::tellOfNone(Change& change, const std::string& uid) {
    change.set(statusOf(uid), recordJson(PlayerStatus{.id = "-1"}));
}

bool Matches::isExpected(Change& change, const std::string& uid, const MatchKind& kind) {
    auto node = Match::nodeOf(change.read<PlayerStatus>(statusOf(uid)).id);
    if (!node.isValid() || !Match::exists(change, node)) return false;
    Match match(change, node);
    int player = match.playerOf(Caller{uid});
    return player >= 0 && match.state() == Match::Waiting && match.books.kind == kind &&
           !change.get(node / Node::JOIN).contains(joinKeyOf(player));
}

void Matches::abandon(Change& change, const std::string& uid) {
    change.requireUnchanged(Accounts::statsOf({uid})); // a player can be in only one match at a time
    auto node = Match::nodeOf(change.read<PlayerStatus>(statusOf(uid)).id);
    if (node.isValid() && Match::exists(change, node)) {
        Match match(change, node);
        if (match.state() == Match::Running) throw Refusal("the player is in a running match");
        if (int player = match.playerOf(Caller{uid}); player >= 0) withdraw(match, player);
    }
    change.set(statusOf(uid), nullptr);
}

void Matches::dismiss(const WriteRequest& request) {
    auto& [change, caller, place, match, isLive] = request;
    if (match.is_null() || match == change.get(place / "id")) return abandon(change, caller.uid);
    if (!match.is_string()) throw Refusal("only the server can write a match status");
}

void Matches::meetDeadline(Change& change, const Path& record) {
    Match match(change, record);
    switch (match.state()) {
    case Match::Waiting: {
        auto joined = change.get(record / Node::JOIN);
        return desert(match, [&](int player) { return !joined.contains(joinKeyOf(player)); });
    }
    case Match::Running:
        return moveOn(match);
    default:
        change.set(record, nullptr);
    }
}

void Matches::standStill(Change& change, const Path& record, int64_t pause, bool wasClosed) {
    Match match(change, record);
    if (match.state() != Match::Running) return;
    if (wasClosed && match.books.shot) { // no player would see the rest of the shot
        match.books.shot->rests = change.now;
        return moveOn(match);
    }
    change.add(record / Node::TOKENS / "t", pause);
    if (!match.books.shot) return;
    match.books.shot->rests += pause;
    match.keepBooks();
}

void Matches::join(const WriteRequest& request) {
    Match match(request.change, request.place);
    int player = match.playerOf(request.caller);
    if (player < 0 || match.state() != Match::Waiting)
        throw Refusal("the match isn't waiting for this player");
    bool stays = Tree::member(request.value, StaysAway) == request.caller.uid;
    auto key = stays ? StaysAway : joinKeyOf(player);
    if (Tree::member(request.value, key) != request.caller.uid)
        throw Refusal("a player can't join for another");
    request.change.set(request.place / key, request.caller.uid);
    if (stays) return withdraw(match, player);

    auto& joined = request.change.get(request.place);
    for (int other = 0; other < match.books.kind.seats; ++other)
        if (!joined.contains(joinKeyOf(other))) return;
    start(match);
}

void Matches::leave(const WriteRequest& request) {
    Match match(request.change, request.place);
    int player = match.playerOf(request.caller);
    if (player < 0 || request.place[request.place.size() - 1] != Match::keyOf(player) || request.value != 1)
        throw Refusal("a player can't leave for another");
    withdraw(match, player);
}
