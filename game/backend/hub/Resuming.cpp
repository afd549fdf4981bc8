#include "backend/cloud/AskServer.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/HandOver.h"
#include "backend/hub/HubPrefs.h"
#include "backend/hub/Linking.h"
#include "backend/hub/SignInState.h"
#include "backend/social/FacebookHandler.h"
#include "shared/Constants.h"
#include "shared/prefs/AccountPrefs.h"

namespace {

bool hasBothProviders(const SignInState& state) {
    return state.hasProvider(AuthUser::SocialNetwork) && state.hasProvider(AuthUser::Apple);
}

/// Sends the server everything that was played on this device, and then signs the player out. Doesn't sign
/// out if sending fails, or if the player has already left the start screen, which owns `resumeCallback`.
void uploadAndSignOut(const Reply<>& resumeCallback, void (*forgetLogin)(), std::function<void()> done) {
    auto onUploaded = [=](bool isUploaded) {
        if (isUploaded && resumeCallback.isWanted()) {
            accountSession().signOutUser();
            forgetLogin();
        }
        done();
    };
    uploadResults(askServer<bool>(&accountSession(), {Constants::LOGIN_TIMEOUT_DURATION}, onUploaded));
}

} // namespace

// --- A social login that isn't linked to the account yet

/// Links the social login that is stored on this device to the account. If there is no account, signs in with
/// this login.
void AccountSession::resumeSocialSignIn() {
    constexpr double RetrySeconds = 5;
    if (isSocialSignInRunning) return;
    isSocialSignInRunning = true;
    auto onSignedIn = [this](std::string record) {
        isSocialSignInRunning = false;
        bool isComplete = completeSignIn(record, AuthUser::SocialNetwork);
        if (isComplete || hub().isUserLoggedIn()) return endResuming();
        if (!facebook().isFbLoggedIn()) return runNextStep(); // the login was invalid, and has been deleted
        endResuming();
        if (Prefs::HasSignedOut) return;
        // Tries the social login again after the next connection. Until then, the player gets no guest
        // account. Otherwise, they would have to choose between two accounts later.
        linking().retryWhenConnected = true;
        if (cloud().session.isConnected()) later("resumeSignIn", RetrySeconds, [this] { retrySignIn(); });
    };
    facebook().FetchFBProfile({this, [this, onSignedIn] {
                                   linking().loginFacebookAsync({this, onSignedIn}, facebook().accessToken());
                               }});
}

// --- A login of the account that is no longer valid

/// Handles Apple's answer whether the account's Apple login is still valid. `state` is empty if the device
/// couldn't ask Apple.
void AccountSession::OnCredentialState(std::optional<AppleSignIn::CredentialState> state) {
    if (!hub().isUserAppleLoggedIn()) return endResuming();
    if (!state)
        Prefs::AppleMapUser = "1"; // the id of the Apple login is written to the server again
    else if (state == AppleSignIn::CredentialState::Revoked)
        return signOrUnlinkFromApple();
    else if (hub().isUserFbLoggedIn() && !facebook().isFbLoggedIn())
        return signOutOrUnlinkFacebook(); // this device has lost the social login
    endResuming();
}

void AccountSession::forgetApple() {
    Prefs::AppleMapUser = "1";
    Prefs::AppleUserId = "";
}

void AccountSession::signOrUnlinkFromApple() {
    auto state = hub().signInState();
    if (hasBothProviders(state) && state.hasSocialSession && state.hasAppleId)
        return keepOnlyProvider(AuthUser::SocialNetwork, forgetApple);
    uploadAndSignOut(resumeCallback, forgetApple, [this] { endResuming(); });
}

void AccountSession::signOutOrUnlinkFacebook() {
    auto state = hub().signInState();
    if (hasBothProviders(state) && !state.hasSocialSession && state.hasAppleId)
        return keepOnlyProvider(AuthUser::Apple, [] { facebook().forgetLogin(); });
    uploadAndSignOut(
        resumeCallback, [] { facebook().logout(); }, [this] { endResuming(); });
}

// Writes to the server that `provider` is the account's only login. `removeOther` then removes the other
// login from this device. If writing fails, the app's next start tries again.
void AccountSession::keepOnlyProvider(const char* provider, std::function<void()> removeOther) {
    auto onStored = [removeOther](std::string storedRecord) {
        if (storedRecord.empty()) return;
        Prefs::PlayerInfo = storedRecord;
        removeOther();
    };
    auto edit = [provider](AuthUser& user) {
        user.provider = user.allProvider = provider;
        return true;
    };
    updtateUse(edit, {this, onStored});
    endResuming(); // the app's start continues without waiting for the server
}
