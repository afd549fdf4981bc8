#pragma once

#include "matchui/chooser/Carousel.h"
#include "matchui/chooser/ChooserAsset.h"
#include "matchui/chooser/ChooserOneOf.h"
#include "platform/TextMap.h"

struct ChosenMatch;

/// The last page before an offline match: how strong the computer plays if it does, how all looks, and Start.
class ChooserDificultyPanel : public Group {
public:
    /// For the match that the chooser builds up.
    ChooserDificultyPanel(Node& chooser, const ChosenMatch& match);

    Toggle easyBtn{*this, "easyBtn"}, mediumBtn{*this, "mediumBtn"}, hardBtn{*this, "hardBtn"};
    Text easyBtntext{*this, "easyBtntext", "EASY"}, mediumBtnText{*this, "mediumBtnText", "MEDIUM"},
        hardBtnText{*this, "hardBtnText", "HARD"};

    /// A kind of looks: it shows which one is chosen, and a tap brings that one's card to the middle.
    struct KindTab : Toggle {
        using Toggle::Toggle;
        Prop<std::string> picture{*this, "picture"};
    };
    KindTab boardTab{*this, "boardTab"}, tokensTab{*this, "tokensTab"}, strikerTab{*this, "strikerTab"};
    List<AssetItem> assets_Items{*this, "assets_Items"};
    CardScrollRect cardScrollRect{*this, "cardScrollRect"};

    Button StartBtn{*this, "StartBtn"};
    Text StartText{*this, "StartText", "START_Main_Menu"};

    void OnClickStart();
    /// Into a match, with its music. False when another screen is on its way.
    static bool LoadGamePlay(const ChosenMatch& match);
    /// Reports the choice.
    static void FireAnalytics(const ChosenMatch& match);
    /// Ends the sweep over the cards.
    void ResetAnimation() { cardScrollRect.BreakScrollToCardInTime(); }

    // --- For the cards

    bool AmSelected(OfflineAssetsType type, int id) const;
    void SetInUse(OfflineAssetsType type, int id);
    bool AmInView(const AssetItem& card) const { return assets_Items.indexOf(card) == currentInView; }

private:
    void enabled() override;
    void begin();
    void UpdateCardUI();
    void CardChanged(int index);
    /// To the card that is chosen of a kind.
    void ShowKind(OfflineAssetsType type);

    const ChosenMatch& match;
    OneOf togglesBtn{&easyBtn, &mediumBtn, &hardBtn};
    OneOf kinds{&boardTab, &tokensTab, &strikerTab}; ///< by `OfflineAssetsType`
    TextMap<int> selectedAssets;                     ///< kind to id
    bool isInitialized = false, isStarting = false;
    int currentInView = 0;
};
