#pragma once

#include <string>

class Object;

/// Lists the player's friends, for him to call some to his room.
class FriendInvites {
public:
    virtual ~FriendInvites() = default;
    /// Over the lobby. They are called to that room, whose id may have the letter of a side behind its
    /// digits.
    virtual void Show_InvitePopup(Object& lobby, const std::string& roomId) = 0;
};
