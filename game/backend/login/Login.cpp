#include "backend/login/Login.h"

#include "backend/cloud/AskServer.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/SocialGems.h"
#include "backend/login/SignInFlow.h"
#include "backend/social/FacebookHandler.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/Constants.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Sound.h"
#include "shared/session/AdBreaks.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/Tutorials.h"
#include "shell/SceneManager.h"

#include <algorithm>

namespace {

using enum SignInFlow::Outcome;

/// True if the player still has to play at least one of the two tutorials.
bool isTutorialDue() { return tutorials().Tutorial() || tutorials().Tutorial2(); }

void startTutorial() { sceneManager().startMatch({.GameType = GameTypeEnum::TUTORIAL}); }

/// Opens the home screen, where the player gets the gems that the login scene has promised.
void goHome(SignInFlow::Outcome outcome) {
    if (outcome == SignedIn) socialGems().canShowWelcomePoupup = true;
    sceneManager().GoToMainMenu();
}

} // namespace

Login::Login() : Screen("Login", Layer::Scene) {
    LoginPanel.FreeGem = std::to_string(Prefs::FB_Login_Gem);
    LoginPanel.GuestButton.onClick = [this] { BtnClick_MakeGuest(); };
    LoginPanel.FbButton.onClick = [this] { MakeFacebookUser(); };
    LoginPanel.AppleBtn.onClick = [this] { BtnClick_AppleLogin(); };
    facebook().onStatusChanged.connect(this, [this] { updateSignInButtons(); });

    player.onRefresh = [this] { level = std::to_string(std::max(1, onlineStats().level)); };
    player.refresh();
    LanguageSelect_Panel.onLanguageSelected = [this] { BtnClick_MakeGuest(); };
    LanguageSelect_Panel.show(Prefs::FirstInstall >= 1); // until the player has chosen a language
    updateSignInButtons();
}

// Shows or hides each sign-in button. `NoInternetUI` hides their whole panel while the device is offline.
void Login::updateSignInButtons() {
    bool isOffered = !LanguageSelect_Panel.shown();
    LoginPanel.GuestButton.show(isOffered);
    player.show(isOffered && hub().isUserGuestLoggedIn());
    LoginPanel.FbButton.show(isOffered && facebook().fbSdkStatus == 1);
    LoginPanel.AppleBtn.show(isOffered && SignInWithAppleCallback::canWeShowAppleLogin());
}

void Login::started() {
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Log-In Scene");
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
    if (!LanguageSelect_Panel.shown() && tutorials().Tutorial()) startTutorial();
}

/// Handles the back key. A new player returns to the choice of a language, all others leave the app.
bool Login::back() {
    bool isCovered = !LoginPanel.shown() && !LanguageSelect_Panel.shown(); // the device is offline
    if (!isCovered && isTutorialDue()) {
        LanguageSelect_Panel.show();
        updateSignInButtons();
        return true;
    }
    sceneManager().Prev_Scene = SceneManager::loginSceneName;
    sceneManager().GoToExitScene();
    return true;
}

/// Lets the player play as a guest.
void Login::BtnClick_MakeGuest() {
    if (hub().isUserGuestLoggedIn()) {
        accountSession().resume(/*isDsFetched=*/false); // the daily bonus isn't loaded yet
        sceneManager().GoToMainMenu();
        return;
    }
    ++adBreaks().MainMenuShownCount; // the next home screen then loads all its adverts
    // If the server doesn't create a guest account in time, the player starts without one. `AccountSession`
    // keeps trying to create it.
    auto startGame = [] {
        if (isTutorialDue())
            startTutorial();
        else
            sceneManager().GoToMainMenu();
    };
    accountSession().playAsGuest(
        askServer<>(this, {.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true}, startGame));
}

void Login::MakeFacebookUser() {
    SignInFlow::withSocialNetwork(this, [](auto outcome) {
        if (outcome == SignedIn || outcome == Failed) goHome(outcome);
    });
}

void Login::BtnClick_AppleLogin() {
    SignInFlow::withApple(this, [](auto outcome) {
        if (outcome != Cancelled) goHome(outcome);
    });
}
