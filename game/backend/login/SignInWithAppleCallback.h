#pragma once

#include "backend/hub/AppleSignIn.h"

/// Handles one login at Apple, from creating its nonce to signing in to the account.
class SignInWithAppleCallback : public Object {
public:
    explicit SignInWithAppleCallback(Object& parent) : Object(parent) {}

    /// The Apple login is switched off, so the login scene hides its button.
    static bool canWeShowAppleLogin() { return false; }

    /// Starts the device's Apple login with a new nonce.
    void login(Reply<AppleLogin> done);
    /// Links the Apple login to the current account. If there is no account, signs in with the Apple login.
    /// `success` gets the user record, or an empty text after a failure.
    void LoginOnFirebase(const AppleLogin& login, Reply<std::string> success);

    /// Returns a text of secure random characters. Throws `std::invalid_argument` if `length` is below 1.
    static std::string GenerateRandomString(int length);
    static std::string GenerateSHA256NonceFromRawNonce(const std::string& rawNonce);

private:
    std::string rawNonce;
};
