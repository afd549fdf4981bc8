#pragma once

#include "match/board/OfflineAssets.h"
#include "platform/Controls.h"
#include "platform/List.h"

class ChooserDificultyPanel;

/// A card of the carousel: a cosmetic for the next offline match, with the way to get and to use it.
class AssetItem : public Row {
public:
    AssetItem(const CarromAssets& item, ChooserDificultyPanel& panel);

    const CarromAssets& item;
    Prop<std::string> picture{*this, "picture", item.picture};
    Prop<int> state{*this, "state", CarromAssets::Locked};
    Button useBtn{*this, "useBtn"}, AdsBtn{*this, "AdsBtn"};
    /// Videos that are still needed.
    Text addCounterText{*this, "addCounterText"};
    /// A video is being fetched.
    Prop<bool> adLoadingObj{*this, "adLoadingObj", false};

    /// It came into view, or another one was chosen.
    void OnSelected();

private:
    bool isInView() const;
    void OnClickAd();
    void ShowRewardedAd();

    ChooserDificultyPanel& panel;
};
