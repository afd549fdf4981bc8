/*
 * Parses the configured step texts into records keyed by step and picks the picture for each.
 */
#include "rewards/timeline/RewardConfig.h"

#include "platform/Numbers.h"

#include <sstream>

std::string RewardPojo::picture() const {
    constexpr int CoinPictures = 6, PictureCount = 10;
    int number = numberOf<int>(imageType).value_or(0);
    if (number < 1 || number > PictureCount) return "";
    // Numbers 7 to 10 are gems, counted from 1 again: 8 gives "rewards/gems-2.png".
    return number <= CoinPictures ? "rewards/coins-" + std::to_string(number) + ".png"
                                  : "rewards/gems-" + std::to_string(number - CoinPictures) + ".png";
}

RewardPojo RewardConfig::ToRewardPojo(const std::string& key, const std::string& text) {
    RewardPojo step{.key = key};
    // For example, "500~c~1~2" means 500 coins, visible, with picture 2.
    std::istringstream parts(text);
    // Missing parts leave their fields empty, and parts after the fourth are ignored.
    for (auto* part : {&step.noOfUnits, &step.itemType, &step.status, &step.imageType})
        std::getline(parts, *part, '~');
    return step;
}

std::map<std::string, RewardPojo> RewardConfig::ToDictionary() const {
    std::map<std::string, RewardPojo> steps;
    for (size_t i = 0; i < stepTexts.size(); ++i) {
        // The map sorts keys as text, so they follow the step order only while the numbers have
        // one digit.
        auto key = "r" + std::to_string(i + 1);
        steps[key] = ToRewardPojo(key, stepTexts[i]);
    }
    return steps;
}
