#include "server/requests/Functions.h"

#include "server/rewards/Rewards.h"

// requests/AccountFunctions.cpp
Function onAuthentication, addAndUpdateAndroidId, updateStats1, oldUserBonuss, onBuddyNumberManager;
// account/Levels.cpp, Cards.cpp
Function UpdateLevelStats, getPublicRecord;
// social/BuddyFunctions.cpp
Function addNotications, friendRequestAcceptedAndRejected;
// match/MatchFunctions.cpp
Function commandFunc4p, PowerupUsed, giftCoinsDeduction, Emoji_sendFun, grantsNothing;
// match/Calls.cpp
Function callTicket;

// store/AssetFunctions.cpp
Function getAssetsConfigData, getUserAssetsData, purchaseAsset, onAssetsUse;
// store/Products.cpp
Function isSoldAsShown, InAppPurchaseHandler;

// competition/Leagues.cpp
Function leagueJoin, leagueRewardClaim, syncLeagueCoins;

// rewards/Wheels.cpp
Function isDailyBonusAvialable, claimDailyBonusCoins, claimSpinsCoins, claimBumberSpinCoins;
// rewards/Videos.cpp
Function onRewardTimeLinePopup, onRewardGameLaunch, onRewardFuncTimeLine, onDailyBonusFunc;
// rewards/Chests.cpp
Function getUserChestData, startUnlockingChest, reduceTimeOfChestUnlocking, purchaseChestAndChangeState,
    claimChest;
// rewards/Tasks.cpp
Function AssignTask, ClaimTask, ClaimGroup, UnlockTask;
// rewards/TrickShots.cpp
Function getSuperShot, checkAvailablePaidSuperShot, verifySuperShot;
// rewards/HotWheelLobbies.cpp
Function joinWheel, isHotWheelActive;
// rewards/WelcomeWeek.cpp, Deals.cpp, Piggy.cpp
Function sevenDayReward, onLockedDealRequestManager, onLockedDealClaimManager, onPiggyRequestManager;

/// Wraps a function that pays a reward, so that each claim is paid only once. A client repeats a claim if the
/// answer hasn't arrived.
template <Function& pay> Json payOnce(Change& change, const Caller& caller, const Json& arguments) {
    return Rewards::payOnce(pay, change, caller, arguments);
}

Function* findFunction(std::string_view name) {
    static constexpr std::pair<std::string_view, Function*> functions[] = {
        {"onAuthentication", onAuthentication},
        {"addAndUpdateAndroidId", addAndUpdateAndroidId},
        {"updateStats1", updateStats1},
        {"oldUserBonuss", oldUserBonuss},
        {"onBuddyNumberManager", onBuddyNumberManager},
        {"UpdateLevelStats", UpdateLevelStats},
        {"addNotications", addNotications},
        {"friendRequestAcceptedAndRejected", friendRequestAcceptedAndRejected},
        {"getPublicRecord", getPublicRecord},
        {"callTicket", callTicket},
        {"MatchRequestFunctions-commandFunc4p", commandFunc4p},
        {"PowerupUsed", payOnce<PowerupUsed>},
        {"giftCoinsDeduction", giftCoinsDeduction},
        {"Emoji_sendFun", Emoji_sendFun},
        {"assetStoreRelateFunctions-getAssetsConfigData", getAssetsConfigData},
        {"assetStoreRelateFunctions-getUserAssetsData", getUserAssetsData},
        {"assetStoreRelateFunctions-purchaseAsset", payOnce<purchaseAsset>},
        {"assetStoreRelateFunctions-onAssetsUse", onAssetsUse},
        {"isSoldAsShown", isSoldAsShown},
        {"InAppPurchaseHandler", InAppPurchaseHandler},
        {"RewardDailyBonusFunctions-isDailyBonusAvialable", isDailyBonusAvialable},
        {"claimDailyBonusCoins", payOnce<claimDailyBonusCoins>},
        {"claimSpinsCoins", payOnce<claimSpinsCoins>},
        {"claimBumberSpinCoins", payOnce<claimBumberSpinCoins>},
        {"RewardDailyBonusFunctions-onRewardTimeLinePopup", payOnce<onRewardTimeLinePopup>},
        {"RewardDailyBonusFunctions-onRewardGameLaunch", payOnce<onRewardGameLaunch>},
        {"onRewardFuncTimeLine", payOnce<onRewardFuncTimeLine>},
        {"onDailyBonusFunc", payOnce<onDailyBonusFunc>},
        {"assetStoreRelateFunctions-getUserChestData", getUserChestData},
        {"assetStoreRelateFunctions-startUnlockingChest", startUnlockingChest},
        {"assetStoreRelateFunctions-reduceTimeOfChestUnlocking", payOnce<reduceTimeOfChestUnlocking>},
        {"assetStoreRelateFunctions-purchaseChestAndChangeState", purchaseChestAndChangeState},
        {"assetStoreRelateFunctions-claimChest", claimChest},
        {"assetStoreRelateFunctions-sevenDayReward", sevenDayReward},
        {"LockedDealManagerFunc-onLockedDealRequestManager", onLockedDealRequestManager},
        {"LockedDealManagerFunc-onLockedDealClaimManager", payOnce<onLockedDealClaimManager>},
        {"PiggyManagerFunc-onPiggyRequestManager", onPiggyRequestManager},
        {"AssignTask", AssignTask},
        {"ClaimTask", payOnce<ClaimTask>},
        {"ClaimGroup", payOnce<ClaimGroup>},
        {"UnlockTask", UnlockTask},
        {"SuperShot-getSuperShot", getSuperShot},
        {"SuperShot-checkAvailablePaidSuperShot", checkAvailablePaidSuperShot},
        {"SuperShot-verifySuperShot", payOnce<verifySuperShot>},
        {"HotWheelFunc-joinWheel", joinWheel},
        {"HotWheelFunc-isHotWheelActive", isHotWheelActive},
        {"leagueManagerFunc-leagueJoin", leagueJoin},
        {"leagueManagerFunc-leagueRewardClaim", payOnce<leagueRewardClaim>},
        {"leagueManagerFunc-syncLeagueCoins", syncLeagueCoins},
        // Clients report events of a match with these functions. The server ignores the reports, because it
        // follows each match itself.
        {"gameXpGiven", grantsNothing},
        {"gameStartBot", grantsNothing},
        {"botGameOver", grantsNothing},
        {"userLeftBot", grantsNothing},
    };
    for (auto [functionName, function] : functions)
        if (functionName == name) return function;
    return nullptr;
}
