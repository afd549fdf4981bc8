#pragma once

#include "shared/BetRooms.h"

#include <array>
#include <cstdint>

struct ServerData;

/// The habits of a kind of player.
struct Habits {
    int winPercent = 50;               ///< number of wins in 100 matches
    int matches = 5;                   ///< matches a day; 0 if the player only collects free rewards
    bool watchesVideos = false;        ///< watches every video that brings a reward, every day
    std::optional<int64_t> coins = {}; ///< coins at the beginning, if not those of a new player
    static constexpr int Bets = 10;    ///< number of bets on the hot wheel every evening, for players who bet
    std::optional<int> stake = {}; ///< index of the stake on the hot wheel; empty if the player doesn't bet
};

/// The first thirty days of a simulated player. The player takes all free rewards, and pays only for matches
/// and bets.
struct Month {
    static constexpr int Days = 30;

    /// Simulates one of `players` players with the same habits. The players differ in their luck, and number
    /// 0 has the least.
    static Month simulate(const ServerData& data, const Habits& habits, int number, int players);
    /// Returns the cities for online matches. A match's city sets its entry fee.
    static std::vector<BetRooms::City> citiesOf(const ServerData& data);

    struct Evening {
        int64_t coins = 0, gems = 0, level = 0;
        int64_t assets = 0; ///< assets that chests have unlocked
    };
    std::array<Evening, Days> evenings;
    /// Returns the player's coins at the end of the month.
    static int64_t finalCoins(const Month& month) { return month.evenings.back().coins; }
    /// For each city of `citiesOf`, the first day on which the player had three times the city's fee. Greater
    /// than `Days` if there was no such day.
    std::vector<int> affordableFrom;
    /// A player's result in a week of the leagues.
    struct League {
        int64_t rank = 0, gems = 0;
        int64_t tier = 0; ///< the player's new tier
    };
    std::vector<League> weeks;
    int idleDays = 0; ///< days on which the player couldn't pay for any match
};
