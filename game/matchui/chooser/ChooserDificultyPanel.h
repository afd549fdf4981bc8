#pragma once

#include "matchui/chooser/Carousel.h"
#include "matchui/chooser/ChooserAsset.h"
#include "matchui/chooser/ChooserOneOf.h"
#include "platform/TextMap.h"

struct ChosenMatch;

/// The last page before an offline match. The player chooses the computer's strength and the look of the
/// board, and starts the match.
class ChooserDificultyPanel : public Group {
public:
    /// `match` is the match that the player is setting up.
    ChooserDificultyPanel(Node& chooser, const ChosenMatch& match);

    Toggle easyBtn{*this, "easyBtn"}, mediumBtn{*this, "mediumBtn"}, hardBtn{*this, "hardBtn"};
    Text easyBtntext{*this, "easyBtntext", "EASY"}, mediumBtnText{*this, "mediumBtnText", "MEDIUM"},
        hardBtnText{*this, "hardBtnText", "HARD"};

    /// A tab for boards, tokens or strikers. It shows the item in use, and a tap scrolls to the card of that
    /// item.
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
    /// Starts the match and its music. Returns false if another screen is already being opened.
    static bool LoadGamePlay(const ChosenMatch& match);
    /// Logs the chosen match in the developers' analytics.
    static void FireAnalytics(const ChosenMatch& match);
    /// Ends the automatic scrolling over all cards.
    void ResetAnimation() { cardScrollRect.BreakScrollToCardInTime(); }

    // --- Called by the cards

    bool AmSelected(OfflineAssetsType type, int id) const;
    void SetInUse(OfflineAssetsType type, int id);
    bool AmInView(const AssetItem& card) const { return assets_Items.indexOf(card) == currentInView; }

private:
    void enabled() override;
    void initialize();
    void UpdateCardUI();
    void CardChanged(int index);
    /// Scrolls to the card of the item in use, for this kind of items.
    void ShowKind(OfflineAssetsType type);

    const ChosenMatch& match;
    ToggleGroup togglesBtn{&easyBtn, &mediumBtn, &hardBtn};
    ToggleGroup kindTabs{&boardTab, &tokensTab, &strikerTab}; ///< indexes are those of `OfflineAssetsType`
    TextMap<int> selectedAssets;                              ///< item id by kind
    bool isInitialized = false, isStarting = false;
    int currentInView = 0;
};
