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

constexpr WaitOptions BehindOverlay{.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true};

} // namespace

bool SignOutFlow::isLinked(const std::string& provider) {
    auto state = hub().signInState();
    return state.isWith(provider.c_str()) &&
           (provider == AuthUser::Apple ? state.hasAppleId : state.hasSocialSession);
}

bool SignOutFlow::isBothProviderLink() {
    return isLinked(AuthUser::SocialNetwork) && isLinked(AuthUser::Apple);
}

void SignOutFlow::enabled() {
    auto go = [this](bool isHandedOver) {
        if (!isHandedOver || !isLinked(provider)) return refuse("check_your_internet_and_try_again");
        launchRows().SendAppLaunchBigQueryData(provider == AuthUser::Apple ? "apple_logout" : "fb_logout");
        isBothProviderLink() ? unlink() : signOut();
    };
    handOver(ask<bool>(this, BehindOverlay, go));
}

// Removes one of the account's two logins.
void SignOutFlow::unlink() {
    bool dropsApple = provider == AuthUser::Apple;
    auto record = *hub().signInState().record;
    record.provider = record.allProvider = dropsApple ? AuthUser::SocialNetwork : AuthUser::Apple;
    auto done = ask<bool>(this, BehindOverlay,
                          [this](bool isKept) { isKept ? goHome() : refuse("Try_After_sometime"); });
    auto take = [done, dropsApple](std::string written) {
        done(!written.empty());
        if (written.empty()) return;
        Prefs::PlayerInfo = written;
        if (dropsApple) return accountSession().forgetApple();
        facebook().logout();
        ownPresence().MarkePresence(); // the social network's logout has marked the player as offline
    };
    // `hub()` owns this callback, so that it runs even if the player has left the settings.
    updtateUse(record, {&hub(), take});
}

void SignOutFlow::signOut() {
    accountSession().signOutUser();
    facebook().logout();
    accountSession().forgetApple();
    // Opens the home screen even if there is no guest account yet, because `AccountSession` keeps trying to
    // create one.
    accountSession().playAsGuest(ask<>(this, BehindOverlay, [this] { goHome(); }));
}

void SignOutFlow::refuse(const char* term) {
    showToast(term);
    destroy();
}

void SignOutFlow::goHome() {
    sceneManager().GoToMainMenu();
    destroy();
}
