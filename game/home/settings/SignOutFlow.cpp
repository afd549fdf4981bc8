#include "home/settings/SignOutFlow.h"

#include "backend/hub/AccountSession.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/HandOver.h"
#include "backend/hub/LaunchRows.h"
#include "backend/hub/OwnPresence.h"
#include "backend/hub/SignInState.h"
#include "backend/hub/UserRecords.h"
#include "backend/social/FacebookHandler.h"
#include "records/AuthUser.h"
#include "shared/Constants.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/services/Toasts.h"
#include "shell/SceneManager.h"
#include "shell/waiting/Ask.h"

namespace {

constexpr WaitOptions WithOverlay{.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true};

} // namespace

bool SignOutFlow::isLinked(const std::string& provider) {
    auto state = hub().signInState();
    return state.hasProvider(provider.c_str()) &&
           (provider == AuthUser::Apple ? state.hasAppleId : state.hasSocialSession);
}

bool SignOutFlow::isBothProviderLink() {
    return isLinked(AuthUser::SocialNetwork) && isLinked(AuthUser::Apple);
}

/// Called when the object is created. Uploads the player's progress, and then removes the login.
void SignOutFlow::enabled() {
    auto onProgressSent = [this](bool isSent) {
        if (!isSent || !isLinked(provider)) return fail("check_your_internet_and_try_again");
        launchRows().SendAppLaunchBigQueryData(provider == AuthUser::Apple ? "apple_logout" : "fb_logout");
        if (isBothProviderLink())
            unlink();
        else
            signOut();
    };
    // Signing out deletes the progress on this device, so the server must have it first.
    uploadResults(ask<bool>(this, WithOverlay, onProgressSent));
}

// Removes one of the account's two logins.
void SignOutFlow::unlink() {
    bool removesApple = provider == AuthUser::Apple;
    auto* remainingProvider = removesApple ? AuthUser::SocialNetwork : AuthUser::Apple;
    auto edit = [remainingProvider](AuthUser& user) {
        user.provider = user.allProvider = remainingProvider;
        return true;
    };
    auto finish = ask<bool>(
        this, {.seconds = UserChangeSeconds, .overlay = true},
        [this](bool isSaved) {
            if (isSaved)
                goHome();
            else
                fail("Try_After_sometime");
        },
        [this] { fail("Done_when_online"); });
    auto onSaved = [finish, removesApple](std::string savedRecord) {
        bool isSaved = !savedRecord.empty();
        finish(isSaved);
        if (!isSaved) return;
        Prefs::PlayerInfo = savedRecord;
        if (removesApple) return accountSession().forgetApple();
        facebook().logout();
        ownPresence().MarkePresence(); // the social network's logout has marked the player as offline
    };
    // `finish` has a time limit, `onSaved` has none. `hub()` owns `onSaved`, so that it runs even if the
    // player has left the settings.
    updtateUse(edit, {&hub(), onSaved});
}

void SignOutFlow::signOut() {
    accountSession().signOutUser();
    facebook().logout();
    accountSession().forgetApple();
    // Opens the home screen even if there is no guest account yet, because `AccountSession` keeps trying to
    // create one.
    accountSession().playAsGuest(ask<>(this, WithOverlay, [this] { goHome(); }));
}

void SignOutFlow::fail(const char* term) {
    showToast(term);
    destroy();
}

void SignOutFlow::goHome() {
    sceneManager().GoToMainMenu();
    destroy();
}
