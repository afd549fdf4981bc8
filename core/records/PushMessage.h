#pragma once

#include "platform/Record.h"

/// What one player's game tells another's outside a match, by way of the relay.
struct PushMessage {
    // Its types. A challenge has one for each kind of room.
    static constexpr const char* ClassicChallenge = "1";
    static constexpr const char* CameOnline = "2";
    static constexpr const char* RequestAccepted = "3";
    static constexpr const char* ChallengeDeclined = "4";
    static constexpr const char* VariantChallenge = "6";
    static constexpr const char* PairChallenge = "7";
    static constexpr const char* FourSeatChallenge = "8";

    std::string type;
    std::string sId, sName; ///< of the sender
    std::string sAvatar;    ///< an avatar's id, or the sender's at the social network
    std::string roomId;
    std::string entryFee; ///< a bet id, not an amount
    /// It has waited for this start, as a notification does for its tap. Not on the wire.
    bool opened = false;

    bool isChallenge() const {
        return type == ClassicChallenge || type == VariantChallenge || privateRoomType() != 0;
    }
    /// The `Room::Kind` of a challenge's room.
    int privateRoomType() const { return type == PairChallenge ? 1 : type == FourSeatChallenge ? 2 : 0; }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"type", &Me::type},       {"sId", &Me::sId},       {"sName", &Me::sName},
        {"sAvatar", &Me::sAvatar}, {"roomId", &Me::roomId}, {"entryFee", &Me::entryFee},
    };
};
