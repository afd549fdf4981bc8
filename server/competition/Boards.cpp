#include "server/competition/Boards.h"

#include "records/LeaderBoardRecords.h"
#include "server/account/Accounts.h"
#include "server/competition/Buckets.h"
#include "server/competition/Faces.h"
#include "server/competition/Periods.h"
#include "server/competition/Rivals.h"

#include <algorithm>

namespace {

constexpr size_t Rows = 100, MostFriends = 500;
/// How long a server collects wins before it adds them to the leaderboards, in milliseconds.
constexpr int64_t TogetherTime = 2'000;

struct BoardRow {
    const char *name, *call; ///< `call` names the board in requests
    Period (*period)(int64_t moment);
};
/// The leaderboards, in the order of `Boards::Board`.
constexpr BoardRow boards[] = {{"day", "d_ldb", Period::day},
                               {"week", "w_ldb", Period::week},
                               {"month", "m_ldb", [](int64_t moment) { return Period::month(moment); }},
                               {"ever", "a_ldb", Period::ever}};

/// The coins that a player has won, for each leaderboard.
struct Winnings {
    struct Count {
        int64_t period = 0, coins = 0;

        int64_t in(int64_t now) const { return period == now ? coins : 0; }
        template <class Me> static inline const Field<Me> fields[] = {{"p", &Me::period}, {"w", &Me::coins}};
    };
    std::array<Count, std::size(boards)> counts;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"d", &Me::counts, 0}, {"w", &Me::counts, 1}, {"m", &Me::counts, 2}, {"a", &Me::counts, 3}};
};

struct Winner {
    std::string uid;
    int64_t coins = 0;

    template <class Me> static inline const Field<Me> fields[] = {{"u", &Me::uid}, {"w", &Me::coins}};
};
using Ranking = std::vector<Winner>;

/// A player's new winnings that aren't on the leaderboards yet.
struct Gain {
    std::string uid;
    Winnings before, after;

    template <class Me>
    static inline const Field<Me> fields[] = {{"u", &Me::uid}, {"b", &Me::before}, {"a", &Me::after}};
};

Path winningsOf(const std::string& uid) { return {"system", "won", uid}; }
Path friendsOf(const std::string& uid) { return {"system", "friends", uid}; }
Path listOf(const BoardRow& board) { return {"system", "boards", board.name + std::string("-list")}; }

int64_t coinsOn(Change& change, const std::string& uid, Boards::Board board) {
    return change.read<Winnings>(winningsOf(uid)).counts[board].in(boards[board].period(change.now).number);
}

/// Sorts players by their coins. Players with equal coins keep their order.
void rank(Ranking& winners) { std::ranges::stable_sort(winners, std::greater(), &Winner::coins); }

Ranking firstOf(Change& change, const BoardRow& board) {
    auto& list = change.get(listOf(board));
    bool isOfNow = Tree::member(list, "p") == board.period(change.now).number;
    return isOfNow ? readOrRefuse<Ranking>(Tree::member(list, "l")) : Ranking();
}

/// Adds the player to the list of the first hundred, if they have enough coins. Does nothing if another
/// server has already listed this player with more coins.
void enlist(Change& change, const BoardRow& board, const Winner& winner) {
    auto& list = change.get(listOf(board));
    auto period = board.period(change.now).number;
    auto& winners = Tree::member(list, "l");
    if (Tree::member(list, "p") == period && winners.size() >= Rows && winners.back()["w"] >= winner.coins)
        return;
    auto first = firstOf(change, board);
    auto old = std::ranges::find(first, winner.uid, &Winner::uid);
    if (old != first.end()) {
        if (old->coins >= winner.coins) return;
        first.erase(old);
    }
    first.push_back(winner);
    rank(first);
    if (first.size() > Rows) first.pop_back();
    change.set(listOf(board), {{"p", period}, {"l", recordJson(first)}});
}

void show(Change& change, const Gain& gain) {
    for (size_t board = 0; board < std::size(boards); ++board) {
        auto& row = boards[board];
        auto period = row.period(change.now).number;
        auto after = gain.after.counts[board].in(period);
        // The period of the current leaderboard. It is later than `period` if another server's clock is
        // ahead.
        auto& latest = Tree::member(change.get(listOf(row)), "p");
        if (!after || (latest.is_number() && latest > period)) continue;
        Buckets(change, row.name, period).move(gain.before.counts[board].in(period), after);
        enlist(change, row, {gain.uid, after});
    }
}

Ranking rivalsOn(const Change& change, Boards::Board board) {
    Ranking rivals;
    auto start = boards[board].period(change.now).start;
    for (int number = 0; number < Rival::count(change.data); ++number) {
        Rival rival(change.data, number);
        auto coins = board == Boards::Ever ? rival.wonBy(change.now) : rival.wonBetween(start, change.now);
        if (coins) rivals.push_back({rival.uid(), coins});
    }
    return rivals;
}

int64_t rankAmong(Change& change, const std::string& uid, Boards::Board board, const Ranking& rivals) {
    auto coins = coinsOn(change, uid, board);
    if (!coins) return -1;
    auto& row = boards[board];
    auto first = firstOf(change, row);
    auto found = std::ranges::find(first, uid, &Winner::uid);
    int64_t before = found - first.begin();
    if (found == first.end())
        before = std::max(before, Buckets(change, row.name, row.period(change.now).number).countAbove(coins));
    return before + 1 + std::ranges::count_if(rivals, [&](auto& one) { return one.coins > coins; });
}

LeaderBoardUserInfo rowOf(Change& change, const Winner& winner, int64_t rank) {
    auto face = Face::of(change, winner.uid);
    return {.coins = winner.coins,
            .name = face.name,
            .avatarId = face.avatar,
            .collectedAvatarId = face.collected,
            .country = face.country,
            .level = std::to_string(face.level),
            .uid = winner.uid,
            .rank = rank};
}

PlainReply replyWith(Change& change, const Ranking& winners, std::optional<LeaderBoardUserInfo> own) {
    LeaderBoardResponse reply{.status = true, .code = LeaderBoardResponse::Success, .user = std::move(own)};
    for (auto& winner : winners) Face::prefetch(change, winner.uid);
    for (auto& winner : winners) reply.data.push_back(rowOf(change, winner, int64_t(reply.data.size()) + 1));
    return {.body = recordText(reply)};
}

} // namespace

void Boards::win(Change& change, const std::string& uid, int64_t coins) {
    Gain gain{uid, change.read<Winnings>(winningsOf(uid))};
    gain.after = gain.before;
    for (size_t board = 0; board < std::size(boards); ++board) {
        auto period = boards[board].period(change.now).number;
        gain.after.counts[board] = {period, gain.before.counts[board].in(period) + coins};
    }
    change.set(winningsOf(uid), recordJson(gain.after));
    if (!change.isShared()) return show(change, gain);

    Path waiting{"system", "wins", std::to_string(change.server)};
    auto gains = change.read<std::vector<Gain>>(waiting);
    gains.push_back(std::move(gain));
    change.set(waiting, recordJson(gains));
    if (!change.due(waiting)) change.setDue(waiting, change.now + TogetherTime);
}

void Boards::showWins(Change& change, const Path& waiting) {
    for (auto& gain : change.read<std::vector<Gain>>(waiting)) show(change, gain);
    change.set(waiting, nullptr);
}

int64_t Boards::rankOf(Change& change, const std::string& uid, Board board) {
    return rankAmong(change, uid, board, rivalsOn(change, board));
}

PlainReply Boards::ofAll(Change& change, const Caller& caller, const PlainRequest& request) {
    auto found = std::ranges::find(boards, request.parameter("call"), &BoardRow::call);
    if (found == std::end(boards)) return {404};
    auto board = Board(found - std::begin(boards));
    auto rivals = rivalsOn(change, board), first = firstOf(change, *found);
    std::optional<LeaderBoardUserInfo> own;
    if (!caller.uid.empty())
        own = rowOf(change, {caller.uid, coinsOn(change, caller.uid, board)},
                    rankAmong(change, caller.uid, board, rivals));
    first.insert(first.end(), rivals.begin(), rivals.end());
    rank(first);
    if (first.size() > Rows) first.resize(Rows);
    return replyWith(change, first, std::move(own));
}

PlainReply Boards::ofFriends(Change& change, const Caller& caller, const PlainRequest&) {
    auto uids = change.read<std::vector<std::string>>(friendsOf(caller.uid));
    if (!uids.empty()) uids.push_back(caller.uid);
    for (auto& uid : uids) {
        change.prefetch(winningsOf(uid));
        Face::prefetch(change, uid);
    }
    Ranking friends;
    for (auto& uid : uids)
        if (!change.get(Accounts::statsOf({uid})).is_null())
            friends.push_back({uid, coinsOn(change, uid, Ever)});
    rank(friends);
    auto own = std::ranges::find(friends, caller.uid, &Winner::uid);
    auto user =
        own == friends.end() ? std::nullopt : std::optional(rowOf(change, *own, own - friends.begin() + 1));
    if (friends.size() > Rows) friends.resize(Rows);
    return replyWith(change, friends, std::move(user));
}

PlainReply Boards::keepFriends(Change& change, const Caller& caller, const PlainRequest& request) {
    auto told = readOrRefuse<FOF_Record>(request.json());
    // Rejects the list of friends if another player has signed in on the device since the client created the
    // list.
    if (caller.uid.empty() || told.uid != caller.uid) return {403};
    // Guests aren't signed in at the social network, so they have no friends there.
    if (Accounts::userOf(change, caller.uid).providers.empty()) return {};
    std::vector<std::string> friends;
    for (auto& uid : told.friends)
        if (Path::isPiece(uid) && uid != caller.uid && !std::ranges::count(friends, uid) &&
            friends.size() < MostFriends)
            friends.push_back(uid);
    change.set(friendsOf(caller.uid), friends.empty() ? Json() : recordJson(friends));
    return {};
}
