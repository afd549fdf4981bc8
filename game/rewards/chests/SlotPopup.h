#pragma once

#include "records/ChestSlotConfig.h"
#include "rewards/chests/ChestCities.h"
#include "shared/time/Countdown.h"
#include "shell/popups/PopupAnimation.h"
#include "shell/waiting/Loading.h"

/// Popup for a chest that isn't unlocked yet.
///
/// Shows where the chest was won, what it can contain, how long the unlocking takes, and how to shorten that.
/// The popup closes when the chest is ready, or after the last video that shortens the unlocking.
class SlotPopup : public PopupAnimation {
public:
    explicit SlotPopup(int slot);

    Text BetName{*this, "BetName"};
    CityProp city{*this, "city"};
    Text chestName{*this, "chestName"};
    Prop<std::string> chestType{*this, "chestType"};
    /// The amounts that the chest can contain, such as "200 - 600".
    Text CoinGem{*this, "CoinGem"}, GemsTxt{*this, "GemsTxt"}, AssetPiece{*this, "AssetPiece"};
    List<ChestFind> finds{*this, "finds"};
    Prop<bool> isUnlocking{*this, "isUnlocking"};
    Text Opentime{*this, "Opentime"};

    Button UnclockBtn{*this, "UnclockBtn"}, AdsButton{*this, "AdsButton"}, PurchaseBtn{*this, "PurchaseBtn"},
        closeBtn{*this, "closeBtn"};
    Text unlockText{*this, "unlockText", "Unlock"}, ReduceTime{*this, "ReduceTime"},
        openNow{*this, "openNow", "Open_now"}, purchaseGem{*this, "purchaseGem"};
    Loading adLoadingObj{*this, "adLoadingObj"};

private:
    void frame() override;
    void InitSlot_OnPopup(const ChestSlotConfig& chest);
    void EnableBtn_OnStatus();
    void openSlot_withPurchase();

    const int SlotId;
    int chestNumber = 0, videosLeft = 0;
    SecondHand secondHand;
};
