#pragma once

#include "platform/Record.h"

/// A request to become buddies, as the server keeps it with each of the two: "buddy/N/<uid>/<the other>".
struct BuddyRequest {
    static constexpr const char *Received = "1", *Sent = "2";

    // Of the other one.
    std::string name;
    std::string avatarId; ///< an avatar's id, or the player's at the social network
    std::string moment;   ///< when he was asked, in Unix milliseconds
    std::string type;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"n", &Me::name}, {"a", &Me::avatarId}, {"s", &Me::moment}, {"t", &Me::type}};

    /// What comes of asking somebody, or of accepting him: `m` of the server's reply.
    enum Outcome {
        Done = 200,
        AreBuddies = 201, ///< who has been asked had asked too
        ListIsFull = 401,
        OtherListIsFull = 402,
        TooMany = 403, ///< of his requests wait for an answer
    };
};
