#pragma once

#include "match/striker/StrikerQualities.h"
#include "shell/popups/PagedPopup.h"
#include "store/page/AssetOffer.h"

/// Boards, strikers and frames that are sold for money, for some days: a page for each that the player
/// doesn't have.
class DirectAssetSale : public PagedPopup {
public:
    DirectAssetSale();

    /// Whether there is anything to sell him now.
    static bool isOnOffer();
    /// Also whether he hasn't looked at it today.
    static bool isNews();

    struct Panel : Row {
        AssetOffer offer{*this, AssetOffer::Place::Shop};
        Text kind{*this, "kind"};
        StrikerQualities qualities{*this};
    };

    Text title{*this, "title", "asset_special_offer"}, remainingTime{*this, "remainingTime"};
    List<Panel> panels{*this, "panels"};
    /// To the shop's coins.
    Button shopBtn{*this, "shopBtn"}, closeBtn{*this, "closeBtn"};
    Text shopTxt{*this, "shopTxt", "Shop"};

private:
    int pageCount() const override { return int(panels.size()); }
    void HandleAllDASViews();
    /// What is out of sight can't be pressed.
    void lockOthers();
    void OnclickBuyNowBtn();
};
