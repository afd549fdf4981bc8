#include "server/ServerData.h"
#include "server/account/Accounts.h"
#include "server/match/Matches.h"
#include "shared/records/PlayerStatus.h"

#include <algorithm>

using Node = Match::Node;

namespace {

/// Books a match in a player's statistics, and pays him.
void book(MultiplayerStats_Node& stats, bool won, int64_t prize, int xp, const TextMap<int>& xpOfLevels) {
    ++stats.totalPlayed;
    stats.totalWon += won;
    stats.streak = won ? stats.streak + 1 : 0;
    stats.bestStreak = std::max(stats.bestStreak, stats.streak);
    if (won) stats.totalWinAmount += prize;
    if (won) stats.totalCoins += prize;
    stats.xp += xp;
    while (auto* needed = xpOfLevels.find(std::to_string(stats.level + 1))) {
        if (stats.xp < *needed) break;
        stats.xp -= *needed;
        stats.levelUp = std::to_string(++stats.level);
    }
}

/// Who is away finds the result in his status; the others have seen it.
void tellOfEnd(Match& match, int player, bool won) {
    constexpr int Ended = 4, InAMatch = 2;
    auto& [uid, striker, version, chat, voice, xp] = match.books.players[size_t(player)];
    auto& change = match.change;
    auto status = Matches::statusOf(uid);
    if (!Matches::isToldOf(match, uid)) return;
    if (change.get({"presence", "P", uid}) == InAMatch) return change.set(status, nullptr);
    change.set(status / "gst", Ended);
    change.set(status / "gr",
               {{"w1", Match::keyOf(won ? player : match.playerAfter(player))}, {"c1", match.books.prize}});
}

} // namespace

void Matches::finish(Match& match, TokensFinalPosition board, int winner) {
    auto& change = match.change;
    board.u.clear();
    match.publish(std::move(board));
    while (match.isOut(winner)) winner = match.playerAfter(match.playerAfter(winner));

    bool four = match.books.players.size() == 4;
    Json result = {{"w1", Match::keyOf(winner)}, {"c1", match.books.prize}};
    for (int player = 0; player < int(match.books.players.size()); ++player) {
        bool isOut = match.isOut(player), won = (player - winner) % 2 == 0 && !isOut;
        auto& [uid, striker, version, chat, voice, events] = match.books.players[size_t(player)];
        auto place = Accounts::statsOf({uid}) / "m";
        auto stats = change.read<MultiplayerStats_Node>(place);
        int xp = events + *change.data.matches.xp.find(won ? "win" : "loss");
        auto number = std::to_string(player + 1);
        // Of two players only the winner is shown what he has earned.
        if (four || won) {
            auto mark = four ? number : "";
            result["lx" + mark] = stats.xp;
            result["ll" + mark] = stats.level;
        }
        book(stats, won, match.books.prize, xp, change.data.configured.XpMap);
        result["l" + number] = stats.level;
        if (four || won) {
            auto mark = four ? number : "1";
            result["x" + mark] = xp;
            result["cx" + mark] = stats.xp;
        }
        if (isOut) result[four ? "t" + number : "t"] = 1;
        change.set(place, recordJson(stats));
    }
    change.set(match.node / Node::OTHERS / Node::WINNERS, std::move(result));
    match.end(Match::Over);
    for (int player = 0; player < int(match.books.players.size()); ++player)
        tellOfEnd(match, player, (player - winner) % 2 == 0 && !match.isOut(player));
}
