#pragma once

#include "platform/Controls.h"
#include "records/AssetConfig.h"
#include "shell/waiting/Loading.h"

/// The images with which `AssetLook.qml` draws an item. `look` is a path such as "strikers/crown",
/// "board/teal/", "discs/azure/" or "frames/neon". `portrait` is the picture inside a frame. Both are empty
/// if this version has no picture of the item.
struct AssetImages {
    std::string look, portrait;
    AssetImages(int id, AssetType type);
};

/// Shows an item and what the player can do with it: buy it, watch a video for it, or use it.
///
/// Used by small cards and by the large view. Updates itself when the player's account changes.
class AssetOffer : public Group {
public:
    /// The screen that offers the item: the item store, or the shop, which sells items only for money.
    enum class Seller { Store, Shop };

    explicit AssetOffer(Node& parent, Seller seller = Seller::Store);

    /// Switches to another item.
    void Init(int id, AssetType type);
    void UpdateStatus();

    int id = -1;
    AssetType assetType = AssetType::STRIKER;
    const Seller seller;

    // --- The item

    Prop<AssetCategory> category{*this, "category"};
    /// The item's picture. For frames and avatars, `portrait` is the image inside the frame `look`.
    Prop<std::string> look{*this, "look"}, portrait{*this, "portrait"};
    Text txtName{*this, "txtName"};

    // --- What the player has of the item

    Prop<bool> inUse{*this, "inUse"}, owned{*this, "owned"};
    /// True if the player has no pieces of the item yet. For an item that is sold for money, true until the
    /// player owns it.
    Prop<bool> locked{*this, "locked"};
    /// True for a few seconds after the player has bought the item here.
    Prop<bool> fresh{*this, "fresh"};
    /// Says where the item can be found, and how many of its pieces the player has.
    Text txtLocked{*this, "txtLocked"}, pieces{*this, "pieces"};
    Prop<double> collected{*this, "collected"};

    // --- What the player can do. At most one of these buttons is visible.

    Button purchase{*this, "purchase"}, adsWatchBtn{*this, "adsWatchBtn"}, iapBtn{*this, "iapBtn"},
        use{*this, "use"};
    /// The price in coins or gems, the number of videos left to watch, and the price in money.
    Text price{*this, "price"}, totalAds{*this, "totalAds"}, iapAmountTxt{*this, "iapAmountTxt"};
    Prop<bool> inGems{*this, "inGems"};
    Text useText{*this, "useText", "asset_use"};
    Loading adLoading{*this, "adLoading"};

    /// Called when the player has equipped the item.
    Signal<> onUsed;

private:
    void disabled() override;

    void OnClickPurchase();
    void OnClickWatchAds();
    void OnClickIAP();
    void OnClickUse();
    void showBought(int boughtId);
};
