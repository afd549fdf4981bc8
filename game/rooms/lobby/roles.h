#pragma once

#include <string>

class Object;
struct Room;

/// Lists the player's friends, for him to call some to his room.
class FriendInvites {
public:
    virtual ~FriendInvites() = default;
    /// Over the lobby, as long as there is a place in its room. They are called to that one, whose id may
    /// have the letter of a side behind its digits.
    virtual void Show_InvitePopup(Object& lobby, const Room& room, const std::string& roomId) = 0;
};
