#pragma once

#include "shell/popups/PagedPopup.h"
#include "shell/waiting/Loading.h"

/// Boards, strikers and frames that are sold for money, for some days: a page for each that the player doesn't
/// have.
class DirectAssetSale : public PagedPopup {
public:
    DirectAssetSale();

    /// Whether there is anything to sell him now.
    static bool isOnOffer();

    struct Panel : Row {
        explicit Panel(int asset) : asset(asset) {}

        const int asset;
        /// An `AssetType`, and its name among the pictures of its kind.
        Prop<int> type{*this, "type"};
        Prop<std::string> look{*this, "look"};
        /// Who would wear it, where it is a frame.
        Prop<std::string> portrait{*this, "portrait"};
        Text assetName{*this, "assetName"}, kindTxt{*this, "kindTxt"};
        Button buyBtn{*this, "buyBtn"};
        Text priceTxt{*this, "priceTxt"};
        Loading loading{*this, "loading"};
    };

    Text title{*this, "title", "asset_sale"}, remainingTime{*this, "remainingTime"};
    List<Panel> panels{*this, "panels"};
    /// To the same ones in the shop.
    Button shopBtn{*this, "shopBtn"}, closeBtn{*this, "closeBtn"};
    Text shopTxt{*this, "shopTxt", "see_in_shop"};

private:
    int pageCount() const override { return int(panels.size()); }
    void HandleAllDASViews();
    void SetPriceToAllTxts();
    void OnClickIAP(Panel& panel);
    void OnclickBuyNowBtn();
};
