#pragma once

#include "platform/Controls.h"
#include "records/AssetConfig.h"
#include "shell/waiting/Loading.h"

/// How `AssetLook.qml` draws an asset. `look` is a path such as "strikers/crown", "board/teal/",
/// "discs/azure/" or "frames/neon". `portrait` is the picture inside a frame. Empty if this version has no
/// picture of the asset.
struct AssetSight {
    std::string look, portrait;
    AssetSight(int id, AssetType type);
};

/// Shows an asset and what the player can do with it: buy it, watch a video for it, or use it.
///
/// Used by small cards and by the large view. Updates itself when the player's account changes.
class AssetOffer : public Group {
public:
    /// The screen that offers the asset. In the shop, assets are sold only for money.
    enum class Place { Store, Shop };

    explicit AssetOffer(Node& parent, Place place = Place::Store);

    /// Switches to another asset.
    void Init(int id, AssetType type);
    void UpdateStatus();

    int id = -1;
    AssetType assetType = AssetType::STRIKER;
    const Place place;

    // --- The asset

    Prop<AssetCategory> category{*this, "category"};
    /// The pictures of the asset, from its `AssetSight`.
    Prop<std::string> look{*this, "look"}, portrait{*this, "portrait"};
    Text txtName{*this, "txtName"};

    // --- What the player has of the asset

    Prop<bool> inUse{*this, "inUse"}, owned{*this, "owned"};
    /// True if the player has no piece of the asset yet. In the shop, true for all assets that the player
    /// doesn't own.
    Prop<bool> locked{*this, "locked"};
    /// True for a few seconds after the player has got the asset here.
    Prop<bool> fresh{*this, "fresh"};
    /// Says where the asset can be found, and how many of its pieces the player has.
    Text txtLocked{*this, "txtLocked"}, pieces{*this, "pieces"};
    Prop<double> collected{*this, "collected"};

    // --- What the player can do. At most one of these buttons is visible.

    Button purchase{*this, "purchase"}, adsWatchBtn{*this, "adsWatchBtn"}, iapBtn{*this, "iapBtn"},
        use{*this, "use"};
    /// Price in coins or gems, number of videos left, and price in money.
    Text price{*this, "price"}, totalAds{*this, "totalAds"}, iapAmountTxt{*this, "iapAmountTxt"};
    Prop<bool> inGems{*this, "inGems"};
    Text useText{*this, "useText", "asset_use"};
    Loading adLoading{*this, "adLoading"};

    /// Called when the player has equipped the asset.
    Signal<> onUsed;

private:
    void disabled() override;

    void OnClickPurchase();
    void OnClickWatchAds();
    void OnClickIAP();
    void OnClickUse();
    void bought(int asset);
};
