#include "server/Functions.h"

// account/AccountFunctions.cpp
Function onAuthentication, addAndUpdateAndroidId, updateStats1, oldUserBonuss, onBuddyNumberManager,
    UpdateLevelStats;

Function* findFunction(std::string_view name) {
    static constexpr std::pair<std::string_view, Function*> functions[] = {
        {"onAuthentication", onAuthentication},
        {"addAndUpdateAndroidId", addAndUpdateAndroidId},
        {"updateStats1", updateStats1},
        {"oldUserBonuss", oldUserBonuss},
        {"onBuddyNumberManager", onBuddyNumberManager},
        {"UpdateLevelStats", UpdateLevelStats},
    };
    for (auto [known, function] : functions)
        if (known == name) return function;
    return nullptr;
}
