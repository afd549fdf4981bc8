#include "backend/login/SignInFlow.h"

#include "backend/hub/AccountSession.h"
#include "backend/hub/Linking.h"
#include "backend/social/FacebookHandler.h"
#include "records/AuthUser.h"
#include "shared/Constants.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/services/Toasts.h"
#include "shell/waiting/Ask.h"

SignInFlow::SignInFlow(Object* asker, Then then) : asker(asker), then(std::move(then)) {
    linking().onQuestion.connect(this, [this](Linking::Question question) {
        waiting();
        if (question == Linking::Question::Accepted) wait();
        if (question == Linking::Question::Declined) isTold = true;
    });
}

void SignInFlow::withSocialNetwork(Object* asker, Then then) {
    auto& flow = ::app().make<SignInFlow>(asker, std::move(then));
    facebook().loginWithFacebook({&flow, [&flow](bool isLoggedIn) { flow.AuthCallback(isLoggedIn); }});
}

void SignInFlow::withSocialSession(Object* asker, Then then) {
    ::app().make<SignInFlow>(asker, std::move(then)).AuthCallback(facebook().isFbLoggedIn());
}

void SignInFlow::AuthCallback(bool isLoggedIn) {
    if (!isLoggedIn) return end(Outcome::Cancelled);
    wait();
    auto take = [this](std::string record) {
        end(accountSession().completeSignIn(record, AuthUser::SocialNetwork) ? Outcome::SignedIn
                                                                             : Outcome::Failed);
    };
    facebook().downloadFb_profileImage();
    facebook().FetchFBProfile({this, [this, take] {
                                   linking().loginFacebookAsync({this, take}, facebook().accessToken());
                               }});
}

void SignInFlow::withApple(Object* asker, Then then) {
    auto& flow = ::app().make<SignInFlow>(asker, std::move(then));
    flow.apple.login({&flow, [&flow](AppleLogin login) { flow.OnLogin(login); }});
}

void SignInFlow::OnLogin(const AppleLogin& login) {
    if (!login.error.empty()) return end(Outcome::Cancelled);
    wait();
    auto take = [this, before = Prefs::AppleUserId.get(), id = login.userId](std::string record) {
        Prefs::AppleUserId = record.empty() ? before : id;
        end(accountSession().completeSignIn(record, AuthUser::Apple) ? Outcome::SignedIn : Outcome::Failed);
    };
    Prefs::AppleUserId = login.userId;
    apple.LoginOnFirebase(login, {this, take});
}

void SignInFlow::wait() {
    waiting = ask<>(
        this, {.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true}, [] {},
        [this] { tell(Outcome::TimedOut); });
}

void SignInFlow::tell(Outcome outcome) {
    bool hasGoneWrong = outcome == Outcome::TimedOut || outcome == Outcome::Failed;
    if (auto* toasts = find<Toasts>(); toasts && hasGoneWrong && !std::exchange(isTold, true))
        toasts->ShowToast("Try_After_sometime");
    if (asker) then(outcome);
}

void SignInFlow::end(Outcome outcome) {
    tell(outcome);
    destroy();
}
