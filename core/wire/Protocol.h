#pragma once

#include "platform/Record.h"

#include <cstdint>

/// The protocol between the app and its server: JSON objects that are sent over a `Channel`. The member "op"
/// is the type of a message:
///
///     from the app                                from the server
///     hello    version secret run                 welcome  user memory session time numbers
///     beat                                        beat     time
///     bye                                         bye      reason
///     live     at value
///     a request, with its number n and `had`      answer   n, and value or error
///                                                 change   n serial, and value or error
///
/// Identity: `secret` identifies the device. `run` identifies this run of the app, which numbers its
/// requests from 1.
///
/// Requests: On each new connection, the app repeats all unanswered requests in order, and marks them with
/// `again`. The server stores its answers to requests that may change something, so that it never processes
/// them twice. `had` is the number up to which the app has received all answers. The server then deletes
/// these answers. An hour after the last connection, it also deletes most of the other answers. If the app
/// repeats a request whose answer was deleted, the server runs the request again, but without its writes.
///
/// Live values: `live` sends a value that is soon replaced by the next one. The server doesn't store or
/// answer live values. It sends them to all listeners, except those of the sender.
///
/// Welcome: The app compares `memory`, `session` and `numbers` with the values from its previous connection.
/// If `memory` is different, the server has lost its data about this run. If `session` is different, the
/// player's session has ended. If `numbers` is different, the app requests the new fees, prices and switches.
/// If several servers share their records, the message has two more members: `place` is the number of the
/// server, and `database` is the id of the shared records.
///
/// Beats: If an app's requests have to wait for their turn, the server sends a beat now and then. So the app
/// knows that the connection still works.
///
/// These are the requests, with their members and answers:
///
///     get      at                                 the value
///     listen   at                                 no answer, but a change at once and for each new value
///     unlisten listener                           not a request: ends the listen with this number
///     write    values {path: value}               writes all values or none; null removes a value
///     try      at expected value                  {done, value}: writes only if the old value is as expected
///     gone     at value                           sets the presence that is written when the session ends;
///                                                 without a value, nothing is written
///     call     name arguments                     the function's result
///     fetch    path                               like an HTTP GET: {status, body or base64}
///     post     path body                          like an HTTP POST: the same answer
///     config                                      {key: text}
///     signIn   proof?                             {user} or {refused}; signs in a guest if there is no proof
///     link     proof                              {user} or {refused}
///     signOut
namespace Protocol {

inline constexpr int Version = 1;

/// In seconds. The app sends a beat every `BeatSeconds`. The app and the server both close a connection on
/// which nothing has arrived for `SilenceSeconds`.
inline constexpr double BeatSeconds = 4, SilenceSeconds = 12;
/// A session ends when the player's app has had no connection for this many seconds. A shorter interruption
/// doesn't count as absence.
inline constexpr double AbsenceSeconds = 30;

/// The most requests of an app that can be unanswered at a time, and the most listeners of a connection.
inline constexpr size_t MostUnanswered = 64, MostListeners = 256;
/// Size limits in bytes for a message from the app to the server, and for a message from the server to the
/// app.
inline constexpr size_t LargestRequest = 256 * 1024, LargestAnswer = 16 * 1024 * 1024;

/// If a written value is {"$":"now"}, the server replaces it by its own time in Unix milliseconds.
inline constexpr const char* ServerValue = "$";

/// Reasons why the server refuses to sign in a player or to link an account.
inline constexpr const char* CredentialAlreadyInUse = "CredentialAlreadyInUse";
inline constexpr const char* AccountExistsWithDifferentCredentials = "AccountExistsWithDifferentCredentials";
inline constexpr const char* ProviderAlreadyLinked = "ProviderAlreadyLinked";
inline constexpr const char* InvalidCredential = "InvalidCredential";

/// The server ends a connection for this reason if another run of the app has connected with the same secret.
/// The ended run must wait before it connects again. Otherwise the two runs would keep replacing each other.
inline constexpr const char* Replaced = "this device has connected anew";

} // namespace Protocol

/// The player's proof of identity from a sign-in provider.
struct Credential {
    std::string providerId; ///< `AuthUser::SocialNetwork` or `AuthUser::Apple`
    std::string token;
    std::string rawNonce = {};

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"provider", &Me::providerId}, {"token", &Me::token}, {"nonce", &Me::rawNonce, WhenEmpty::LeftOut}};
};

/// A player's account on the server.
struct CloudUser {
    struct Provider {
        std::string providerId;
        std::string userId; ///< the player's id at the provider

        template <class Me>
        static inline const Field<Me> fields[] = {{"provider", &Me::providerId}, {"id", &Me::userId}};
        bool operator==(const Provider&) const = default;
    };

    std::string uid;
    std::vector<Provider> providers; ///< in the order in which they were linked; empty for a guest

    /// Returns the player's id at a provider. Returns an empty text if the provider isn't linked.
    std::string idAt(std::string_view providerId) const {
        for (auto& provider : providers)
            if (provider.providerId == providerId) return provider.userId;
        return {};
    }

    template <class Me>
    static inline const Field<Me> fields[] = {{"uid", &Me::uid}, {"providers", &Me::providers}};
    bool operator==(const CloudUser&) const = default;
};

/// Converts the id of a provider to a key. Keys can't contain dots, so "." becomes "~".
inline std::string providerKey(std::string id) {
    std::ranges::replace(id, '.', '~');
    return id;
}
