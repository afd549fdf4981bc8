#include "backend/hub/AccountSession.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/HubPrefs.h"
#include "backend/hub/Linking.h"
#include "backend/hub/LoginManager.h"
#include "backend/hub/OwnPresence.h"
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

void AccountSession::runNextStep() {
    if (!hub().isUserAppleLoggedIn() && Prefs::AppleUserId != "") forgetApple();
    using enum SignInState::NextStep;
    switch (hub().signInState().nextStep()) {
    case SocialSignIn:
        return resumeSocialSignIn();
    case CheckApple:
        if (auto* apple = find<AppleSignIn>())
            return apple->credentialState(Prefs::AppleUserId,
                                          ask<std::optional<AppleSignIn::CredentialState>>(
                                              this, {Constants::LOGIN_TIMEOUT_DURATION},
                                              [this](auto state) { OnCredentialState(state); }));
        return OnCredentialState({});
    case DropSocial:
        return signOutOrUnlinkFacebook();
    case ResumeSocial:
    case Resume:
        return endResuming();
    case Login:
        if (Prefs::HasSignedOut) return endResuming();
        [[fallthrough]];
    case CompleteGuest:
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
    isResumed = true;
    onAuthProcessCompletion(provider);
    return true;
}

void AccountSession::onAuthProcessCompletion(const std::string& provider) { afterSignIn().run(provider); }

void AccountSession::onStartUp(bool isDsFetched) { afterSignedInStart().run(isDsFetched); }

void AccountSession::startListening() {
    cloud().auth.onStateChanged.connect(this, [this] { handleAccountChange(); });
    connectionListener = cloud().session.whenConnected(this, [this] { retrySignIn(); });
}

/// True if the server has linked the social login, but the connection was lost before the sign-in was
/// complete.
bool AccountSession::isSignInUnfinished() const {
    return facebook().isFbLoggedIn() && !hub().isUserFbLoggedIn() && !linking().isUnderWay() &&
           Linking::isLinkingToSameAccount(facebook().userId());
}

/// Tries the sign-in again if it failed while the game was offline.
void AccountSession::retrySignIn() {
    if (isGuestWanted) createGuestAccount();
    if (isSignInUnfinished()) return resumeSocialSignIn();
    bool shouldRetry = std::exchange(linking().retryWhenConnected, false);
    if (shouldRetry && !hub().isUserLoggedIn()) runNextStep();
}

void AccountSession::handleAccountChange() {
    if (auto uid = hub().getCurrentUserId(); !uid.empty()) {
        // Deletes the previous account's data from this device. Otherwise it would be merged into the new
        // account.
        if (Prefs::StatsLoadedFor != "" && Prefs::StatsLoadedFor != uid) LogoutAllFromAllProvider();
        StoredAccount::moveSettingsTo(uid);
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
