#pragma once

#include "platform/Record.h"

/// A player's user record: who they are, and how they sign in.
struct AuthUser {
    /// Codes of sign-in providers. `allProvider` lists all that the account has, separated by commas.
    static constexpr const char* Guest = "0";
    static constexpr const char* SocialNetwork = "1";
    static constexpr const char* Apple = "2";

    std::string avatarId; ///< "0": the profile picture of the social-network account
    std::string countryId;
    std::string name;
    std::string provider; ///< provider of the account's primary sign-in
    std::string fbId;     ///< social-network user id; empty for other accounts
    std::string allProvider;

    /// Returns whether the player can sign in with this provider. Don't use this function to find guests,
    /// because `allProvider` may still contain `Guest` after a guest has linked another provider.
    bool signsInWith(std::string_view code) const {
        return provider == code || allProvider.find(code) != std::string::npos;
    }
    /// Updates the record after a new sign-in. If the provider is the same as before, the player keeps their
    /// name and avatar. They also keep the name if the new provider hasn't sent one.
    void signInAgain(const AuthUser& newSignIn);

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"a", &Me::avatarId, WhenEmpty::Null},
        {"c", &Me::countryId, WhenEmpty::Null},
        {"n", &Me::name, WhenEmpty::Null},
        {"p", &Me::provider, WhenEmpty::Null},
        {"f", &Me::fbId},
        {"ap", &Me::allProvider, WhenEmpty::Null},
    };
};

/// The same stored record as `AuthUser`, with additional fields.
struct User {
    std::string avatarId; ///< avatar
    std::string b;
    std::string countryId; ///< country
    std::string name;      ///< name
    std::string provider;  ///< provider
    std::string allProvider;
    std::string fbId;
    std::string iid;
    std::string pa;
    int e = 0;
    int h = 1;
    int d = 0;
    int i = 0;
    int nl = 0;
    std::string id;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"a", &Me::avatarId}, {"b", &Me::b},        {"c", &Me::countryId},
        {"n", &Me::name},     {"p", &Me::provider}, {"ap", &Me::allProvider},
        {"f", &Me::fbId},     {"iid", &Me::iid},    {"pa", &Me::pa},
        {"e", &Me::e},        {"h", &Me::h},        {"d", &Me::d},
        {"i", &Me::i},        {"nl", &Me::nl},      {"id", &Me::id},
    };
};
