#include "server/match/Matches.h"

#include "board/BoardSheet.h"
#include "records/AssetConfig.h"
#include "rules/ConstantsMp.h"
#include "rules/Rules.h"
#include "server/account/Accounts.h"
#include "server/account/Cards.h"
#include "server/match/Referee.h"
#include "server/match/Search.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/MatchesData.h"
#include "server/numbers/ServerData.h"
#include "server/rewards/Rewards.h"

#include <algorithm>

using Node = Match::Node;

namespace {

/// Key of a placeholder in the map of joined players. Clients can only add to a map that exists, and an empty
/// map isn't stored.
constexpr const char* PlaceholderKey = "w";
/// Key with which a player declines a match. It is also the fourth player's seat letter, so that player joins
/// with "m" instead.
constexpr const char* DeclineKey = "l";
std::string joinKeyOf(int player) { return player == 3 ? "m" : Match::keyOf(player); }

/// Keys of the statistics that the players of a match see of each other, as in `Node_S`.
constexpr const char* SharedStatsKeys[] = {"m", "s", "c", "Z", "P"};

/// Returns the striker's attributes from the catalogue, or those of the standard striker if it isn't listed.
StrikerAttributes attributesOf(int striker, const Strikers& catalogue) {
    using namespace BoardSheet;
    if (auto* listed = findStriker(catalogue, striker)) return *listed;
    return {.id = striker,
            .mass = StrikerMaterial.mass,
            .forceFactor = ForceFactor,
            .friction = StrikerMaterial.friction,
            .bounciness = StrikerMaterial.bounciness};
}

/// Copies the attributes of each player's striker into the match. So all devices use the same values, even if
/// the catalogue changes during the match.
void assignStrikers(std::vector<Match::Player>& players, const Strikers& catalogue) {
    bool allKnowTurnTimes = std::ranges::all_of(
        players, [](auto& player) { return player.version >= ConstantsMp::FIRST_WITH_TURN_TIMES; });
    // Clients follow the same rule: if one of two players has an older client, all turns have the standard
    // time.
    bool haveTurnTimes = players.size() > 2 || allKnowTurnTimes;
    for (auto& player : players) {
        player.strikerAttributes = attributesOf(player.striker, catalogue);
        if (!haveTurnTimes) player.strikerAttributes->turnSeconds = Rules::TURN_TIME;
    }
}

/// Returns the data about all players that their devices receive once, at the start of the match. The keys
/// are those of `Users_Node`.
Json usersOf(const Match& match) {
    auto& change = match.change;
    auto& kind = match.data.kind;
    Json users = {{"c", match.data.tokensPerColour}, {"b", kind.betId}, {"t", int(kind.isPrivate)}};
    for (int player = 0; player < int(match.data.players.size()); ++player) {
        auto& playerData = match.data.players[size_t(player)];
        auto user = Cards::userOf(change, playerData.uid);
        auto number = std::to_string(player + 1);
        users[Match::keyOf(player)] = playerData.striker;
        if (playerData.strikerAttributes) users["st" + number] = recordJson(*playerData.strikerAttributes);
        users["n" + number] = user.name;
        users["a" + number] = user.avatarId;
        users["c" + number] = user.countryId;
        users["p" + number] = user.provider;
        users["ch" + number] = playerData.chat;
        users["v" + number] = playerData.version;
        users["vc"]["v" + number] = playerData.voice;
        auto stats = recordJson(Cards::publicRecordOf(change, playerData.uid).stats);
        for (auto* key : SharedStatsKeys) users["s" + number][key] = stats[key];
    }
    return users;
}

void cancel(Match& match, Match::State why) {
    match.end(why);
    for (auto& player : match.data.players)
        if (Matches::isAnnouncedTo(match, player.uid))
            match.change.set(Matches::statusOf(player.uid), nullptr);
}

/// Calls off a match because of absent players. An absent player has declined, hasn't joined in time, or
/// can't pay the fee any more.
void cancelForAbsence(Match& match, const std::function<bool(int player)>& isAbsent) {
    cancel(match, Match::Deserted);
    Search::onMatchSpoilt(match, isAbsent);
}

/// Starts a match that all players have joined: takes their fees, and opens the first turn.
void start(Match& match) {
    auto& change = match.change;
    // If one player can't pay, nobody pays.
    bool isPaid = change.attempt([&] {
        for (auto& player : match.data.players)
            Accounts::pay(change, {player.uid}, Accounts::Coins, match.data.fee);
    });
    if (!isPaid) {
        if (match.data.kind.isPrivate) return cancel(match, Match::CannotStart);
        // The players who can't pay count as absent.
        return cancelForAbsence(match, [&](int player) {
            auto balances = Rewards::balancesOf({match.data.players[size_t(player)].uid});
            return change.read<int64_t>(balances / Accounts::Coins) < match.data.fee;
        });
    }

    Search::onMatchStarted(match);
    change.set(match.node / Node::OTHERS / Node::USERS, usersOf(match));
    match.turn.turnNumber = -1;         // the first turn has the number 0
    constexpr int FirstWhitePlayer = 1; // white begins
    Matches::openTurn(match, Referee::openingBoard(match.rules()), FirstWhitePlayer);
    match.setState(Match::Running);
}

/// Takes a player out of a match, which may be waiting for its players or running.
void withdraw(Match& match, int player) {
    auto& uid = match.data.players[size_t(player)].uid;
    if (Matches::isAnnouncedTo(match, uid)) match.change.set(Matches::statusOf(uid), nullptr);
    if (match.state() == Match::Waiting)
        cancelForAbsence(match, [player](int other) { return other == player; });
    else if (match.state() == Match::Running)
        Matches::removePlayer(match, player);
}

/// Notifies a player of their new match, by writing the player's match status. `cards` has the cards of all
/// its players, by seat letter.
void announceMatch(const Match& match, int player, TextMap<UserInPs> cards) {
    auto& change = match.change;
    auto& kind = match.data.kind;
    auto& playerData = match.data.players[size_t(player)];
    auto type = GameTypeEnum::MULTIPLAYER;
    if (kind.isPrivate)
        type = GameTypeEnum::PRIVATE;
    else if (kind.isGold)
        type = GameTypeEnum::GOLD;
    // For clients, a match is also private if the player has searched for opponents together with a friend.
    PlayerStatus status{.isPrivateMatch = kind.isPrivate || playerData.hasPartner,
                        .seatCount = kind.seats,
                        .matchId = std::string(match.id()),
                        .ownSeat = Match::keyOf(player),
                        .shard = change.server,
                        .variant = int(kind.variant),
                        .gameType = int(type),
                        .protocol = change.data.matches->protocol,
                        .betId = kind.betId};
    cards.erase(status.ownSeat); // the player gets only the cards of the others
    if (kind.seats == 2)
        status.opponentOrPartner = cards.begin()->second; // the only other player
    else
        status.otherPlayers = std::move(cards);
    change.set(Matches::statusOf(playerData.uid), recordJson(status));
}

} // namespace

Path Matches::statusOf(const std::string& uid) { return {"lobby", "S", uid}; }

bool Matches::isAnnouncedTo(const Match& match, const std::string& uid) {
    return match.change.get(statusOf(uid) / "id") == match.id();
}

void Matches::create(Change& change, const MatchKind& kind, std::vector<Match::Player> players) {
    auto* bet = findBet(change.data.bets, kind.betId);
    if (!bet) throw Refusal("there is no such bet");
    constexpr size_t IdLength = 20;
    Match match(change, Match::nodeOf(change.newKey({"default", Node::MATCH}, IdLength)),
                {.kind = kind,
                 .fee = bet->fee,
                 .prize = bet->prize(),
                 .tokensPerColour = bet->tokensPerColour,
                 .players = std::move(players)});
    auto& matchPlayers = match.data.players;
    TextMap<UserInPs> cards;
    for (size_t player = 0; player < matchPlayers.size(); ++player) {
        auto& uid = matchPlayers[player].uid;
        auto key = Match::keyOf(int(player));
        auto& card = cards[key] = Cards::profileOf(change, uid);
        auto* equippedStriker = card.equippedAssets.find(equippedKey(AssetType::STRIKER));
        if (equippedStriker) matchPlayers[player].striker = *equippedStriker;
        change.set(match.node / Node::USER[player], uid);
        int status = Accounts::isAutomatic(change, uid) ? ConstantsMp::P_NODE_STATUS_BOT
                                                        : ConstantsMp::P_NODE_STATUS_ACTIVE;
        change.set(match.node / Node::PLAYERS / key,
                   {{Match::PlayerStatusKey, status}, {Match::MissedTurnsKey, 0}});
    }
    assignStrikers(matchPlayers, change.data.configured->strikers);
    match.save();
    // Creates the map of joined players. Clients can't add themselves to a map that doesn't exist.
    change.set(match.node / Node::JOIN / PlaceholderKey, 1);
    match.setState(Match::Waiting);
    auto& timing = *change.data.matches;
    int secondsToJoin = kind.isPrivate ? timing.friendsJoinSeconds : timing.joinSeconds;
    change.setDeadline(match.node, change.now + 1000 * secondsToJoin); // then, the match is called off
    for (int player = 0; player < int(matchPlayers.size()); ++player) announceMatch(match, player, cards);
}

void Matches::notifyNoMatch(Change& change, const std::string& uid) {
    constexpr const char* NoMatch = "-1";
    change.set(statusOf(uid), recordJson(PlayerStatus{.matchId = NoMatch}));
}

bool Matches::isWaitingFor(Change& change, const std::string& uid, const MatchKind& kind) {
    auto node = Match::nodeOf(change.read<PlayerStatus>(statusOf(uid)).matchId);
    if (!node.isValid() || !Match::exists(change, node)) return false;
    Match match(change, node);
    int player = match.playerOf(Caller{uid});
    if (player < 0 || match.state() != Match::Waiting || match.data.kind != kind) return false;
    return !change.get(node / Node::JOIN).contains(joinKeyOf(player));
}

void Matches::abandon(Change& change, const std::string& uid) {
    // A player can be in only one match at a time. If two servers process such a change at the same time,
    // this makes one of the commits fail.
    change.requireUnchanged(Accounts::statsPath({uid}));
    auto node = Match::nodeOf(change.read<PlayerStatus>(statusOf(uid)).matchId);
    if (node.isValid() && Match::exists(change, node)) {
        Match match(change, node);
        if (match.state() == Match::Running) throw Refusal("the player is in a running match");
        if (int player = match.playerOf(Caller{uid}); player >= 0) withdraw(match, player);
    }
    change.set(statusOf(uid), nullptr);
}

void Matches::dismiss(const WriteRequest& request) {
    auto& [change, caller, path, matchId, isLive] = request;
    if (matchId.is_null() || matchId == change.get(path / "id")) return abandon(change, caller.uid);
    // Any other id belongs to an older match, so the player stays in the current one.
    if (!matchId.is_string()) throw Refusal("only the server can write a match status");
}

/// Called when a match has waited long enough for its players, for the end of a turn, or for its deletion.
void Matches::handleDeadline(Change& change, const Path& record) {
    Match match(change, record);
    switch (match.state()) {
    case Match::Waiting: {
        auto joined = change.get(record / Node::JOIN);
        return cancelForAbsence(match, [&](int player) { return !joined.contains(joinKeyOf(player)); });
    }
    case Match::Running:
        // Normally, the shot has come to rest before this deadline. But if an operator has reset the server's
        // time, `restsAt` is still in the future, and would delay the next turn.
        if (match.data.shot) match.data.shot->restsAt = change.now;
        return endTurn(match);
    default: // the match ended some time ago
        change.set(record, nullptr);
    }
}

void Matches::remove(Change& change, const Path& record) {
    auto matchId = record[2];
    for (auto& userKey : Node::USER) {
        auto& uid = change.get(record / userKey);
        if (!uid.is_string()) continue;
        auto status = statusOf(uid);
        bool isStillInMatch = change.get(status / "id") == matchId;
        if (isStillInMatch) change.set(status, nullptr);
    }
    change.set(record, nullptr);
}

void Matches::shiftTimes(Change& change, const Path& record, int64_t pause, bool wasClosed) {
    Match match(change, record);
    if (match.state() != Match::Running) return;
    if (wasClosed && match.data.shot) { // no player would see the rest of the shot
        match.data.shot->restsAt = change.now;
        return endTurn(match);
    }
    change.add(record / Node::TOKENS / Match::StartTimeKey, pause);
    if (!match.data.shot) return;
    match.data.shot->restsAt += pause;
    match.save();
}

void Matches::join(const WriteRequest& request) {
    Match match(request.change, request.path);
    int player = match.playerOf(request.caller);
    if (player < 0 || match.state() != Match::Waiting)
        throw Refusal("the match isn't waiting for this player");
    // The client writes its user id under the key of its seat to join, or under `DeclineKey` to decline.
    bool declines = Tree::member(request.value, DeclineKey) == request.caller.uid;
    auto key = declines ? DeclineKey : joinKeyOf(player);
    if (Tree::member(request.value, key) != request.caller.uid)
        throw Refusal("a player can't join for another");
    request.change.set(request.path / key, request.caller.uid);
    if (declines) return withdraw(match, player);

    auto& joined = request.change.get(request.path);
    for (int other = 0; other < match.data.kind.seats; ++other)
        if (!joined.contains(joinKeyOf(other))) return;
    start(match);
}

void Matches::leave(const WriteRequest& request) {
    Match match(request.change, request.path);
    int player = match.playerOf(request.caller);
    auto writtenSeat = request.path[request.path.size() - 1];
    if (player < 0 || writtenSeat != Match::keyOf(player) || request.value != 1)
        throw Refusal("a player can't leave for another");
    withdraw(match, player);
}
