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
constexpr int64_t CollectTime = 2'000;

struct BoardRow {
    const char *name, *requestName; ///< `requestName` names the board in requests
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

        int64_t coinsIn(int64_t currentPeriod) const { return period == currentPeriod ? coins : 0; }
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
    Winnings oldWinnings, newWinnings;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"u", &Me::uid}, {"b", &Me::oldWinnings}, {"a", &Me::newWinnings}};
};

Path winningsPath(const std::string& uid) { return {"system", "won", uid}; }
Path friendsPath(const std::string& uid) { return {"system", "friends", uid}; }
/// Keys in the record of a leaderboard's top list: the number of its period, and the players.
constexpr const char *PeriodKey = "p", *PlayersKey = "l";
Path topListPath(const BoardRow& board) { return {"system", "boards", board.name + std::string("-list")}; }

int64_t coinsOn(Change& change, const std::string& uid, Boards::Board board) {
    return change.read<Winnings>(winningsPath(uid))
        .counts[board]
        .coinsIn(boards[board].period(change.now).number);
}

/// Sorts players by their coins. Players with equal coins keep their order.
void sortByCoins(Ranking& winners) { std::ranges::stable_sort(winners, std::greater(), &Winner::coins); }

Ranking topPlayers(Change& change, const BoardRow& board) {
    auto& list = change.get(topListPath(board));
    bool isCurrent = Tree::member(list, PeriodKey) == board.period(change.now).number;
    return isCurrent ? readOrRefuse<Ranking>(Tree::member(list, PlayersKey)) : Ranking();
}

/// Adds the player to the list of the first hundred, if they have enough coins. Does nothing if another
/// server has already listed this player with more coins.
void addToTop(Change& change, const BoardRow& board, const Winner& winner) {
    auto& list = change.get(topListPath(board));
    auto period = board.period(change.now).number; // the current day, week or month
    auto& winners = Tree::member(list, PlayersKey);
    bool isFull = Tree::member(list, PeriodKey) == period && winners.size() >= Rows;
    if (isFull && winners.back()["w"] >= winner.coins) return; // "w" is `Winner::coins`
    auto top = topPlayers(change, board);
    auto previous = std::ranges::find(top, winner.uid, &Winner::uid);
    if (previous != top.end()) {
        if (previous->coins >= winner.coins) return;
        top.erase(previous);
    }
    top.push_back(winner);
    sortByCoins(top);
    if (top.size() > Rows) top.pop_back();
    change.set(topListPath(board), {{PeriodKey, period}, {PlayersKey, recordJson(top)}});
}

/// Updates all leaderboards after a player has won coins.
void publish(Change& change, const Gain& gain) {
    for (size_t board = 0; board < std::size(boards); ++board) {
        auto& row = boards[board];
        auto period = row.period(change.now).number;
        auto newCoins = gain.newWinnings.counts[board].coinsIn(period);
        // The period of the current leaderboard. It is later than `period` if another server's clock is
        // ahead.
        auto& shownPeriod = Tree::member(change.get(topListPath(row)), PeriodKey);
        if (!newCoins || (shownPeriod.is_number() && shownPeriod > period)) continue;
        // `Buckets` counts the players by their coins. This gives the ranks below the first hundred.
        Buckets(change, row.name, period)
            .movePlayer(gain.oldWinnings.counts[board].coinsIn(period), newCoins);
        addToTop(change, row, {gain.uid, newCoins});
    }
}

/// Returns the automatic players on a leaderboard, with the coins that they have won in its current period.
Ranking rivalsOn(const Change& change, Boards::Board board) {
    Ranking rivals;
    auto start = boards[board].period(change.now).start;
    for (int number = 0; number < Rival::count(change.data); ++number) {
        Rival rival(change.data, number);
        auto coins =
            board == Boards::AllTime ? rival.wonUntil(change.now) : rival.wonBetween(start, change.now);
        if (coins) rivals.push_back({rival.uid(), coins});
    }
    return rivals;
}

/// Returns the player's rank on a leaderboard, starting from 1, or -1 if they have won nothing. `rivals` are
/// the automatic players on it.
int64_t rankAmong(Change& change, const std::string& uid, Boards::Board board, const Ranking& rivals) {
    constexpr int64_t NoRank = -1;
    auto coins = coinsOn(change, uid, board);
    if (!coins) return NoRank;
    auto& row = boards[board];
    auto top = topPlayers(change, row);
    auto found = std::ranges::find(top, uid, &Winner::uid);
    int64_t playersAhead = found - top.begin();
    // If the player isn't among the first hundred, `Buckets` gives an approximate rank. This rank must not be
    // better than those in the list.
    if (found == top.end())
        playersAhead = std::max(playersAhead,
                                Buckets(change, row.name, row.period(change.now).number).countAbove(coins));
    return playersAhead + 1 + std::ranges::count_if(rivals, [&](auto& one) { return one.coins > coins; });
}

LeaderBoardUserInfo rowOf(Change& change, const Winner& winner, int64_t rank) {
    auto player = ListedPlayer::of(change, winner.uid);
    return {.coins = winner.coins,
            .name = player.name,
            .avatarId = player.avatar,
            .collectedAvatarId = player.equippedAvatar,
            .country = player.country,
            .level = std::to_string(player.level),
            .uid = winner.uid,
            .rank = rank};
}

PlainReply replyWith(Change& change, const Ranking& winners, std::optional<LeaderBoardUserInfo> own) {
    LeaderBoardResponse reply{.status = true, .code = LeaderBoardResponse::Success, .user = std::move(own)};
    for (auto& winner : winners) ListedPlayer::prefetch(change, winner.uid);
    for (auto& winner : winners) reply.data.push_back(rowOf(change, winner, int64_t(reply.data.size()) + 1));
    return {.body = recordText(reply)};
}

} // namespace

/// Adds the coins of a won match to the player's result on all leaderboards.
void Boards::addWin(Change& change, const std::string& uid, int64_t coins) {
    Gain gain{uid, change.read<Winnings>(winningsPath(uid))};
    gain.newWinnings = gain.oldWinnings;
    for (size_t board = 0; board < std::size(boards); ++board) {
        auto period = boards[board].period(change.now).number;
        // `coinsIn` returns 0 if the old coins are from an earlier day, week or month.
        gain.newWinnings.counts[board] = {period, gain.oldWinnings.counts[board].coinsIn(period) + coins};
    }
    change.set(winningsPath(uid), recordJson(gain.newWinnings));
    if (!change.isShared()) return publish(change, gain);

    // Several servers write to the leaderboards. So each server collects its wins, and publishes them
    // together.
    Path collectedWins{"system", "wins", std::to_string(change.server)};
    auto gains = change.read<std::vector<Gain>>(collectedWins);
    gains.push_back(std::move(gain));
    change.set(collectedWins, recordJson(gains));
    if (!change.deadline(collectedWins)) change.setDeadline(collectedWins, change.now + CollectTime);
}

void Boards::publishWins(Change& change, const Path& collectedWins) {
    for (auto& gain : change.read<std::vector<Gain>>(collectedWins)) publish(change, gain);
    change.set(collectedWins, nullptr);
}

int64_t Boards::rankOf(Change& change, const std::string& uid, Board board) {
    return rankAmong(change, uid, board, rivalsOn(change, board));
}

PlainReply Boards::listAll(Change& change, const Caller& caller, const PlainRequest& request) {
    auto found = std::ranges::find(boards, request.parameter("call"), &BoardRow::requestName);
    if (found == std::end(boards)) return {404};
    auto board = Board(found - std::begin(boards));
    auto rivals = rivalsOn(change, board), top = topPlayers(change, *found);
    std::optional<LeaderBoardUserInfo> ownRow;
    if (!caller.uid.empty())
        ownRow = rowOf(change, {caller.uid, coinsOn(change, caller.uid, board)},
                       rankAmong(change, caller.uid, board, rivals));
    top.insert(top.end(), rivals.begin(), rivals.end()); // `rivals` are automatic players
    sortByCoins(top);
    if (top.size() > Rows) top.resize(Rows);
    return replyWith(change, top, std::move(ownRow));
}

PlainReply Boards::listFriends(Change& change, const Caller& caller, const PlainRequest&) {
    auto uids = change.read<std::vector<std::string>>(friendsPath(caller.uid));
    if (!uids.empty()) uids.push_back(caller.uid); // players see themselves among their friends
    for (auto& uid : uids) {
        change.prefetch(winningsPath(uid));
        ListedPlayer::prefetch(change, uid);
    }
    Ranking friends;
    for (auto& uid : uids)
        if (!change.get(Accounts::statsPath({uid})).is_null()) // clients may have sent ids without an account
            friends.push_back({uid, coinsOn(change, uid, AllTime)});
    sortByCoins(friends);
    auto own = std::ranges::find(friends, caller.uid, &Winner::uid);
    auto user =
        own == friends.end() ? std::nullopt : std::optional(rowOf(change, *own, own - friends.begin() + 1));
    if (friends.size() > Rows) friends.resize(Rows);
    return replyWith(change, friends, std::move(user));
}

PlainReply Boards::storeFriends(Change& change, const Caller& caller, const PlainRequest& request) {
    auto friendList = readOrRefuse<FOF_Record>(request.json());
    // Rejects the list of friends if another player has signed in on the device since the client created the
    // list.
    if (caller.uid.empty() || friendList.uid != caller.uid) return {403};
    // Guests aren't signed in at the social network, so they have no friends there.
    if (Accounts::userOf(change, caller.uid).providers.empty()) return {};
    std::vector<std::string> friends;
    for (auto& uid : friendList.friends)
        if (Path::isPiece(uid) && uid != caller.uid && !std::ranges::count(friends, uid) &&
            friends.size() < MostFriends)
            friends.push_back(uid);
    change.set(friendsPath(caller.uid), friends.empty() ? Json() : recordJson(friends));
    return {};
}
