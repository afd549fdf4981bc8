/*
 * Lists the popups that reward watched videos as named rows, whose functions set up the daily
 * status and the ads before they make the popup. The order matters, because the status comes from
 * the shared `dailySpins()`, not from an argument.
 */
#include "FakeAds.h"
#include "app/ScreenRows.h"
#include "rewards/offers/AddPopUpHandler.h"
#include "rewards/offers/FreeCoinGemsPopUp.h"
#include "rewards/spins/DailySpinManager.h"

namespace {

/// Sets how many videos the player can still watch for coins and for gems.
void setVideosLeft(int coinVideos, int gemVideos) {
    app().make<FakeAds>();
    DailyBonusPojo status{.gameLaunchRewardAmount = 25000, .isGameLaunchRewardActive = 1};
    status.RewardTimeLinePopupDetails = {.coins = {.amounts = {1500, 2500, 5000}, .videoCount = coinVideos},
                                         .gems = {.amounts = {5, 10, 20}, .videoCount = gemVideos}};
    dailySpins().dailyBonusStatus = status;
}

const ScreenRows offersScreens{
    {"AddPopUpHandler",
     [] {
         setVideosLeft(3, 3);
         app().make<AddPopUpHandler>();
     }},
    {"FreeCoinGemsPopUp",
     [] {
         setVideosLeft(3, 3);
         app().make<FreeCoinGemsPopUp>();
     }},
    {"FreeCoinGemsPopUp/Gems",
     [] {
         // No coin videos are left, so only the gems have videos to offer.
         setVideosLeft(0, 3);
         app().make<FreeCoinGemsPopUp>();
     }},
};

} // namespace
