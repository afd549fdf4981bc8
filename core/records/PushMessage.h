#pragma once

#include "records/Room.h"

/// A message from one player's app to another's, such as a challenge to a match. The server's push relay
/// delivers it.
struct PushMessage {
    // Types of messages. A challenge has a different type for each kind of room.
    static constexpr const char* ClassicChallenge = "1";
    static constexpr const char* CameOnline = "2";
    static constexpr const char* RequestAccepted = "3";
    static constexpr const char* ChallengeDeclined = "4";
    static constexpr const char* VariantChallenge = "6";
    static constexpr const char* PairChallenge = "7";
    static constexpr const char* FourSeatChallenge = "8";

    std::string type;
    std::string sId, sName; ///< the sender's user id and name
    std::string sAvatar;    ///< an avatar's id, or the sender's id at the social network
    std::string roomId;
    std::string entryFee; ///< a bet id, not an amount
    /// If true, the app acts as if the player had tapped the message's notification.
    bool opened = false;

    bool isChallenge() const {
        return type == ClassicChallenge || type == VariantChallenge || privateRoomType() != Room::Duel;
    }
    /// Returns the `Room::Kind` of the room to which a challenge invites.
    int privateRoomType() const {
        if (type == PairChallenge) return Room::Pair;
        return type == FourSeatChallenge ? Room::Teams : Room::Duel;
    }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"type", &Me::type},       {"sId", &Me::sId},       {"sName", &Me::sName},
        {"sAvatar", &Me::sAvatar}, {"roomId", &Me::roomId}, {"entryFee", &Me::entryFee},
    };
};
