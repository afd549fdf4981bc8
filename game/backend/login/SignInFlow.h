#pragma once

#include "backend/login/SignInWithAppleCallback.h"

/// One sign-in that the player has asked for, from the provider's login to the stored record and the fan-out.
///
/// It belongs to the game, not to the screen that began it: an answer counts however late it comes. The
/// overlay covers each wait for ten seconds at most, and never a question.
class SignInFlow : public Object {
public:
    enum class Outcome {
        Cancelled, ///< no login: nothing has happened
        TimedOut,  ///< one of the next two may follow
        Failed,    ///< or the player has kept his account
        SignedIn,
    };
    using Then = std::function<void(Outcome)>;

    /// `then` runs only while `asker` lives.
    static void withSocialNetwork(Object* asker, Then then);
    /// With the login that the device holds already.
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
    bool isTold = false; ///< the player knows why he isn't signed in
};
