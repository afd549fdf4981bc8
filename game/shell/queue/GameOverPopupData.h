#pragma once

#include "shell/popups/PopupUi.h"
#include "shell/queue/HomePopupData.h"

/// Returns a popup for `HomePopupQueue` with the result of a match or contest that ended while the player was
/// away. `Rank` and `EarnedOrLostCoins` are inserted into the message.
inline HomePopupData GameOverPopupData(std::string titleKey, std::string msg, std::string buttonKey,
                                       Reply<int> callback = {}, std::string Rank = "",
                                       std::string EarnedOrLostCoins = "") {
    return {HomePopupType::GameOver, [=](Object& scene) {
                auto& popup = scene.make<PopupUi>();
                popup.SetMessages2(titleKey, msg, "", buttonKey,
                                   {{"param1", Rank}, {"param2", EarnedOrLostCoins}});
                popup.ShowPopup(callback);
                return &popup;
            }};
}
