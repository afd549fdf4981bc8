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
    /// joined. `onAnswered` receives true if the player has joined the room or knows why that isn't possible,
    /// and false if the server hasn't answered. It isn't called if the player returns to a running match.
    virtual void Join(const std::string& roomId, Loading* loading, Reply<int> onTooFewCoins,
                      int privateRoomType, std::optional<int> betId = {}, Reply<bool> onAnswered = {}) = 0;
    /// Returns whether the player's request to enter a private room is still waiting for the server's answer.
    virtual bool isJoining() const = 0;
};
