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
    using Then = std::function<void(Outcome)>;

    /// Starts a sign-in with the social network. `then` is called only while `asker` exists.
    static void withSocialNetwork(Object* asker, Then then);
    /// Signs in with the social login that this device already has.
    static void withSocialSession(Object* asker, Then then);
    static void withApple(Object* asker, Then then);

    SignInFlow(Object* asker, Then then);

private:
    void AuthCallback(bool isLoggedIn);
    void OnLogin(const AppleLogin& login);
    void wait();
    void tell(Outcome outcome);
    void end(Outcome outcome);

    const Ref<Object> asker;
    const Then then;
    SignInWithAppleCallback apple{*this};
    Reply<> waiting;
    bool isTold = false; ///< the player knows why the sign-in failed
};
