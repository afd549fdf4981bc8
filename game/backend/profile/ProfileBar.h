#pragma once

#include "backend/profile/Balance.h"
#include "backend/profile/PlayerPortrait.h"

/// The top of the home screen: who the player is, and what he has.
class ProfileBar : public Group {
public:
    explicit ProfileBar(Node& home);

    void UpdateProfileInfo() { player.refresh(); }

    PlayerPortrait player{*this};
    Text flag{*this, "flag"};
    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    Balance gems{*this, "gems", ShopRedirection::Currency::Gems};
    Text level{*this, "level"}, xp{*this, "xp"};
    /// How much of the way to the next level is done, 0 to 1.
    Prop<double> xpProgress{*this, "xpProgress"};
    /// He holds a booster.
    Prop<bool> powerUp{*this, "powerUp"};
    Text totalOnlineUser{*this, "totalOnlineUser"};

    Button ProfileBtn{*this, "ProfileBtn"}, SettingBtn{*this, "SettingBtn"};
    Button CoinShopBtn{*this, "CoinShopBtn"}, GemShopBtn{*this, "GemShopBtn"};

private:
    void updateFlag();
    void setStatsInfo();
    void Update_OnlineUserNumber();
};
