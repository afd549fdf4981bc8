#pragma once

#include "platform/Record.h"

#include <map>

/// One step of the timeline of rewards, parsed from a text "amount~currency~status~picture".
struct RewardPojo {
    std::string key, noOfUnits, itemType, status, imageType;

    bool isGems() const { return itemType == "g"; }
    bool isShown() const { return status == "1"; }
    /// Returns the path of the step's picture. Empty if `imageType` isn't the number of a picture.
    std::string picture() const;
};

/// The configured steps of the rewards' timeline for one day, from "r1" to "r8".
struct RewardConfig {
    static constexpr int Steps = 8;

    std::array<std::string, Steps> stepTexts;

    static RewardPojo ToRewardPojo(const std::string& key, const std::string& text);
    std::map<std::string, RewardPojo> ToDictionary() const;

    template <class Me>
    static inline const Field<Me> fields[] = {{"r1", &Me::stepTexts, 0}, {"r2", &Me::stepTexts, 1},
                                              {"r3", &Me::stepTexts, 2}, {"r4", &Me::stepTexts, 3},
                                              {"r5", &Me::stepTexts, 4}, {"r6", &Me::stepTexts, 5},
                                              {"r7", &Me::stepTexts, 6}, {"r8", &Me::stepTexts, 7}};
};
