#pragma once

#include "backend/profile/Balance.h"
#include "platform/Screen.h"
#include "shell/developer/DeveloperDoor.h"
#include "social/card/PlayerCard.h"

class ProfileEditor;

/// The player's own page: a large version of their card, and buttons to edit the profile and to sign in.
class ProfileUi : public Screen {
public:
    ProfileUi();

    PlayerCard card{*this};
    Text country{*this, "country"};

    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    Balance gems{*this, "gems", ShopRedirection::Currency::Gems};
    Button CoinShopBtn{*this, "CoinShopBtn"}, GemShopBtn{*this, "GemShopBtn"};
    Button BackBtn{*this, "BackBtn"}, settingsBtn{*this, "settingsBtn"};

    Button editBtn1{*this, "editBtn1"}, Login_btn{*this, "Login_btn"};
    Text editText{*this, "editText", "Edit"};
    Text benefit{*this, "benefit", "login_benefit"},
        loginText{*this, "loginText", "Login_With_Facebook_Setting"};

    /// An invisible button over the player's country. It opens the developer's scene, see `DeveloperDoor`.
    Button Crashbtn{*this, "Crashbtn"};
    Input DebugInputField{*this, "DebugInputField"};

    void EditBtn_OnClick();
    bool back() override;

private:
    void started() override;
    void UpdateProfileInfo();
    void ShopBtn_OnClick(int shopType);

    Ref<ProfileEditor> editor;
    DeveloperDoor door{Crashbtn, DebugInputField};
};
