#pragma once

#include "backend/login/SignInWithAppleCallback.h"

/// Signs the player in with the social network or Apple. The sign-in continues even if the player leaves the
/// screen where it was started.
class SignInFlow : public Object {
public:
    enum class Outcome {
        Cancelled, ///< the player didn't log in, and nothing has changed
        TimedOut,  ///< no answer yet; `Failed` or `SignedIn` may follow
        Failed,    ///< the sign-in failed, or the player has kept their account
        SignedIn,
    };
    using Callback = std::function<void(Outcome)>;

    /// Starts a sign-in with the social network. `onOutcome` is called only while `asker` exists.
    static void withSocialNetwork(Object* asker, Callback onOutcome);
    /// Signs in with the social login that this device already has.
    static void withSocialSession(Object* asker, Callback onOutcome);
    static void withApple(Object* asker, Callback onOutcome);

    SignInFlow(Object* asker, Callback onOutcome);

private:
    void AuthCallback(bool isLoggedIn);
    void OnLogin(const AppleLogin& login);
    void startTimeout();
    void report(Outcome outcome);
    void finish(Outcome outcome);

    const Ref<Object> asker;
    const Callback onOutcome;
    SignInWithAppleCallback apple{*this};
    Reply<> timeout;
    bool isFailureShown = false; ///< the player knows why the sign-in failed
};
