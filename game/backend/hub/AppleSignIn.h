#pragma once

#include "platform/Reply.h"

#include <string>

/// What a login at Apple comes to.
struct AppleLogin {
    std::string userId, email, displayName, idToken;
    std::string error; ///< empty when all went well
};

/// The role of a device that can log in at Apple. Where nobody plays it, each login ends in an error.
class AppleSignIn {
public:
    enum class CredentialState { Revoked, Authorized, NotFound };

    virtual ~AppleSignIn() = default;
    /// The token that comes is good only together with the text that `hashedNonce` is the SHA-256 of.
    virtual void login(const std::string& hashedNonce, Reply<AppleLogin> done) = 0;
    /// Nothing when Apple can't be asked.
    virtual void credentialState(const std::string& userId, Reply<std::optional<CredentialState>> done) = 0;
};
