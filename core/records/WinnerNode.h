#pragma once

#include "platform/Record.h"

#include <array>

/// The result of an online match. The server writes this record when everything is paid. Each array has one
/// entry for each seat, "i" to "l".
struct WinnerNode {
    std::string winner_id; ///< seat letter of the winner; empty: no winner yet
    std::array<int, 4> winAmount{};
    std::array<int, 4> level{}; ///< level after the match
    std::array<int, 4> winXP{}; ///< match of two: the first entry is the winner's
    int levelXp = 0;            ///< match of two: the winner's experience before the match
    std::array<int, 4> levelXps{};
    int winnerLevel = 0; ///< match of two: the winner's level before the match
    std::array<int, 4> winnerLevels{};
    std::string chest; ///< match of two: type of the won chest, "p", "e", "m" or "gm"
    std::array<std::string, 4> chests;
    int opponentLeft = 0;          ///< 1: the opponent left
    std::array<int, 4> hasLeft{};  ///< match of four: 1 if the seat's player left
    std::array<int, 4> isUnpaid{}; ///< 1: this player has already won the most coins allowed in a day
    std::array<long long, 4> leagueCoins{}; ///< coins that count for the league
    std::array<int, 4> currentXP{};         ///< experience after the match; match of two: as in `winXP`

    // clang-format off
    template <class Me>
    static inline const Field<Me> fields[] = {
        {"w1", &Me::winner_id},
        {"c1", &Me::winAmount, 0}, {"c2", &Me::winAmount, 1}, {"c3", &Me::winAmount, 2}, {"c4", &Me::winAmount, 3},
        {"l1", &Me::level, 0}, {"l2", &Me::level, 1}, {"l3", &Me::level, 2}, {"l4", &Me::level, 3},
        {"x1", &Me::winXP, 0}, {"x2", &Me::winXP, 1}, {"x3", &Me::winXP, 2}, {"x4", &Me::winXP, 3},
        {"lx", &Me::levelXp},
        {"lx1", &Me::levelXps, 0}, {"lx2", &Me::levelXps, 1}, {"lx3", &Me::levelXps, 2}, {"lx4", &Me::levelXps, 3},
        {"ll", &Me::winnerLevel},
        {"ll1", &Me::winnerLevels, 0}, {"ll2", &Me::winnerLevels, 1}, {"ll3", &Me::winnerLevels, 2}, {"ll4", &Me::winnerLevels, 3},
        {"chest", &Me::chest},
        {"chest1", &Me::chests, 0}, {"chest2", &Me::chests, 1}, {"chest3", &Me::chests, 2}, {"chest4", &Me::chests, 3},
        {"t", &Me::opponentLeft},
        {"t1", &Me::hasLeft, 0}, {"t2", &Me::hasLeft, 1}, {"t3", &Me::hasLeft, 2}, {"t4", &Me::hasLeft, 3},
        {"n1", &Me::isUnpaid, 0}, {"n2", &Me::isUnpaid, 1}, {"n3", &Me::isUnpaid, 2}, {"n4", &Me::isUnpaid, 3},
        {"E1", &Me::leagueCoins, 0}, {"E2", &Me::leagueCoins, 1}, {"E3", &Me::leagueCoins, 2}, {"E4", &Me::leagueCoins, 3},
        {"cx1", &Me::currentXP, 0}, {"cx2", &Me::currentXP, 1}, {"cx3", &Me::currentXP, 2}, {"cx4", &Me::currentXP, 3},
    };
    // clang-format on
};
