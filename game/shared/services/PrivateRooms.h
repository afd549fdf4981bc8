#pragma once

#include "platform/Reply.h"

#include <optional>

class Loading;

/// Manages private rooms, in which friends meet for a match.
class PrivateRooms {
public:
    virtual ~PrivateRooms() = default;
    /// Joins a private room, or tells the player why that isn't possible. If the player has too few coins,
    /// `onTooFewCoins` receives the id of the room's bet. If `betId` is set, a room with another bet isn't
    /// joined.
    virtual void Join(const std::string& roomId, Loading* loading, Reply<int> onTooFewCoins,
                      int privateRoomType, std::optional<int> betId = {}) = 0;
};
