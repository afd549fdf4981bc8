#pragma once

#include "platform/Record.h"

/// How the player stands with the three wheels, as the server tells it.
struct DailySpinStats {
    int64_t dailySpinTimestamp = 0; ///< of the last daily spin, Unix milliseconds
    int dailySpinIndex = -1;        ///< so many have been taken: the next one's place in `di`
    int dayStreak = -1;             ///< days in a row before today
    int fbFriends = 0;
    int luckySpinIndex = -1;
    int64_t luckySpinTimestamp = 0; ///< of the last free one
    bool isDailySpinAlreadyClaimed = false;
    int bumperAvalibale = -1; ///< bumper spins that he owns
    int bumperIndex = -1;
    int luckyVideos = 0; ///< lucky spins for a video since the last free one, today

    template <class Me>
    static inline const Field<Me> fields[] = {{"dailyTimeStamp", &Me::dailySpinTimestamp},
                                              {"dailyIndex", &Me::dailySpinIndex},
                                              {"dailyStreak", &Me::dayStreak},
                                              {"spinIndex", &Me::luckySpinIndex},
                                              {"spinTimeStamp", &Me::luckySpinTimestamp},
                                              {"isDailyClaimed", &Me::isDailySpinAlreadyClaimed},
                                              {"bumperAvalibale", &Me::bumperAvalibale},
                                              {"bumperIndex", &Me::bumperIndex},
                                              {"luckyVideos", &Me::luckyVideos}};
};

/// What the videos of a day pay, one after the other.
struct Coins {
    std::vector<int> cpv;
    int totc = 0, totv = 0; ///< coins or gems, and videos

    template <class Me>
    static inline const Field<Me> fields[] = {{"cpv", &Me::cpv}, {"totc", &Me::totc}, {"totv", &Me::totv}};
};

struct RewardTimeLinePopupDetails {
    Coins coins, gems;

    template <class Me> static inline const Field<Me> fields[] = {{"coins", &Me::coins}, {"gems", &Me::gems}};
};

/// The other rewards of the day.
struct DailyBonusPojo {
    int gameLaunchRewardAmount = 0;
    struct RewardTimeLinePopupDetails RewardTimeLinePopupDetails;
    int rewardTimelinePopupVideoWatchedCountForCoins = 0, rewardTimelinePopupVideoWatchedCountForGems = 0;
    int isGameLaunchRewardActive = 0;
    bool isGameLaunchRewardClaimed = false;
    int timelineVideos = 0; ///< steps of the timeline taken today
    int64_t bonusDue = 0;   ///< when the next daily bonus is; 0 before the first
    /// When the daily spin's day ends, and the timeline's: Unix milliseconds.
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
