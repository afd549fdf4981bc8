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

/// Signs the player out as soon as the server has everything that was played on this device. If that fails,
/// the player stays signed in, and the app tries again when it is started the next time.
///
/// `start` is the callback that continues the start of the app. If the app has already continued without
/// waiting, the player might be playing, and also stays signed in.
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
        // Tries the social login again after the next connection. No guest account is created until then,
        // because the player would have to choose between the guest and their own account.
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

// Makes `provider` the account's only login. The app doesn't wait for the write, because it might take
// forever while offline. If it fails, the app tries again when it is started the next time.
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
