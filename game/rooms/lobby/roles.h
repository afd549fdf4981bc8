#pragma once

#include <string>

class Object;
struct Room;

/// Interface that lists the player's friends, to invite some of them to a private room.
class FriendInvites {
public:
    virtual ~FriendInvites() = default;
    /// Opens the list over the lobby. The list closes when the room is full. Friends are invited to `roomId`,
    /// which may have a letter for one of the two teams after its digits.
    virtual void Show_InvitePopup(Object& lobby, const Room& room, const std::string& roomId) = 0;
};
