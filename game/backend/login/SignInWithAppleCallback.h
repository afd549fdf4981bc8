#pragma once

#include "backend/hub/AppleSignIn.h"

/// One login at Apple, from its nonce to the account.
class SignInWithAppleCallback : public Object {
public:
    explicit SignInWithAppleCallback(Object& parent) : Object(parent) {}

    /// No screen offers it.
    static bool canWeShowAppleLogin() { return false; }

    /// Starts the device's login with a fresh nonce.
    void login(Reply<AppleLogin> done);
    /// Links what that has brought to the account, or signs in with it. Answers the user record, or none.
    void LoginOnFirebase(const AppleLogin& login, Reply<std::string> success);

    /// Nobody can guess it. Throws for a length below 1.
    static std::string GenerateRandomString(int length);
    static std::string GenerateSHA256NonceFromRawNonce(const std::string& rawNonce);

private:
    std::string rawNonce;
};
