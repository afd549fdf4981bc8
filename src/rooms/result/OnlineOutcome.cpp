#include "rooms/result/OnlineOutcome.h"

OnlineOutcome onlineOutcome(const WinnerNode& winner, const Users_Node& users, int ownSeat, int winnerSeat,
                            bool fourSeats, int privateType) {
    OnlineOutcome outcome{.winAmount = winner.winAmount[0]};
    outcome.hasWon = winnerSeat >= 0 && (fourSeats ? winnerSeat % 2 == ownSeat % 2 : winnerSeat == ownSeat);

    outcome.isPrivate = users.isPrivateMatch == 1 || privateType == 1;

    auto add = [&](int seat, bool hasWon) {
        int key = fourSeats ? seat : seat / 2;
        auto& side = hasWon ? outcome.winners : outcome.losers;
        auto user = users.player(key);
        auto stats = user.stats ? user.stats->multiplayerStats : MultiplayerStats_Node();
        if (side.players.empty() && !outcome.isPrivate) side.streak = stats.streak + hasWon;
        side.players.push_back(
            {.seat = seat,
             .key = key,
             .hasLeft = fourSeats ? winner.Left[size_t(key)] == 1 : !hasWon && winner.t == 1,
             .name = user.name,
             .avatarid = user.avatarid,
             .countryid = user.countryid,
             .level = stats.level});
    };
    // The two sides take turns round the board.
    for (int place = 0, all = fourSeats ? 4 : 2; place < all; ++place)
        add((ownSeat + place * 4 / all) % 4, outcome.hasWon == (place % 2 == 0));

    if (!outcome.hasWon) return outcome;
    auto own = size_t(outcome.winners.players.front().key);
    if (!outcome.isPrivate) outcome.winXP = winner.winXP[fourSeats ? own : 0];
    outcome.levelXp = fourSeats ? winner.levelXps[own] : winner.levelXp;
    outcome.winnerLevel = fourSeats ? winner.winnerLevels[own] : winner.winnerLevel;
    return outcome;
}
