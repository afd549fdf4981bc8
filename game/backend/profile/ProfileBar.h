#pragma once

#include "backend/profile/Balance.h"
#include "backend/profile/PlayerPortrait.h"

/// The bar at the top of the home screen, with the player's profile and balances.
class ProfileBar : public Group {
public:
    explicit ProfileBar(Node& home);

    void UpdateProfileInfo() { player.refresh(); }

    PlayerPortrait player{*this};
    Text flag{*this, "flag"};
    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    Balance gems{*this, "gems", ShopRedirection::Currency::Gems};
    Text level{*this, "level"}, xp{*this, "xp"};
    /// Progress to the next level, 0 to 1.
    Prop<double> xpProgress{*this, "xpProgress"};
    /// True if the player has a booster.
    Prop<bool> powerUp{*this, "powerUp"};
    Text totalOnlineUser{*this, "totalOnlineUser"};

    Button ProfileBtn{*this, "ProfileBtn"}, SettingBtn{*this, "SettingBtn"};
    Button CoinShopBtn{*this, "CoinShopBtn"}, GemShopBtn{*this, "GemShopBtn"};

private:
    void updateFlag();
    void setStatsInfo();
    void Update_OnlineUserNumber();
};
