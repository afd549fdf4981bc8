#pragma once

#include "platform/Numbers.h"
#include "platform/Record.h"
#include "time/Spans.h"

/// A request to become buddies. The server stores a copy for each of the two players, under
/// "buddy/N/<player>/<other player>".
struct BuddyRequest {
    static constexpr const char *Received = "1", *Sent = "2";

    // Data of the other player.
    std::string name;
    std::string avatarId;    ///< an avatar's id, or the player's id at the social network
    std::string requestTime; ///< time of the request, in Unix milliseconds
    std::string type;

    /// True if the sender may send another request. `now` is the server's time. A request that was declined
    /// looks open to the sender until then.
    bool isExpired(int64_t now) const {
        return numberOf<int64_t>(requestTime).value_or(0) + 7 * Span::Day < now;
    }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"n", &Me::name}, {"a", &Me::avatarId}, {"s", &Me::requestTime}, {"t", &Me::type}};

    /// Results of sending or accepting a request: `m` in the server's reply.
    enum Outcome {
        Done = 200,
        AreBuddies = 201, ///< the other player had sent a request, too, so both are buddies now
        ListIsFull = 401,
        OtherListIsFull = 402,
        TooMany = 403, ///< too many of the player's requests are still unanswered
    };
};
