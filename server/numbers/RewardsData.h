#pragma once

#include "records/ChestSlotConfig.h"
#include "records/LockedDealsData.h"

/// rewards.json: what players are given, when, and how much of it. The wheels, the timeline and the daily
/// bonus stand in the configuration, since games show them too.
struct RewardsData {
    /// Whose midnight begins the day of a count: "player" or "UTC".
    struct Midnights {
        std::string dailySpin, welcomeWeek, gameLaunch, freeSeries, timeline, luckyVideos;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"dailySpin", &Me::dailySpin},   {"welcomeWeek", &Me::welcomeWeek},
            {"gameLaunch", &Me::gameLaunch}, {"freeSeries", &Me::freeSeries},
            {"timeline", &Me::timeline},     {"luckyVideos", &Me::luckyVideos}};
    } midnights;

    int gameLaunch = 0; ///< coins for a video that welcomes the player; 0: none does
    /// What the videos of a day pay, one after the other.
    std::vector<int> freeCoins, freeGems;
    std::vector<int> welcomeWeek; ///< assets, one a day

    std::vector<DealsData> deals; ///< three, as a new player finds them

    struct Bank {
        int full = 0;        ///< coins
        std::string product; ///< breaks it

        template <class Me>
        static inline const Field<Me> fields[] = {{"full", &Me::full}, {"product", &Me::product}};
    };
    /// Two, one after the other. A match adds so many hundredths of its fee.
    std::vector<Bank> banks;
    int bankShare = 0;

    struct Chest {
        ChestSlotConfig config; ///< as it is when it has been won, but for its pieces
        int assets = 0;         ///< of so many it has pieces
        ChestRewardRange pieces;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"chest", &Me::config}, {"assets", &Me::assets}, {"pieces", &Me::pieces}};
    };
    TextMap<Chest> chests; ///< by their kinds: "p", "e", "m", "gm"

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"midnights", &Me::midnights}, {"gameLaunch", &Me::gameLaunch},   {"freeCoins", &Me::freeCoins},
        {"freeGems", &Me::freeGems},   {"welcomeWeek", &Me::welcomeWeek}, {"deals", &Me::deals},
        {"banks", &Me::banks},         {"bankShare", &Me::bankShare},     {"chests", &Me::chests}};
};
