#pragma once

#include "records/Room.h"
#include "shell/popups/PopupAnimation.h"
#include "social/page/FriendRow.h"

/// Lists the player's friends and recent opponents, so that the player can invite them to a private room.
/// Online players are first.
class InvitePopup : public PopupAnimation {
public:
    /// Friends are invited to the room `roomId`. In a match of two teams, a letter at the end of `roomId`
    /// selects the team. The popup closes when `lobby` is destroyed or `room` is full.
    InvitePopup(Object* lobby, const Room& room, const std::string& roomId);

    Text title{*this, "title", "Invite_friends"};
    Button closeBtn{*this, "closeBtn"};
    List<FriendRow> friends{*this, "friends"};
    /// Visible if there is nobody to invite.
    Text emptyText{*this, "emptyText", "Nobody_to_invite_yet"};

private:
    void started() override;
    void frame() override;
    void refreshRow(FriendRow& row);
    bool isInRoom(const FriendRow& row) const { return room.slotOf(row.uid) >= 0; }

    const Ref<Object> lobby;
    const Room& room;
};
