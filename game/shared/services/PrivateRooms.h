#pragma once

#include "platform/Reply.h"

#include <optional>

class Loading;

/// Manages private rooms, in which friends meet for a match.
class PrivateRooms {
public:
    virtual ~PrivateRooms() = default;
    /// Joins a private room if it is open and the player can pay its entry fee. Otherwise tells the player
    /// the reason. If the player has too few coins, `tooPoor` receives the id of the room's bet. If `betId`
    /// is set, joins the room only if it has that bet. `loading` is the spinner to show meanwhile, or null.
    virtual void Join(const std::string& roomId, Loading* loading, Reply<int> tooPoor, int privateRoomType,
                      std::optional<int> betId = {}) = 0;
};
