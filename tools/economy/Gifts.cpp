#include "economy/Gifts.h"

#include "server/ServerData.h"

std::vector<Gift> Gift::all(const ServerData& data) {
    auto times = [](size_t count, const Json& arguments) { return std::vector<Json>(count, arguments); };
    std::vector<Json> steps;
    for (size_t step = 1; step <= data.timeline.size(); ++step) steps.push_back({{"count", step}});

    std::vector<Gift> gifts = {
        {"daily spin", "claimDailyBonusCoins"},
        {"lucky spin", "claimSpinsCoins"},
        {"more lucky spins", "claimSpinsCoins", true, times(size_t(data.configured.bData.nv), {{"wv", 1}})},
        {"daily bonus", "onDailyBonusFunc"},
        {"welcome week", "assetStoreRelateFunctions-sevenDayReward"},
        {"timeline", "onRewardFuncTimeLine", true, steps},
        {"free coins", "RewardDailyBonusFunctions-onRewardTimeLinePopup", true,
         times(data.rewards.freeCoins.size(), {{"type", 0}})},
        {"free gems", "RewardDailyBonusFunctions-onRewardTimeLinePopup", true,
         times(data.rewards.freeGems.size(), {{"type", 1}})},
        {"welcome video", "RewardDailyBonusFunctions-onRewardGameLaunch", true},
    };
    for (int number = 1; number <= int(data.rewards.deals.size()); ++number) {
        auto& deal = data.rewards.deals[size_t(number - 1)];
        if (deal.t == "iap") break;
        gifts.push_back({"deal " + std::to_string(number), "LockedDealManagerFunc-onLockedDealClaimManager",
                         deal.t == "wv", times(size_t(std::max(1, deal.nv)), {{"deal", number}})});
    }
    return gifts;
}
