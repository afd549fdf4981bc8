#pragma once

#include "records/AuthUser.h"
#include "wire/Protocol.h"

/// Who is signed in, from the four places that each know a part of it.
struct SignInState {
    std::optional<CloudUser> user;  ///< the server's account
    std::optional<AuthUser> record; ///< the user record stored on the device
    bool hasSocialSession = false;
    bool hasAppleId = false;

    bool isLoggedIn() const { return user && record; }
    bool isGuest() const { return isLoggedIn() && record->provider == AuthUser::Guest; }
    bool isWith(const char* provider) const { return isLoggedIn() && record->signsInWith(provider); }

    /// What a start has to do about it.
    enum class Route {
        SocialSignIn, ///< the social login is not the account's yet
        CheckApple,   ///< Apple is asked whether its login still holds
        ResumeSocial,
        DropSocial,    ///< the account's social login has gone from this device
        Resume,        ///< nothing to mend
        CompleteGuest, ///< a guest whose user record has never come
        Login,         ///< nobody is signed in
    };
    Route route() const;
};
