#include "server/match/Match.h"

#include "rules/ConstantsMp.h"
#include "rules/Rules.h"
#include "rules/Seats.h"

#include <algorithm>

namespace {

constexpr const char* Own = "own";         ///< key of `Books` in the match's record
constexpr int64_t LooksBackTime = 600'000; ///< in milliseconds

Path matchOf(const Path& place) { return place.first(3); }

} // namespace

bool Match::exists(Change& change, const Path& node) { return !change.get(node / Own).is_null(); }

int Match::playerIn(Change& change, const Path& place, const Caller& caller) {
    for (int player = 0; player < 4; ++player)
        if (change.get(matchOf(place) / Node::USER[player]) == caller.uid) return player;
    return -1;
}

bool Match::isOpenTo(Change& change, const Caller& caller, const Path& place) {
    return place.size() > 3 && place[3] != Own && playerIn(change, place, caller) >= 0;
}

int Match::shooterIn(Change& change, const Caller& caller, const Path& place, int counter) {
    using Tree::member;
    auto& match = change.get(matchOf(place));
    auto& turn = member(match, Node::TOKENS);
    bool isOpen = member(match, Node::STATE) == int(Running) && member(turn, "c") == counter &&
                  member(member(match, Own), "shot").is_null();
    for (int player = 0; isOpen && player < 4; ++player)
        if (member(turn, "u") == keyOf(player))
            return member(match, Node::USER[player]) == caller.uid ? player : -1;
    return -1;
}

Match::Match(Change& change, const Path& place)
    : change(change), node(matchOf(place)), books(change.read<Books>(node / Own)),
      turn(change.read<TokensFinalPosition>(node / Node::TOKENS)) {
    if (books.players.empty()) throw Refusal("there is no such match");
}

void Match::keepBooks() { change.set(node / Own, recordJson(books)); }

// --- Players

int Match::playerOf(std::string_view key) const {
    auto player = key.size() == 1 ? std::string_view("ijkl").find(key) : std::string_view::npos;
    return player < books.players.size() ? int(player) : -1;
}

int Match::seatOf(int player) const { return Seats::getPlayerId(keyOf(player), books.players.size() == 4); }

int Match::playerAt(int seat) const {
    return playerOf(Seats::getPlayerId_ToString(seat, books.players.size() == 4));
}

bool Match::isOut(int player) const {
    return change.get(node / Node::PLAYERS / Node::LEFT / keyOf(player)) == 1;
}

bool Match::isAutomatic(int player) const {
    return change.get(node / Node::PLAYERS / keyOf(player) / "s") == ConstantsMp::P_NODE_STATUS_BOT;
}

bool Match::hasPlayed(int player) const {
    constexpr int Enough = 3;
    int shots = 0;
    for (size_t one = size_t(player) % 2; one < books.players.size(); one += 2)
        shots += books.players[one].shots;
    return shots >= Enough;
}

// --- Course of the match

Match::State Match::state() const { return State(change.read<int>(node / Node::STATE)); }

void Match::setState(State state) { change.set(node / Node::STATE, int(state)); }

void Match::end(State state) {
    setState(state);
    change.setDue(node, change.now + LooksBackTime);
}

MatchState Match::rules() const {
    return {.GameMode = books.kind.variant,
            .fourSeats = books.players.size() == 4,
            .totalTokenForAPlayerInMultiplayer = books.tokens};
}

void Match::publish(TokensFinalPosition board) {
    // The next turn begins only when the last shot has come to rest.
    board.t = std::max<int64_t>(change.now, books.shot ? books.shot->rests : 0);
    board.c = turn.c + 1;
    auto record = recordJson(board);
    // Empty texts are left out, because a missing text is read as an empty one.
    for (auto it = record.begin(); it != record.end();) it = *it == "" ? record.erase(it) : std::next(it);
    change.set(node / Node::TOKENS, std::move(record));
    turn = std::move(board);
    books.shot.reset();
    books.aim.reset();
    keepBooks();
}

int64_t Match::turnEnds() const {
    auto striker = strikerOf(playerOf(turn.u));
    return turn.t + int64_t(1000 * (striker && striker->t > 0 ? striker->t : Rules::TURN_TIME));
}
