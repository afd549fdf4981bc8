/*
 * Finds the handler for a function that is called by name. The handlers are defined in other
 * source files and only declared here, so a new one needs both a declaration and a row in the
 * table.
 */
#include "server/Functions.h"

// account/AccountFunctions.cpp
Function onAuthentication, addAndUpdateAndroidId, updateStats1, oldUserBonuss, onBuddyNumberManager,
    UpdateLevelStats;
// match/MatchFunctions.cpp
Function commandFunc4p, PowerupUsed, giftCoinsDeduction, Emoji_sendFun, grantsNothing;

// store/AssetFunctions.cpp
Function getAssetsConfigData, getUserAssetsData, purchaseAsset, onAssetsUse;
// store/Products.cpp
Function InAppPurchaseHandler;

Function* findFunction(std::string_view name) {
    // `Function` is a function type, so the handlers' names decay to the pointers stored here. The
    // text is the key, not the handler's name: "MatchRequestFunctions-commandFunc4p" finds
    // `commandFunc4p`, but "commandFunc4p" finds nothing.
    static constexpr std::pair<std::string_view, Function*> functions[] = {
        {"onAuthentication", onAuthentication},
        {"addAndUpdateAndroidId", addAndUpdateAndroidId},
        {"updateStats1", updateStats1},
        {"oldUserBonuss", oldUserBonuss},
        {"onBuddyNumberManager", onBuddyNumberManager},
        {"UpdateLevelStats", UpdateLevelStats},
        {"MatchRequestFunctions-commandFunc4p", commandFunc4p},
        {"PowerupUsed", PowerupUsed},
        {"giftCoinsDeduction", giftCoinsDeduction},
        {"Emoji_sendFun", Emoji_sendFun},
        {"assetStoreRelateFunctions-getAssetsConfigData", getAssetsConfigData},
        {"assetStoreRelateFunctions-getUserAssetsData", getUserAssetsData},
        {"assetStoreRelateFunctions-purchaseAsset", purchaseAsset},
        {"assetStoreRelateFunctions-onAssetsUse", onAssetsUse},
        {"InAppPurchaseHandler", InAppPurchaseHandler},
        // What they tell, the server sees for itself.
        {"gameXpGiven", grantsNothing},
        {"gameStartBot", grantsNothing},
        {"botGameOver", grantsNothing},
        {"userLeftBot", grantsNothing},
    };
    for (auto [known, function] : functions)
        if (known == name) return function;
    // Callers must expect null, which they also get for a known name in different case.
    return nullptr;
}
