#pragma once

#include "match/board/OfflineAssets.h"
#include "platform/Controls.h"
#include "platform/List.h"
#include "shell/waiting/Loading.h"

class ChooserDificultyPanel;

/// A card in the carousel: a cosmetic item for the next offline match, with buttons to unlock and to use it.
class AssetItem : public Row {
public:
    AssetItem(const CarromAssets& item, ChooserDificultyPanel& panel);

    const CarromAssets& item;
    Prop<OfflineAssetsType> piece{*this, "piece", item.Type};
    Prop<std::string> picture{*this, "picture"};
    Prop<CarromAssets::State> state{*this, "state"};
    Button useBtn{*this, "useBtn"}, AdsBtn{*this, "AdsBtn"};
    /// Number of videos that the player must still watch.
    Text addCounterText{*this, "addCounterText"};
    /// Shown while a video is being loaded.
    Loading adLoadingObj{*this, "adLoadingObj"};

    /// Updates the card, because another card was selected or another item is in use.
    void OnSelected();

private:
    void ShowRewardedAd();

    ChooserDificultyPanel& panel;
};
