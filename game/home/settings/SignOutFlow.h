#pragma once

#include "platform/Reply.h"

/// Removes one login from the player's account. If the account has a second login, the player stays signed in
/// with that. Otherwise, the player is signed out and becomes a new guest. In both cases, the home screen
/// then opens.
///
/// Signing out deletes the player's progress from the device. So the app first sends all progress to the
/// server. If that fails, the player is told so, and nothing changes.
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
    void refuse(const char* term);
    void goHome();

    const std::string provider;
};
