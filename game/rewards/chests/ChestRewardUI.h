#pragma once

#include "backend/profile/Balance.h"
#include "platform/Screen.h"
#include "rewards/chests/ChestCard.h"
#include "rewards/chests/ChestSlots.h"

/// The screen that opens a chest and shows its contents card by card.
///
/// The server credits the contents before the first card is shown, so the player loses nothing by leaving
/// early. After the last card, the screen closes itself.
class ChestRewardUI : public Screen {
public:
    explicit ChestRewardUI(const ChestSlots::PendingChest& chest);
    /// Shows a closed chest of type `chestType`. The chest makes a sound until `setContents` is called with
    /// its contents.
    explicit ChestRewardUI(const std::string& chestType);
    void setContents(const std::optional<OpenedChest>& contents);

    enum class Stage {
        Idle,      ///< the closed chest makes a sound until its contents are known
        Dealing,   ///< one card at a time is shown
        Collected, ///< all cards are shown together
        Leaving,   ///< the screen fades out
    };
    Prop<Stage> stage{*this, "stage", Stage::Idle};
    /// True once the chest should open. If its contents haven't arrived by then, QML shows a spinner.
    Prop<bool> isAwaited{*this, "isAwaited", false};
    Prop<std::string> ChestType{*this, "ChestType"};
    Text chestName{*this, "chestName"};
    /// Covers the whole screen and receives all taps.
    Button ChestOpenButton{*this, "ChestOpenButton"};
    List<ChestCard> cards{*this, "cards"};
    /// Number of cards that are still in the chest.
    Prop<int> remainingAssets{*this, "remainingAssets", 0};
    Text tapToGetAssetCallout{*this, "tapToGetAssetCallout", "chest_tap"};
    Text collectAllAssets{*this, "collectAllAssets", "chest_all_collected"};
    Button shareBtn{*this, "shareBtn"};
    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    Balance gems{*this, "gems", ShopRedirection::Currency::Gems};

    /// Shows all remaining cards at once. If they are shown already, closes the screen.
    bool back() override;

private:
    void destroyed() override;

    void OnClick_ChestBox();
    void open();
    void ShowChestRewardData();
    void LerpCard__ToProfile();
    void collectCard(ChestCard& card);
    void collectAll();
    void leave();
    void OnClick_shareBtn();

    size_t dealtCount = 0;
    bool isHintShown = false;
    double closableAt = 0;
};
