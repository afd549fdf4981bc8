#pragma once

#include "platform/List.h"
#include "store/page/AssetOffer.h"

/// An asset in a grid of cards. A press on its picture shows it large.
class AssetCard : public Row {
public:
    explicit AssetCard(AssetOffer::Place place = AssetOffer::Place::Store);

    void Init(int id, AssetType type);

    Button card{*this, "card"};
    AssetOffer offer;
    /// The player has got it elsewhere, and hasn't seen it here yet.
    Prop<bool> isNew{*this, "isNew"};
    /// Its picture is made, and stays. Who shows many makes one after the other.
    Prop<bool> drawn{*this, "drawn", true};

private:
    void OnClickCard();
};
