#pragma once

#include "records/AuthUser.h"
#include "wire/Protocol.h"

/// The state of the player's sign-in: the account on the server, the user record on this device, and the
/// device's social and Apple logins.
struct SignInState {
    std::optional<CloudUser> user;  ///< the account, as the server knows it
    std::optional<AuthUser> record; ///< the user record stored on the device
    bool hasSocialSession = false;
    bool hasAppleId = false;

    bool isLoggedIn() const { return user && record; }
    bool isGuest() const { return isLoggedIn() && record->provider == AuthUser::Guest; }
    bool hasProvider(const char* provider) const { return isLoggedIn() && record->signsInWith(provider); }

    /// What the app must do when it is started, depending on the player's sign-in.
    enum class NextStep {
        SocialSignIn, ///< the device has a social login that isn't linked to the account yet
        CheckApple,   ///< Apple is asked whether its login is still valid
        ResumeSocial,
        DropSocial,    ///< the account has a social login, but this device has lost it
        Resume,        ///< nothing to repair
        CompleteGuest, ///< a guest whose user record was never loaded
        Login,         ///< no account is signed in
    };
    NextStep nextStep() const;
};
