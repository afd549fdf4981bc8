#include "home/settings/AccountView.h"

#include "backend/hub/SocialGems.h"
#include "backend/login/SignInFlow.h"
#include "backend/social/FacebookHandler.h"
#include "home/settings/SignOutFlow.h"
#include "records/AuthUser.h"
#include "shell/SceneManager.h"
#include "shell/popups/PopupManager.h"

using enum SignInFlow::Outcome;

AccountView::AccountView() : PopupAnimation("AccountView") {
    FacebookLogin.button.onClick = [this] { FBLoginBtn_OnClick(); };
    AppleLogin.button.onClick = [this] { BtnClick_AppleLogin(); };
    closeBtn.onClick = [this] { ClosePopup(); };
    facebook().onStatusChanged.connect(this, [this] { HanleFacebookUi(); });
    HanleFacebookUi();
}

/// Updates the buttons of both logins.
void AccountView::HanleFacebookUi() {
    FacebookLogin.isLinked = SignOutFlow::isLinked(AuthUser::SocialNetwork);
    AppleLogin.isLinked = SignOutFlow::isLinked(AuthUser::Apple);
    for (auto* login : {&FacebookLogin, &AppleLogin})
        if (!login->isLinked)
            login->label.term("Link");
        else // without its only login, the account is signed out
            login->label.term(SignOutFlow::isBothProviderLink() ? "Unlink" : "signout");
    bool isNetworkAvailable = facebook().fbSdkStatus == 1;
    FacebookLogin.show(FacebookLogin.isLinked || isNetworkAvailable);
    AppleLogin.show(AppleLogin.isLinked); // only to remove the login: new Apple logins are switched off
    // This text says why a social login is useful.
    benefit.show(FacebookLogin.shown() && !facebook().isFbLoggedIn());
}

/// Signs in with the social network. If the account already has this login, offers to remove it.
///
/// If the player closes this popup, the sign-in continues, and then opens the home screen.
void AccountView::FBLoginBtn_OnClick() {
    if (SignOutFlow::isLinked(AuthUser::SocialNetwork)) return confirmSignOut(AuthUser::SocialNetwork);
    SignInFlow::withSocialNetwork(parent(), [me = Ref(this)](auto outcome) {
        if (me) me->HanleFacebookUi();
        if (outcome == SignedIn) socialGems().canShowWelcomePoupup = true;
        if (outcome == SignedIn || outcome == Failed) sceneManager().GoToMainMenu();
    });
}

/// Signs in with Apple. If the account already has this login, offers to remove it.
void AccountView::BtnClick_AppleLogin() {
    if (SignOutFlow::isLinked(AuthUser::Apple)) return confirmSignOut(AuthUser::Apple);
    SignInFlow::withApple(parent(), [me = Ref(this)](auto outcome) {
        if (me) me->HanleFacebookUi();
        if (outcome != SignedIn) return;
        socialGems().canShowWelcomePoupup = true; // the home screen then offers gems for the sign-in
        sceneManager().GoToMainMenu();
    });
}

/// Removes a login of the account if the player confirms it. Without its only login, the account is signed
/// out.
void AccountView::confirmSignOut(const char* provider) {
    auto* popups = find<PopupManager>();
    if (!popups) return;
    // The scene owns the `SignOutFlow`, which then continues even if the player closes this popup.
    auto signOut = [scene = parent(), provider] { scene->make<SignOutFlow>(provider); };
    if (!SignOutFlow::isBothProviderLink())
        return void(popups->showLogoutConfirmationDialog({this, signOut}));
    auto onAnswer = [signOut](int isConfirmed) {
        if (isConfirmed) signOut();
    };
    popups->ShowTwoBtnPopup("Unlink", "unlink_confirmation", "No", "YES", {this, onAnswer});
}
