#pragma once

#include "platform/Reply.h"

#include <optional>

class Loading;

/// Rooms in which friends meet for a match.
class PrivateRooms {
public:
    virtual ~PrivateRooms() = default;
    /// Checks the room and the player's coins, and says itself what stands in the way. `loading` may be null.
    /// `tooPoor` is answered only when coins are missing, with the room's bet id. Who was told a bet joins
    /// for no other one.
    virtual void Join(const std::string& roomId, Loading* loading, Reply<int> tooPoor, int privateRoomType,
                      std::optional<int> betId = {}) = 0;
};
