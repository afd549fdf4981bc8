#pragma once

#include "platform/Reply.h"

#include <optional>

class Loading;

/// Manages private rooms, in which friends meet for a match.
class PrivateRooms {
public:
    virtual ~PrivateRooms() = default;
    /// Joins a room if it is open and the player has enough coins. Otherwise shows a message with the reason.
    /// If coins are missing, `tooPoor` receives the room's bet id. If `betId` is set, joins only a room with
    /// that bet. `loading` may be null.
    virtual void Join(const std::string& roomId, Loading* loading, Reply<int> tooPoor, int privateRoomType,
                      std::optional<int> betId = {}) = 0;
};
