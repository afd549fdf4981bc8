#pragma once

#include "shell/popups/PopupManager.h"
#include "shell/queue/HomePopupData.h"

/// How something ended without the player: a message of three terms, whose parameters "param1" and "param2"
/// are the last two texts.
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
