#pragma once

#include "platform/Reply.h"

/// The player gives up one login. An account that has a second one goes on with that; else he is signed out
/// and becomes a new guest. Either way he is led home.
///
/// Signing out makes the device forget what he has played. So nothing happens before the server has all of
/// it; where that can't be, he is told and stays who he is.
class SignOutFlow : public Object {
public:
    /// `provider` is a code of `AuthUser`.
    explicit SignOutFlow(std::string provider) : provider(std::move(provider)) {}

    /// The account has that login, and this device holds it.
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
