#pragma once

#include "match/board/OfflineAssets.h"
#include "platform/Controls.h"
#include "platform/List.h"
#include "shell/waiting/Loading.h"

class ChooserDificultyPanel;

/// A card of the carousel: a cosmetic for the next offline match, with the way to get and to use it.
class AssetItem : public Row {
public:
    AssetItem(const CarromAssets& item, ChooserDificultyPanel& panel);

    const CarromAssets& item;
    Prop<OfflineAssetsType> piece{*this, "piece", item.Type};
    Prop<std::string> picture{*this, "picture"};
    Prop<CarromAssets::State> state{*this, "state"};
    Button useBtn{*this, "useBtn"}, AdsBtn{*this, "AdsBtn"};
    /// Videos that are still needed.
    Text addCounterText{*this, "addCounterText"};
    /// A video is being fetched.
    Loading adLoadingObj{*this, "adLoadingObj"};

    /// Another card came into view, or was chosen.
    void OnSelected();

private:
    void ShowRewardedAd();

    ChooserDificultyPanel& panel;
};
