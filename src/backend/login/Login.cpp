/*
 * Runs the log-in scene, where a player goes on as a guest or signs in with Facebook or Apple. The
 * sign-in flows report an outcome to a callback, which decides whether to leave for the main menu
 * through goHome(). Only the guest's way can lead into the tutorial. The Facebook button follows
 * the SDK's status, which may change while the scene is open.
 */
#include "backend/login/Login.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/login/SignInFlow.h"
#include "backend/social/FacebookHandler.h"
#include "shared/Constants.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Sound.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/waiting/Ask.h"

namespace {

using enum SignInFlow::Outcome;

bool isTutorialDue() { return userPrefs().Tutorial() || userPrefs().Tutorial2(); }

/// The gems that the scene has promised are handed out at home.
void goHome(SignInFlow::Outcome outcome) {
    // Set before the scene changes, and not for a failed sign-in, which still reaches home but
    // without this welcome.
    if (outcome == SignedIn) hub().canShowWelcomePoupup = true;
    sceneManager().GoToMainMenu();
}

} // namespace

Login::Login() : Screen("Login", Layer::Scene) {
    LoginPanel.FreeGem = std::to_string(Prefs::FB_Login_Gem);
    LoginPanel.GuestButton.onClick = [this] { BtnClick_MakeGuest(); };
    LoginPanel.FbButton.onClick = [this] { MakeFacebookUser(); };
    LoginPanel.AppleBtn.onClick = [this] { BtnClick_AppleLogin(); };
    LoginPanel.AppleBtn.show(SignInWithAppleCallback::canWeShowAppleLogin());
    facebook().onStatusChanged.connect(this, [this] { offerSocialNetwork(); });
    // The signal tells of later changes, so the present status is applied once here.
    offerSocialNetwork();
}

void Login::offerSocialNetwork() { LoginPanel.FbButton.show(facebook().fbSdkStatus == 1); }

void Login::started() {
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Log-In Scene");
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
}

bool Login::back() {
    // While a tutorial is due, going back reopens the language choice instead of leaving the game.
    if (LanguageSelect_Panel && isTutorialDue()) {
        LanguageSelect_Panel->show();
        LoginPanel.hide();
        return true;
    }
    sceneManager().Prev_Scene = SceneManager::loginSceneName;
    sceneManager().GoToExitScene();
    return true;
}

void Login::BtnClick_MakeGuest() {
    // Who is a guest already needs no new account and goes home without the tutorial check below.
    if (hub().isUserGuestLoggedIn()) {
        hub().onStartUp(false);
        sceneManager().GoToMainMenu();
        return;
    }
    ++userPrefs().MainMenuShownCount;
    // With or without an account: the hub keeps trying, and offline there is a game too.
    hub().playAsGuest(ask<>(this, {.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true}, [] {
        // The callback gets no result, so it goes on the same way whether or not an account was
        // made.
        if (!isTutorialDue()) return void(sceneManager().GoToMainMenu());
        userPrefs().GameType = GameTypeEnum::TUTORIAL;
        sceneManager().GoToTutorialScene();
    }));
}

void Login::MakeFacebookUser() {
    SignInFlow::withSocialNetwork(this, [](auto outcome) {
        // Any other outcome, such as Cancelled, leaves the player here to choose again.
        if (outcome == SignedIn || outcome == Failed) goHome(outcome);
    });
}

void Login::BtnClick_AppleLogin() {
    SignInFlow::withApple(this, [](auto outcome) {
        if (outcome != Cancelled) goHome(outcome);
    });
}
