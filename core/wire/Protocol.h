#pragma once

#include "platform/Record.h"

#include <cstdint>

/// What the game and its server say to each other: JSON objects over a `Channel`, told apart by "op".
///
///     game                                        server
///     hello    version secret run                 welcome  user memory session time numbers
///     beat                                        beat     time
///     bye                                         bye      reason
///     live     at value
///     a request, with its number n and `had`      answer   n, and value or error
///                                                 change   n serial, and value or error
///
/// The secret is the device's; `run` names this run of the game, which numbers its requests from 1. The game
/// repeats what has no answer, in order and as `again`, on each new line. Only a `live` value, which the next
/// one replaces in a moment, has no answer and is never repeated or kept, and its writer's own listeners
/// don't hear it. The server keeps its answer to whatever may change something until `had` says that all
/// answers up to that number have arrived; an hour after the last line it may only tell how things stand by
/// now. `memory` changes when it has forgotten the run, `session` when the session has ended meanwhile, and
/// `numbers` with the fees, prices and switches, which games ask for anew then. One of several servers also
/// says its number as `place`, and the id of the `database` that they share. Whoever waits for his turn is
/// sent a beat now and then, unasked.
///
///     get      at                                 the value
///     listen   at                                 no answer: changes, the first of them at once
///     unlisten listener                           no request: it names a listen by its number
///     write    values {path: value}               all or none; null removes
///     try      at expected value                  {done, value}
///     gone     at value                           his presence when the session ends; without value: none
///     call     name arguments                     the function's reply
///     fetch    path                               a plain GET: {status, body or base64}
///     post     path body                          a plain POST: the same
///     config                                      {key: text}
///     signIn   proof?                             {user} or {refused}; a guest without proof
///     link     proof                              the same
///     signOut
namespace Protocol {

inline constexpr int Version = 1;

/// Seconds of silence after which the game sends a beat, and after which either side gives a line up.
inline constexpr double BeatSeconds = 4, SilenceSeconds = 12;
/// A session ends when its game has had no line for so long. A shorter cut is no absence.
inline constexpr double AbsenceSeconds = 30;

/// Requests on their way at a time, and places listened to.
inline constexpr size_t MostUnanswered = 64, MostListeners = 256;
/// Bytes of a message to the server, and to the game.
inline constexpr size_t LargestRequest = 256 * 1024, LargestAnswer = 16 * 1024 * 1024;

/// As a value of a write, {"$":"now"} becomes the server's time in Unix milliseconds.
inline constexpr const char* ServerValue = "$";

/// Why a sign-in or a link is refused.
inline constexpr const char* CredentialAlreadyInUse = "CredentialAlreadyInUse";
inline constexpr const char* AccountExistsWithDifferentCredentials = "AccountExistsWithDifferentCredentials";
inline constexpr const char* ProviderAlreadyLinked = "ProviderAlreadyLinked";
inline constexpr const char* InvalidCredential = "InvalidCredential";

/// Another run has come with the same secret: dialling again at once would only take its place in turn.
inline constexpr const char* Replaced = "this device has connected anew";

} // namespace Protocol

/// Proof that the player is somebody at a provider.
struct Credential {
    std::string providerId; ///< `AuthUser::SocialNetwork` or `AuthUser::Apple`
    std::string token;
    std::string rawNonce = {};

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"provider", &Me::providerId}, {"token", &Me::token}, {"nonce", &Me::rawNonce, WhenEmpty::LeftOut}};
};

/// An account, as the server knows it.
struct CloudUser {
    struct Provider {
        std::string providerId;
        std::string userId; ///< who the player is there

        template <class Me>
        static inline const Field<Me> fields[] = {{"provider", &Me::providerId}, {"id", &Me::userId}};
        bool operator==(const Provider&) const = default;
    };

    std::string uid;
    std::vector<Provider> providers; ///< in the order they were linked; none for a guest

    /// Who the player is at that provider; empty when it isn't linked.
    std::string idAt(std::string_view providerId) const {
        for (auto& provider : providers)
            if (provider.providerId == providerId) return provider.userId;
        return {};
    }

    template <class Me>
    static inline const Field<Me> fields[] = {{"uid", &Me::uid}, {"providers", &Me::providers}};
    bool operator==(const CloudUser&) const = default;
};

/// An id of a provider as a key: its dots are written "~".
inline std::string providerKey(std::string id) {
    std::ranges::replace(id, '.', '~');
    return id;
}
