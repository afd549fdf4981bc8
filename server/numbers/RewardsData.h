#pragma once

#include "records/ChestSlotConfig.h"
#include "records/LockedDealsData.h"

/// rewards.json: the rewards for players, and when they get them. The wheels, the timeline and the daily
/// bonus are in configuration.json, because clients need their numbers, too.
struct RewardsData {
    /// When the day of each reward begins: at midnight in the player's time zone ("player"), or at midnight
    /// UTC ("UTC").
    struct Midnights {
        std::string dailySpin, welcomeWeek, gameLaunch, freeSeries, timeline, luckyVideos;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"dailySpin", &Me::dailySpin},   {"welcomeWeek", &Me::welcomeWeek},
            {"gameLaunch", &Me::gameLaunch}, {"freeSeries", &Me::freeSeries},
            {"timeline", &Me::timeline},     {"luckyVideos", &Me::luckyVideos}};
    } midnights;

    int gameLaunch = 0; ///< coins for watching a video at the start of the app; 0 switches this off
    /// Rewards for the videos of a day, from the first to the last.
    std::vector<int> freeCoins, freeGems;
    std::vector<int> welcomeWeek; ///< ids of the items, one for each day

    std::vector<DealsData> deals; ///< the three deals, in the state in which a new player gets them

    struct Bank {
        int capacity = 0;    ///< coins in a full piggy bank
        std::string product; ///< the product that opens the bank

        template <class Me>
        static inline const Field<Me> fields[] = {{"full", &Me::capacity}, {"product", &Me::product}};
    };
    /// The two piggy banks, which are filled one after the other. A match adds `bankShare` percent of its
    /// fee.
    std::vector<Bank> banks;
    int bankShare = 0;

    struct Chest {
        ChestSlotConfig config; ///< a newly won chest, without its pieces
        int assetCount = 0;     ///< number of different items in the chest
        ChestRewardRange pieces;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"chest", &Me::config}, {"assets", &Me::assetCount}, {"pieces", &Me::pieces}};
    };
    TextMap<Chest> chests; ///< by their kinds: "p", "e", "m", "gm"

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"midnights", &Me::midnights}, {"gameLaunch", &Me::gameLaunch},   {"freeCoins", &Me::freeCoins},
        {"freeGems", &Me::freeGems},   {"welcomeWeek", &Me::welcomeWeek}, {"deals", &Me::deals},
        {"banks", &Me::banks},         {"bankShare", &Me::bankShare},     {"chests", &Me::chests}};
};
