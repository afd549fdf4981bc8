#pragma once

#include "shell/popups/PopupManager.h"
#include "shell/queue/HomePopupData.h"

/// Creates a popup with the result of a match or contest that ended while the player was away. The title,
/// message and button are translation keys. `Rank` and `EarnedOrLostCoins` replace the parameters "param1"
/// and "param2" of the message.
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
