#pragma once

#include "backend/login/LanguageSelector.h"
#include "backend/profile/PlayerPortrait.h"
#include "platform/Screen.h"

/// The login scene, in which the player chooses how to sign in.
class Login : public Screen {
public:
    Login();

    /// The panel with all sign-in options. It is hidden while something else is shown in its place.
    struct Choices : Group {
        explicit Choices(Node& login) : Group(login, "LoginPanel") {}

        Text GuestText{*this, "GuestText", "play_as_guest"};
        Text FbText{*this, "FbText", "Login_With_Facebook_Setting"},
            AppleText{*this, "AppleText", "apple_account"};
        Text FreeGem{*this, "FreeGem"}, benefit{*this, "benefit", "login_benefit"};
        Button GuestButton{*this, "GuestButton"}, FbButton{*this, "FbButton"}, AppleBtn{*this, "AppleBtn"};
    } LoginPanel{*this};
    Text tagline{*this, "tagline", "login_tagline"};
    /// The picture and name of the guest account on this device. Hidden if there is none.
    PlayerPortrait player{*this};
    Text level{*this, "level"};
    /// Shown instead of the sign-in options at the first start. New players can return to it with the back
    /// key.
    LanguageSelector LanguageSelect_Panel{*this};

    void BtnClick_MakeGuest();
    void MakeFacebookUser();
    void BtnClick_AppleLogin();

    bool back() override;

private:
    void started() override;
    void updateSignInButtons();
};
