#pragma once

#include "platform/Reply.h"

/// Removes one login from the player's account. If it is the only login, signs the player out and creates a
/// guest account.
///
/// The app first sends the player's progress to the server, because signing out deletes it from the device.
/// If that fails, nothing changes.
class SignOutFlow : public Object {
public:
    /// `provider` is one of the provider codes in `AuthUser`.
    explicit SignOutFlow(std::string provider) : provider(std::move(provider)) {}

    /// Returns whether the account has this login, and this device is signed in with it.
    static bool isLinked(const std::string& provider);
    static bool isBothProviderLink();

private:
    void enabled() override;
    void unlink();
    void signOut();
    void fail(const char* term);
    void goHome();

    const std::string provider;
};
