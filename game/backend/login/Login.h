#pragma once

#include "backend/login/LanguageSelector.h"
#include "backend/profile/PlayerPortrait.h"
#include "platform/Screen.h"

/// The login scene: the ways into the game for a player whom it doesn't know.
class Login : public Screen {
public:
    Login();

    /// All that can be chosen; whatever takes its place for a while hides it.
    struct Choices : Group {
        explicit Choices(Node& login) : Group(login, "LoginPanel") {}

        Text GuestText{*this, "GuestText", "play_as_guest"};
        Text FbText{*this, "FbText", "Login_With_Facebook_Setting"},
            AppleText{*this, "AppleText", "apple_account"};
        Text FreeGem{*this, "FreeGem"}, benefit{*this, "benefit", "login_benefit"};
        Button GuestButton{*this, "GuestButton"}, FbButton{*this, "FbButton"}, AppleBtn{*this, "AppleBtn"};
    } LoginPanel{*this};
    Text tagline{*this, "tagline", "login_tagline"};
    /// The guest whom this device knows already, with his level: he goes on as himself.
    PlayerPortrait player{*this};
    Text level{*this, "level"};
    /// Stands in the place of the ways in at the first launch, and when a new player turns back.
    LanguageSelector LanguageSelect_Panel{*this};

    void BtnClick_MakeGuest();
    void MakeFacebookUser();
    void BtnClick_AppleLogin();

    bool back() override;

private:
    void started() override;
    void offerWaysIn();
};
