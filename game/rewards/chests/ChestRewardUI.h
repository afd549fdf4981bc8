#pragma once

#include "backend/profile/Balance.h"
#include "platform/Screen.h"
#include "rewards/chests/ChestCard.h"
#include "rewards/chests/ChestSlots.h"

/// Opens a chest before the player's eyes, and deals him card by card what was in it. It closes itself.
///
/// All of it is his before he sees a card. Each flies off by itself, and a tap brings the next one.
class ChestRewardUI : public Screen {
public:
    explicit ChestRewardUI(const ChestSlots::InHand& chest);
    /// A chest of that kind, which murmurs until it is told what is in it.
    explicit ChestRewardUI(const std::string& chestType);
    void claimed(const std::optional<OpenedChest>& opened);

    enum class Stage {
        Idle,      ///< it murmurs, until it is known what is in it
        Dealing,   ///< one card lies before the player
        Collected, ///< all of them are shown once more
        Leaving,   ///< home comes back
    };
    Prop<Stage> stage{*this, "stage", Stage::Idle};
    /// The player has tapped, or has heard enough of the murmur.
    Prop<bool> isAwaited{*this, "isAwaited", false};
    Prop<std::string> ChestType{*this, "ChestType"};
    Text chestName{*this, "chestName"};
    /// The whole screen.
    Button ChestOpenButton{*this, "ChestOpenButton"};
    List<ChestCard> cards{*this, "cards"};
    /// Cards that are still in the chest.
    Prop<int> remainingAssets{*this, "remainingAssets", 0};
    Text tapToGetAssetCallout{*this, "tapToGetAssetCallout", "chest_tap"};
    Text collectAllAssets{*this, "collectAllAssets", "chest_all_collected"};
    Button shareBtn{*this, "shareBtn"};
    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    Balance gems{*this, "gems", ShopRedirection::Currency::Gems};

    /// What hasn't been dealt is shown at once; after that it closes.
    bool back() override;

private:
    void destroyed() override;

    void OnClick_ChestBox();
    void open();
    void ShowChestRewardData();
    void LerpCard__ToProfile();
    void take(ChestCard& card);
    void collectAll();
    void leave();
    void OnClick_shareBtn();

    size_t dealt = 0;
    bool isAdvised = false;
    double readFrom = 0;
};
