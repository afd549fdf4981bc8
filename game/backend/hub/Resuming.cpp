#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/HubPrefs.h"
#include "backend/social/FacebookHandler.h"
#include "shared/prefs/AccountPrefs.h"

// --- A social login that is not the account's yet

void FirebaseHelper::resumeSocialSignIn() {
    constexpr double RetrySeconds = 5;
    auto take = [this](std::string record) {
        if (completeSignIn(record, AuthUser::SocialNetwork) || isUserLoggedIn()) return endResuming();
        if (!facebook().isFbLoggedIn()) return followRoute();
        endResuming();
        if (Prefs::HasSignedOut) return;
        // No guest in the meantime: he would stand between the player and his account.
        linking.awaitsLine = true;
        if (cloud().session.isConnected()) later("resumeSignIn", RetrySeconds, [this] { connected(); });
    };
    facebook().FetchFBProfile({this, [this, take] {
                                   loginFacebookAsync({this, take}, facebook().accessToken());
                               }});
}

// --- A login of the account that has gone

void FirebaseHelper::OnCredentialState(std::optional<AppleSignIn::CredentialState> state) {
    if (!isUserAppleLoggedIn()) return endResuming();
    if (!state)
        Prefs::AppleMapUser = "1";
    else if (state == AppleSignIn::CredentialState::Revoked)
        return signOrUnlinkFromApple();
    else if (isUserFbLoggedIn() && !facebook().isFbLoggedIn())
        return signOutOrUnlinkFacebook();
    endResuming();
}

void FirebaseHelper::forgetApple() {
    Prefs::AppleMapUser = "1";
    Prefs::AppleUserId = "";
}

void FirebaseHelper::signOrUnlinkFromApple() {
    if (auto state = signInState(); state.hasSocialSession && state.isWith(AuthUser::SocialNetwork) &&
                                    state.hasAppleId && state.isWith(AuthUser::Apple))
        return keepOnly(AuthUser::SocialNetwork, forgetApple);
    forgetApple();
    signOutUser();
    endResuming();
}

void FirebaseHelper::signOutOrUnlinkFacebook() {
    if (auto state = signInState(); !state.hasSocialSession && state.isWith(AuthUser::SocialNetwork) &&
                                    state.hasAppleId && state.isWith(AuthUser::Apple))
        return keepOnly(AuthUser::Apple, [] { facebook().forgetLogin(); });
    signOutUser();
    facebook().logout();
    endResuming();
}

// The game goes on at once: offline the write may take for ever, and the next start tries it again.
void FirebaseHelper::keepOnly(const char* provider, std::function<void()> dropOther) {
    auto record = *signInState().record;
    record.provider = record.allProvider = provider;
    updtateUse(record, {this, [dropOther](std::string written) {
                            if (written.empty()) return;
                            Prefs::PlayerInfo = written;
                            dropOther();
                        }});
    endResuming();
}
