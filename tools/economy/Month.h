#pragma once

#include "shared/BetRooms.h"

#include <array>
#include <cstdint>

struct ServerData;

/// What kind of player somebody is.
struct Habits {
    int wins = 50;                     ///< of a hundred matches
    int matches = 5;                   ///< a day; 0 for who comes only for what is free
    bool watchesVideos = false;        ///< all that bring something, every day
    std::optional<int64_t> coins = {}; ///< that he begins with, in place of a new player's
    static constexpr int Bets = 10;    ///< on the hot wheel every evening, of who bets there
    std::optional<int> stake = {};     ///< which one, by its place among the wheel's
};

/// A player's first thirty days. He comes three times a day, or once for two matches if he plays more, and
/// plays where the game proposes it, takes all that is free, and spends nothing else.
struct Month {
    static constexpr int Days = 30;

    /// That of one among so many players of a kind, from the least to the most lucky in their matches.
    static Month live(const ServerData& data, const Habits& habits, int number, int players);
    /// The cities of the usual matches.
    static std::vector<BetRooms::City> citiesOf(const ServerData& data);

    struct Evening {
        int64_t coins = 0, gems = 0, level = 0;
        int64_t assets = 0; ///< that chests have unlocked
    };
    std::array<Evening, Days> evenings;
    /// Coins at its end.
    static int64_t savings(const Month& month) { return month.evenings.back().coins; }
    /// The day on which the player had three fees of a city, in the order of `citiesOf`; past the month for
    /// never.
    std::vector<int> opened;
    /// What a week in the leagues has brought.
    struct League {
        int64_t rank = 0, gems = 0;
        int64_t tier = 0; ///< that follows from it
    };
    std::vector<League> weeks;
    int idleDays = 0; ///< on which he could pay no match at all
};
