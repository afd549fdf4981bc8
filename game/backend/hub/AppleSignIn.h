#pragma once

#include "platform/Reply.h"

#include <string>

/// The result of a login at Apple.
struct AppleLogin {
    std::string userId, email, displayName, idToken;
    std::string error; ///< empty if the login succeeded
};

/// Interface for devices that support a login at Apple. Without an implementation, each login ends with an
/// error.
class AppleSignIn {
public:
    enum class CredentialState { Revoked, Authorized, NotFound };

    virtual ~AppleSignIn() = default;
    /// Logs the player in. `hashedNonce` is the SHA-256 hash of a random text. The server needs the text
    /// itself to check the login.
    virtual void login(const std::string& hashedNonce, Reply<AppleLogin> done) = 0;
    /// Asks Apple whether the player's login is still valid. `done` gets an empty value if Apple can't be
    /// reached.
    virtual void credentialState(const std::string& userId, Reply<std::optional<CredentialState>> done) = 0;
};
