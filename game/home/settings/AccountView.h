#pragma once

#include "home/settings/AccountPlate.h"
#include "shell/ButtonScript.h"
#include "shell/popups/PopupAnimation.h"

/// Lists the logins of the player's account. Each has a button to link it, to unlink it or to sign out. After
/// a change of the account, the home screen opens.
class AccountView : public PopupAnimation {
public:
    AccountView();

    struct Login : Group {
        Login(Node& view, const char* name, const char* term) : Group(view, name) { provider.term(term); }

        Text provider{*this, "provider"}, label{*this, "label"};
        Prop<bool> isLinked{*this, "isLinked"};
        ButtonScript button{*this, "button"};
    };

    Text title{*this, "title", "settings_account"};
    AccountPlate player{*this};
    Login FacebookLogin{*this, "FacebookLogin", "faecbook_account"};
    Login AppleLogin{*this, "AppleLogin", "apple_account"};
    /// Tells players without a social login why they should have one.
    Text benefit{*this, "benefit", "login_benefit"};
    Button closeBtn{*this, "closeBtn"};

    void FBLoginBtn_OnClick();
    void BtnClick_AppleLogin();

private:
    void HanleFacebookUi();
    void confirmSignOut(const char* provider);
};
