#include "server/match/Match.h"

#include "rules/ConstantsMp.h"
#include "rules/Rules.h"
#include "rules/Seats.h"

#include <algorithm>

namespace {

constexpr const char* DataKey = "own";       ///< key of `Data` in the match's record
constexpr const char* ShotKey = "shot";      ///< key of `Data::shot`
constexpr int64_t ResultRetention = 600'000; ///< in milliseconds

Path matchPathOf(const Path& path) { return path.first(3); } // "default/A/<match id>"

} // namespace

bool Match::exists(Change& change, const Path& node) { return !change.get(node / DataKey).is_null(); }

int Match::playerIn(Change& change, const Path& path, const Caller& caller) {
    for (int player = 0; player < 4; ++player)
        if (change.get(matchPathOf(path) / Node::USER[player]) == caller.uid) return player;
    return -1;
}

bool Match::canRead(Change& change, const Caller& caller, const Path& path) {
    return path.size() > 3 && path[3] != DataKey && playerIn(change, path, caller) >= 0;
}

int Match::shooterIn(Change& change, const Caller& caller, const Path& path, int counter) {
    using Tree::member;
    auto& match = change.get(matchPathOf(path));
    auto& turn = member(match, Node::TOKENS); // the current board, which also names the shooter
    bool isRunning = member(match, Node::STATE) == int(Running);
    bool isCurrentTurn = member(turn, TurnNumberKey) == counter;
    bool hasShot = !member(member(match, DataKey), ShotKey).is_null();
    if (!isRunning || !isCurrentTurn || hasShot) return -1;
    for (int player = 0; player < 4; ++player) {
        bool isShooter = member(turn, ShooterKey) == keyOf(player);
        if (isShooter) return member(match, Node::USER[player]) == caller.uid ? player : -1;
    }
    return -1;
}

Match::Match(Change& change, const Path& path)
    : change(change), node(matchPathOf(path)), data(change.read<Data>(node / DataKey)),
      turn(change.read<TokensFinalPosition>(node / Node::TOKENS)) {
    if (data.players.empty()) throw Refusal("there is no such match");
}

void Match::save() { change.set(node / DataKey, recordJson(data)); }

// --- Players

int Match::playerOf(std::string_view key) const {
    auto player = key.size() == 1 ? std::string_view("ijkl").find(key) : std::string_view::npos;
    return player < data.players.size() ? int(player) : -1;
}

int Match::seatOf(int player) const { return Seats::getPlayerId(keyOf(player), data.players.size() == 4); }

int Match::playerAt(int seat) const {
    return playerOf(Seats::getPlayerId_ToString(seat, data.players.size() == 4));
}

bool Match::hasLeft(int player) const {
    return change.get(node / Node::PLAYERS / Node::LEFT / keyOf(player)) == 1;
}

bool Match::isAutomatic(int player) const {
    return change.get(node / Node::PLAYERS / keyOf(player) / PlayerStatusKey) ==
           ConstantsMp::P_NODE_STATUS_BOT;
}

bool Match::hasPlayedEnough(int player) const {
    constexpr int Enough = 3;
    int shots = 0;
    for (size_t teammate = size_t(player) % 2; teammate < data.players.size(); teammate += 2)
        shots += data.players[teammate].shots;
    return shots >= Enough;
}

// --- Course of the match

Match::State Match::state() const { return State(change.read<int>(node / Node::STATE)); }

void Match::setState(State state) { change.set(node / Node::STATE, int(state)); }

void Match::end(State state) {
    setState(state);
    change.setDeadline(node, change.now + ResultRetention);
}

MatchState Match::rules() const {
    return {.GameMode = data.kind.variant,
            .fourSeats = data.players.size() == 4,
            .totalTokenForAPlayerInMultiplayer = data.tokensPerColour};
}

void Match::publish(TokensFinalPosition board) {
    // The next turn begins only when the last shot has come to rest.
    board.startTime = std::max<int64_t>(change.now, data.shot ? data.shot->restsAt : 0);
    board.turnNumber = turn.turnNumber + 1;
    auto record = recordJson(board);
    // Empty texts are left out, because a missing text is read as an empty one.
    for (auto field = record.begin(); field != record.end();) {
        bool isEmpty = *field == "";
        field = isEmpty ? record.erase(field) : std::next(field);
    }
    change.set(node / Node::TOKENS, std::move(record));
    turn = std::move(board);
    data.shot.reset();
    data.aim.reset();
    save();
}

int64_t Match::turnEndTime() const {
    auto& striker = strikerOf(shooter());
    bool hasOwnTime = striker && striker->turnSeconds > 0;
    return turn.startTime + int64_t(1000 * (hasOwnTime ? striker->turnSeconds : Rules::TURN_TIME));
}
