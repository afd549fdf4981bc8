#pragma once

#include "platform/Controls.h"
#include "records/AssetConfig.h"
#include "shell/waiting/Loading.h"

/// What `AssetLook.qml` draws of an asset: "strikers/crown", "board/teal/", "discs/azure/" or "frames/neon",
/// and whose portrait is in the frame. Empty where this version has no picture of it.
struct AssetSight {
    std::string look, portrait;
    AssetSight(int id, AssetType type);
};

/// What a player sees of an asset and can do about it, on a card as well as large: how it looks, and the one
/// control that fits how he stands with it. It follows his account by itself.
class AssetOffer : public Group {
public:
    /// In the shop only money buys.
    enum class Place { Store, Shop };

    explicit AssetOffer(Node& parent, Place place = Place::Store);

    /// Shows another asset.
    void Init(int id, AssetType type);
    void UpdateStatus();

    int id = -1;
    AssetType assetType = AssetType::STRIKER;
    const Place place;

    // --- What it is

    Prop<AssetCategory> category{*this, "category"};
    /// Its `AssetSight`.
    Prop<std::string> look{*this, "look"}, portrait{*this, "portrait"};
    Text txtName{*this, "txtName"};

    // --- How the player stands with it

    Prop<bool> inUse{*this, "inUse"}, owned{*this, "owned"};
    /// He has nothing of it yet; in the shop, whatever isn't his.
    Prop<bool> locked{*this, "locked"};
    /// He has just got it here.
    Prop<bool> fresh{*this, "fresh"};
    /// Where it can be found, and how many of its pieces he has.
    Text txtLocked{*this, "txtLocked"}, pieces{*this, "pieces"};
    Prop<double> collected{*this, "collected"};

    // --- What he can do: one of these, or nothing

    Button purchase{*this, "purchase"}, adsWatchBtn{*this, "adsWatchBtn"}, iapBtn{*this, "iapBtn"},
        use{*this, "use"};
    /// The price in coins or gems; the videos left; the price in money.
    Text price{*this, "price"}, totalAds{*this, "totalAds"}, iapAmountTxt{*this, "iapAmountTxt"};
    Prop<bool> inGems{*this, "inGems"};
    Text useText{*this, "useText", "asset_use"};
    Loading adLoading{*this, "adLoading"};

    /// He has put it on.
    Signal<> onUsed;

private:
    void disabled() override;

    void OnClickPurchase();
    void OnClickWatchAds();
    void OnClickIAP();
    void OnClickUse();
    void bought(int asset);
};
