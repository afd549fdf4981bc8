#pragma once

#include "platform/List.h"
#include "store/page/AssetOffer.h"

/// A card for an item in a grid. Pressing its picture opens a large view.
class AssetCard : public Row {
public:
    explicit AssetCard(AssetOffer::Seller seller = AssetOffer::Seller::Store);

    void Init(int id, AssetType type);

    Button card{*this, "card"};
    AssetOffer offer;
    /// True if a chest has unlocked the item, until the player has seen it on this page.
    Prop<bool> isNew{*this, "isNew"};
    /// True once the card's picture has been created. Screens with many cards create only one picture in each
    /// frame, so that no frame takes too long.
    Prop<bool> drawn{*this, "drawn", true};

private:
    void OnClickCard();
};
