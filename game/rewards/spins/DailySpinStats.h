#pragma once

#include "platform/Record.h"

/// The player's state for the three prize wheels, as the server sends it.
struct DailySpinStats {
    int64_t dailySpinTimestamp = 0; ///< time of the last daily spin, Unix milliseconds
    int dailySpinIndex = -1;        ///< daily spins taken; selects the next result in `di`
    int dayStreak = -1;             ///< days in a row before today
    int fbFriends = 0;
    int luckySpinIndex = -1;
    int64_t luckySpinTimestamp = 0; ///< time of the last free lucky spin
    bool isDailySpinAlreadyClaimed = false;
    int bumperAvalibale = -1; ///< number of bumper spins that the player owns
    int bumperIndex = -1;
    int luckyVideos = 0;   ///< lucky spins taken for videos today, since the last free one
    int64_t dailyEnds = 0; ///< when the daily spin is available again, in Unix milliseconds

    template <class Me>
    static inline const Field<Me> fields[] = {{"dailyTimeStamp", &Me::dailySpinTimestamp},
                                              {"dailyIndex", &Me::dailySpinIndex},
                                              {"dailyStreak", &Me::dayStreak},
                                              {"spinIndex", &Me::luckySpinIndex},
                                              {"spinTimeStamp", &Me::luckySpinTimestamp},
                                              {"isDailyClaimed", &Me::isDailySpinAlreadyClaimed},
                                              {"bumperAvalibale", &Me::bumperAvalibale},
                                              {"bumperIndex", &Me::bumperIndex},
                                              {"luckyVideos", &Me::luckyVideos},
                                              {"dailyEnds", &Me::dailyEnds}};
};

/// Rewards for the videos of one day, in order.
struct Coins {
    std::vector<int> amounts;
    int totalAmount = 0, videoCount = 0; ///< total coins or gems, and number of videos

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"cpv", &Me::amounts}, {"totc", &Me::totalAmount}, {"totv", &Me::videoCount}};
};

struct RewardTimeLinePopupDetails {
    Coins coins, gems;

    template <class Me> static inline const Field<Me> fields[] = {{"coins", &Me::coins}, {"gems", &Me::gems}};
};

/// The player's state for rewards such as the daily bonus and free videos, as the server sends it.
struct DailyBonusPojo {
    int gameLaunchRewardAmount = 0;
    struct RewardTimeLinePopupDetails RewardTimeLinePopupDetails;
    int rewardTimelinePopupVideoWatchedCountForCoins = 0, rewardTimelinePopupVideoWatchedCountForGems = 0;
    int isGameLaunchRewardActive = 0;
    bool isGameLaunchRewardClaimed = false;
    int timelineVideos = 0; ///< number of timeline steps taken today
    int64_t bonusDue = 0;   ///< when the next daily bonus is available; 0 before the first
    /// When the daily spin and the rewards' timeline are available again, in Unix milliseconds.
    int64_t dailyEnds = 0, timelineEnds = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"GameLaunchRewardAmount", &Me::gameLaunchRewardAmount},
        {"RewardTimeLinePopupDetails", &Me::RewardTimeLinePopupDetails},
        {"RewardTimeLinePopupVideoWatchedCountForCoins", &Me::rewardTimelinePopupVideoWatchedCountForCoins},
        {"RewardTimeLinePopupVideoWatchedCountForGems", &Me::rewardTimelinePopupVideoWatchedCountForGems},
        {"isGameLaunchRewardActive", &Me::isGameLaunchRewardActive},
        {"isGameLaunchRewardClaimed", &Me::isGameLaunchRewardClaimed},
        {"timelineVideos", &Me::timelineVideos},
        {"bonusDue", &Me::bonusDue},
        {"dailyEnds", &Me::dailyEnds},
        {"timelineEnds", &Me::timelineEnds}};
};
