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

/// Sends the server everything that was played on this device, and then signs the player out. Doesn't sign
/// out if sending fails, or if the player has already left the start screen.
void signOut(const Reply<>& start, void (*forgetLogin)(), std::function<void()> then) {
    auto go = [=](bool isHandedOver) {
        if (isHandedOver && start.isWanted()) {
            accountSession().signOutUser();
            forgetLogin();
        }
        then();
    };
    handOver(askServer<bool>(&accountSession(), {Constants::LOGIN_TIMEOUT_DURATION}, go));
}

} // namespace

// --- A social login that isn't linked to the account yet

void AccountSession::resumeSocialSignIn() {
    constexpr double RetrySeconds = 5;
    if (std::exchange(isSocialUnderWay, true)) return;
    auto take = [this](std::string record) {
        isSocialUnderWay = false;
        if (completeSignIn(record, AuthUser::SocialNetwork) || hub().isUserLoggedIn()) return endResuming();
        if (!facebook().isFbLoggedIn()) return followRoute();
        endResuming();
        if (Prefs::HasSignedOut) return;
        // Tries the social login again after the next connection. Until then, the player gets no guest
        // account. Otherwise, they would have to choose between two accounts later.
        linking().awaitsConnection = true;
        if (cloud().session.isConnected()) later("resumeSignIn", RetrySeconds, [this] { connected(); });
    };
    facebook().FetchFBProfile({this, [this, take] {
                                   linking().loginFacebookAsync({this, take}, facebook().accessToken());
                               }});
}

// --- A login of the account that is no longer valid

void AccountSession::OnCredentialState(std::optional<AppleSignIn::CredentialState> state) {
    if (!hub().isUserAppleLoggedIn()) return endResuming();
    if (!state)
        Prefs::AppleMapUser = "1";
    else if (state == AppleSignIn::CredentialState::Revoked)
        return signOrUnlinkFromApple();
    else if (hub().isUserFbLoggedIn() && !facebook().isFbLoggedIn())
        return signOutOrUnlinkFacebook();
    endResuming();
}

void AccountSession::forgetApple() {
    Prefs::AppleMapUser = "1";
    Prefs::AppleUserId = "";
}

void AccountSession::signOrUnlinkFromApple() {
    if (auto state = hub().signInState(); state.hasSocialSession && state.isWith(AuthUser::SocialNetwork) &&
                                          state.hasAppleId && state.isWith(AuthUser::Apple))
        return keepOnly(AuthUser::SocialNetwork, forgetApple);
    signOut(resumeAsker, forgetApple, [this] { endResuming(); });
}

void AccountSession::signOutOrUnlinkFacebook() {
    if (auto state = hub().signInState(); !state.hasSocialSession && state.isWith(AuthUser::SocialNetwork) &&
                                          state.hasAppleId && state.isWith(AuthUser::Apple))
        return keepOnly(AuthUser::Apple, [] { facebook().forgetLogin(); });
    signOut(
        resumeAsker, [] { facebook().logout(); }, [this] { endResuming(); });
}

// Writes to the server that `provider` is the account's only login. `dropOther` then removes the other login
// from this device. If writing fails, the app's next start tries again.
void AccountSession::keepOnly(const char* provider, std::function<void()> dropOther) {
    auto record = *hub().signInState().record;
    record.provider = record.allProvider = provider;
    updtateUse(record, {this, [dropOther](std::string written) {
                            if (written.empty()) return;
                            Prefs::PlayerInfo = written;
                            dropOther();
                        }});
    endResuming();
}
