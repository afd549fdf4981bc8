#include "backend/login/SignInFlow.h"

#include "backend/hub/AccountSession.h"
#include "backend/hub/Linking.h"
#include "backend/social/FacebookHandler.h"
#include "records/AuthUser.h"
#include "shared/Constants.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/services/Answers.h"
#include "shell/waiting/Ask.h"

/// Reports the outcome of a sign-in to `asker`. The time limit doesn't apply while the player is asked
/// whether to switch to another account.
SignInFlow::SignInFlow(Object* asker, Callback onOutcome) : asker(asker), onOutcome(std::move(onOutcome)) {
    linking().onSwitchQuestion.connect(this, [this](Linking::SwitchQuestion question) {
        timeout(); // ends the running time limit, and removes the loading overlay
        if (question == Linking::SwitchQuestion::Accepted) startTimeout();
        if (question == Linking::SwitchQuestion::Declined) isFailureShown = true;
    });
}

void SignInFlow::withSocialNetwork(Object* asker, Callback onOutcome) {
    auto& flow = ::app().make<SignInFlow>(asker, std::move(onOutcome));
    facebook().loginWithFacebook({&flow, [&flow](bool isLoggedIn) { flow.AuthCallback(isLoggedIn); }});
}

void SignInFlow::withSocialSession(Object* asker, Callback onOutcome) {
    ::app().make<SignInFlow>(asker, std::move(onOutcome)).AuthCallback(facebook().isFbLoggedIn());
}

/// Signs in to the account that belongs to the social login.
void SignInFlow::AuthCallback(bool isLoggedIn) {
    if (!isLoggedIn) return finish(Outcome::Cancelled);
    startTimeout();
    auto onSignedIn = [this](std::string record) {
        bool isComplete = accountSession().completeSignIn(record, AuthUser::SocialNetwork);
        // The social login is deleted if the server refuses it, or if the player declines the account. If it
        // remains after a failure, the connection was lost.
        linking().wasInterrupted = !isComplete && facebook().isFbLoggedIn();
        if (linking().wasInterrupted) {
            isFailureShown = true;
            bool hasTimedOut = !timeout.isWanted(); // `report` has then already shown this toast
            if (!hasTimedOut) queueToast("Done_when_online");
        }
        finish(isComplete ? Outcome::SignedIn : Outcome::Failed);
    };
    facebook().downloadFb_profileImage();
    facebook().FetchFBProfile({this, [this, onSignedIn] {
                                   linking().loginFacebookAsync({this, onSignedIn}, facebook().accessToken());
                               }});
}

void SignInFlow::withApple(Object* asker, Callback onOutcome) {
    auto& flow = ::app().make<SignInFlow>(asker, std::move(onOutcome));
    flow.apple.login({&flow, [&flow](AppleLogin login) { flow.OnLogin(login); }});
}

/// Signs in to the account that belongs to the Apple login.
void SignInFlow::OnLogin(const AppleLogin& login) {
    if (!login.error.empty()) return finish(Outcome::Cancelled);
    startTimeout();
    auto onSignedIn = [this, previousId = Prefs::AppleUserId.get(), id = login.userId](std::string record) {
        Prefs::AppleUserId = record.empty() ? previousId : id;
        bool isComplete = accountSession().completeSignIn(record, AuthUser::Apple);
        finish(isComplete ? Outcome::SignedIn : Outcome::Failed);
    };
    Prefs::AppleUserId = login.userId; // set now, because the user record lists only logins of this device
    apple.LoginOnFirebase(login, {this, onSignedIn});
}

void SignInFlow::startTimeout() {
    timeout = ask<>(
        this, {.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true}, [] {},
        [this] { report(Outcome::TimedOut); });
    linking().visibleWait = timeout;
}

void SignInFlow::report(Outcome outcome) {
    if (outcome == Outcome::TimedOut) queueToast("Done_when_online");
    if (outcome == Outcome::Failed && !isFailureShown) queueToast("Try_After_sometime");
    if (asker) onOutcome(outcome);
}

void SignInFlow::finish(Outcome outcome) {
    report(outcome);
    destroy();
}
