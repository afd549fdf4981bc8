#pragma once

#include "platform/Record.h"

/// A player's user record: who they are, and how they sign in.
struct AuthUser {
    /// Sign-in providers. `allProvider` joins them with commas.
    static constexpr const char* Guest = "0";
    static constexpr const char* SocialNetwork = "1";
    static constexpr const char* Apple = "2";

    std::string avatarId; ///< "0": the picture of the social-network account
    std::string countryId;
    std::string name;
    std::string provider; ///< of the account's primary sign-in
    std::string fbId;     ///< social-network user id; empty for other accounts
    std::string allProvider;

    /// Whether the account signs in with a provider, as its primary or as a linked one. Guests are told by
    /// `provider` alone: accounts that began as a guest's may still list it.
    bool signsInWith(std::string_view code) const {
        return provider == code || allProvider.find(code) != std::string::npos;
    }
    /// Takes over a new sign-in. As long as the provider stays the same, the player keeps name, avatar,
    /// social id and country.
    void signInAgain(const AuthUser& now);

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

/// The server's fuller form of a user record. The game reads avatar, country, name and provider, and carries
/// the rest.
struct User {
    std::string a; ///< avatar
    std::string b;
    std::string c; ///< country
    std::string n; ///< name
    std::string p; ///< provider
    std::string ap;
    std::string f;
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
        {"a", &Me::a},   {"b", &Me::b}, {"c", &Me::c},     {"n", &Me::n},   {"p", &Me::p},
        {"ap", &Me::ap}, {"f", &Me::f}, {"iid", &Me::iid}, {"pa", &Me::pa}, {"e", &Me::e},
        {"h", &Me::h},   {"d", &Me::d}, {"i", &Me::i},     {"nl", &Me::nl}, {"id", &Me::id},
    };
};
