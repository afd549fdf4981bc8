#pragma once

class Object;

/// Lists the player's friends, for him to call some to his room.
class FriendInvites {
public:
    virtual ~FriendInvites() = default;
    /// Over the lobby; they are called to the room that `chosenMatch().RoomId` names.
    virtual void Show_InvitePopup(Object& lobby) = 0;
};
