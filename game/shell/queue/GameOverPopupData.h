#pragma once

#include "shell/popups/PopupManager.h"
#include "shell/queue/HomePopupData.h"

/// Creates a popup that tells the player the result of a match or contest that ended while they were away.
/// The title, message and button are translation keys. `Rank` and `EarnedOrLostCoins` replace the parameters
/// "param1" and "param2".
inline HomePopupData GameOverPopupData(std::string titleKey, std::string msg, std::string buttonKey,
                                       Reply<int> callback = {}, std::string Rank = "",
                                       std::string EarnedOrLostCoins = "") {
    return {HomePopupType::GameOver, [=](Object&) {
                auto* popups = find<PopupManager>();
                return popups ? &popups->ShowOneBtnPopup(titleKey, msg, buttonKey, callback,
                                                         {{"param1", Rank}, {"param2", EarnedOrLostCoins}})
                              : nullptr;
            }};
}
