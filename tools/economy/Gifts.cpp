#include "economy/Gifts.h"

#include "economy/OwnServer.h"
#include "records/SuperShot.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ServerData.h"
#include "server/rewards/TrickShots.h"

namespace {

constexpr bool NeedsVideos = true;

/// Plays the free trick shot of the day. On average, of six such shots, one ends in the small circle, one in
/// the middle circle and two in the large circle.
void playTrickShot(OwnServer& server) {
    constexpr int Circles[] = {2, 1, 0, 0};
    auto offer = server.call("SuperShot-getSuperShot")["free"];
    auto shot = readRecord<SuperShotOffer>(offer).value();
    if (shot.status != SuperShotStatus::Done) return; // the player has already played today's shot
    // Play the free shot (type 0) so that it always misses. The reward is paid below, at random.
    server.call("SuperShot-verifySuperShot",
                {{"key", shot.data.key}, {"type", 0}, {"yaw", 180}, {"thrust", 500}});
    if (auto luck = size_t(server.random.range(0, 6)); luck < std::size(Circles))
        server.change([&](Change& change) {
            TrickShots::pay(change, server.player, shot.data.rewards[Circles[luck]]);
        });
}

} // namespace

void Gift::claim(OwnServer& server) const {
    if (customClaim) return customClaim(server);
    for (auto& arguments : calls) server.call(function, arguments);
}

// Returns everything that a player can claim without paying.
std::vector<Gift> Gift::all(const ServerData& data) {
    auto times = [](size_t count, const Json& arguments) { return std::vector<Json>(count, arguments); };
    std::vector<Json> steps;
    for (size_t step = 1; step <= data.configured->timeline.size(); ++step)
        steps.push_back({{"count", step}});

    // Each gift has a name, the server function that pays it, and the arguments of each call. "wv" means that
    // the player has watched a video.
    std::vector<Gift> gifts = {
        {"daily spin", "claimDailyBonusCoins"},
        {"lucky spin", "claimSpinsCoins"},
        {"more lucky spins", "claimSpinsCoins", NeedsVideos,
         times(size_t(data.configured->bData.videoSpins), {{"wv", 1}})},
        {"daily bonus", "onDailyBonusFunc"},
        {"welcome week", "assetStoreRelateFunctions-sevenDayReward"},
        {"timeline", "onRewardFuncTimeLine", NeedsVideos, steps},
        {"free coins", "RewardDailyBonusFunctions-onRewardTimeLinePopup", NeedsVideos,
         times(data.rewards->freeCoins.size(), {{"type", 0}})},
        {"free gems", "RewardDailyBonusFunctions-onRewardTimeLinePopup", NeedsVideos,
         times(data.rewards->freeGems.size(), {{"type", 1}})},
        {"welcome video", "RewardDailyBonusFunctions-onRewardGameLaunch", NeedsVideos},
    };
    for (int number = 1; number <= int(data.rewards->deals.size()); ++number) {
        auto& deal = data.rewards->deals[size_t(number - 1)];
        // Each deal unlocks the next one. So players who pay nothing never get beyond a deal for money.
        bool isSoldForMoney = deal.type == "iap", needsVideos = deal.type == "wv";
        if (isSoldForMoney) break;
        auto claims = times(size_t(std::max(1, deal.videosNeeded)), {{"deal", number}});
        gifts.push_back({"deal " + std::to_string(number), "LockedDealManagerFunc-onLockedDealClaimManager",
                         needsVideos, claims});
    }
    gifts.push_back({.name = "trick shot", .customClaim = playTrickShot});
    gifts.push_back({"daily tasks", "AssignTask"}); // the tasks' chests are paid at the end of the period
    return gifts;
}
