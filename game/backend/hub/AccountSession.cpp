#include "backend/hub/AccountSession.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/HubPrefs.h"
#include "backend/hub/Linking.h"
#include "backend/hub/LoginManager.h"
#include "backend/hub/OwnPresence.h"
#include "backend/hub/RoomRecords.h"
#include "backend/hub/SignInState.h"
#include "backend/hub/StatsSync.h"
#include "backend/hub/StoredAccount.h"
#include "backend/social/FacebookHandler.h"
#include "shared/Constants.h"
#include "shared/Ranks.h"
#include "shared/prefs/AccountPrefs.h"
#include "shell/waiting/Ask.h"

// --- Signing in

void AccountSession::resumeSignIn(Reply<> onFirstAttempt) {
    hub().init();
    resumeCallback = onFirstAttempt;
    runNextStep();
}

/// Continues the sign-in at the app's start, depending on the account and on this device's logins.
void AccountSession::runNextStep() {
    // The device has an Apple login, but the account doesn't use it.
    if (!hub().isUserAppleLoggedIn() && Prefs::AppleUserId != "") forgetApple();
    using enum SignInState::NextStep;
    switch (hub().signInState().nextStep()) {
    case SocialSignIn: // the social login isn't linked to the account yet
        return resumeSocialSignIn();
    case CheckApple: // asks Apple whether the login is still valid
        if (auto* apple = find<AppleSignIn>())
            return apple->credentialState(Prefs::AppleUserId,
                                          ask<std::optional<AppleSignIn::CredentialState>>(
                                              this, {Constants::LOGIN_TIMEOUT_DURATION},
                                              [this](auto state) { OnCredentialState(state); }));
        return OnCredentialState({}); // the device can't ask Apple
    case DropSocial:
        // This device has lost the account's social login.
        return signOutOrUnlinkFacebook();
    case ResumeSocial:
    case Resume: // nothing to repair
        return endResuming();
    case Login:
        // No account is signed in. After signing out, the player chooses the next account.
        if (Prefs::HasSignedOut) return endResuming();
        [[fallthrough]];
    case CompleteGuest: // a guest whose user record was never loaded
        return playAsGuest({this, [this] { endResuming(); }});
    }
}

void AccountSession::endResuming() { resumeCallback.isWanted() ? resumeCallback() : resume(false); }

void AccountSession::resume(bool isDsFetched) {
    if (!hub().isUserLoggedIn() || isResumed) return;
    isResumed = true;
    onStartUp(isDsFetched);
}

void AccountSession::playAsGuest(Reply<> onFirstAttempt) {
    Prefs::HasSignedOut = false;
    guestCallbacks.push_back(onFirstAttempt);
    createGuestAccount();
}

// Creates a guest account. If a login is in progress, waits until it has ended, because the guest would
// replace the login's account.
void AccountSession::createGuestAccount() {
    isGuestWanted = true;
    if (linking().isUnderWay() || isCreatingGuest) return;
    isCreatingGuest = true;
    loginAnonymouslyAsync({this, [this](std::string record) {
                               isCreatingGuest = false;
                               // Another sign-in may have been faster. Then no guest is wanted any more.
                               if (isGuestWanted) completeSignIn(record, AuthUser::Guest);
                               for (auto& callback : std::exchange(guestCallbacks, {})) callback();
                           }});
}

void AccountSession::loginAnonymouslyAsync(SuccessAction success) {
    cloud().auth.signInAnonymously({this, [success](SignInResult result) {
                                        result.user ? LoginManager::onAuthentication(success) : success("");
                                    }});
}

bool AccountSession::completeSignIn(const std::string& record, const std::string& provider) {
    if (record.empty()) return false;
    isGuestWanted = false;
    Prefs::HasSignedOut = false;
    Prefs::PlayerInfo = record;
    isResumed = true; // `onAuthProcessCompletion` replaces the steps that `resume` would run
    onAuthProcessCompletion(provider);
    return true;
}

void AccountSession::onAuthProcessCompletion(const std::string& provider) { afterSignIn().run(provider); }

void AccountSession::onStartUp(bool isDsFetched) { afterSignedInStart().run(isDsFetched); }

void AccountSession::startListening() {
    cloud().auth.onStateChanged.connect(this, [this] { handleAccountChange(); });
    connectionListener = cloud().session.whenConnected(this, [this] { retrySignIn(); });
}

/// True if the player has logged in to the social network, but the connection was lost before the sign-in was
/// complete.
bool AccountSession::isSignInUnfinished() const {
    return facebook().isFbLoggedIn() && !hub().isUserFbLoggedIn() && !linking().isUnderWay() &&
           (linking().wasInterrupted || Linking::isLinkingToSameAccount(facebook().userId()));
}

/// Tries the sign-in again if it failed while the game was offline.
void AccountSession::retrySignIn() {
    if (isGuestWanted) createGuestAccount();
    if (isSignInUnfinished()) return resumeSocialSignIn();
    bool shouldRetry = std::exchange(linking().retryWhenConnected, false);
    if (shouldRetry && !hub().isUserLoggedIn()) runNextStep();
}

/// Called when another account is signed in, and when the account is signed out.
void AccountSession::handleAccountChange() {
    if (auto uid = hub().getCurrentUserId(); !uid.empty()) {
        // Deletes the previous account's data from this device. Otherwise it would be merged into the new
        // account. Despite its name, `LogoutAllFromAllProvider` doesn't sign the player out.
        if (Prefs::StatsLoadedFor != "" && Prefs::StatsLoadedFor != uid) LogoutAllFromAllProvider();
        StoredAccount::moveSettingsTo(uid); // settings that the player chose before having an account
    } else if (!Prefs::HasSignedOut) {
        logLine("the server doesn't know this device's account any more");
        StoredAccount::keepOnlyOfflinePlay();
        createGuestAccount();
    }
}

// --- Signing out

void AccountSession::doLogoutAuth(Reply<> done) {
    ownPresence().Current_Presence(OwnPresence::Away);
    isGuestWanted = false;
    Prefs::HasSignedOut = true;
    removeRoomData(); // only the account that has created the room can close it
    cloud().auth.signOut();
    done();
}

void AccountSession::LogoutAllFromAllProvider() {
    statsSync().stopListening();
    steps<DataDeletion>().run();
}

void AccountSession::signOutUser() {
    doLogoutAuth({});
    LogoutAllFromAllProvider();
}
