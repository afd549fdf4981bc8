#pragma once

#include "match/striker/StrikerQualities.h"
#include "shell/popups/PagedPopup.h"
#include "store/page/AssetOffer.h"

/// Popup with boards, strikers and frames that are sold for money for a few days. Each item that the player
/// doesn't own has a page.
class DirectAssetSale : public PagedPopup {
public:
    DirectAssetSale();

    /// True if there is an item on sale that the player can buy.
    static bool isOnOffer();
    /// True if there are items on sale, and the player hasn't looked at them today.
    static bool isUnseen();

    struct Panel : Row {
        AssetOffer offer{*this, AssetOffer::Seller::Shop};
        Text kind{*this, "kind"};
        StrikerQualities qualities{*this};
    };

    Text title{*this, "title", "asset_special_offer"}, remainingTime{*this, "remainingTime"};
    List<Panel> panels{*this, "panels"};
    Button shopBtn{*this, "shopBtn"}, closeBtn{*this, "closeBtn"};
    Text shopTxt{*this, "shopTxt", "Shop"};

private:
    int pageCount() const override { return int(panels.size()); }
    void HandleAllDASViews();
    /// Disables the buttons of all pages that aren't visible.
    void disableHiddenPages();
    void OnclickBuyNowBtn();
};
