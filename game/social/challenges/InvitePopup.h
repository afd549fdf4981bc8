#pragma once

#include "records/Room.h"
#include "shell/popups/PopupAnimation.h"
#include "social/page/FriendRow.h"

/// Lists the player's friends and recent opponents, so that the player can invite them to a private room.
/// Online players are first.
class InvitePopup : public PopupAnimation {
public:
    /// The popup closes when `lobby` closes or `room` has no free seat. `roomId` may end with a letter that
    /// chooses one of the two teams.
    InvitePopup(Object* lobby, const Room& room, const std::string& roomId);

    Text title{*this, "title", "Invite_friends"};
    Button closeBtn{*this, "closeBtn"};
    List<FriendRow> friends{*this, "friends"};
    /// Visible if there is nobody to invite.
    Text emptyText{*this, "emptyText", "Nobody_to_invite_yet"};

private:
    void started() override;
    void frame() override;
    void draw(FriendRow& row);
    bool isHere(const FriendRow& row) const { return room.slotOf(row.uid) >= 0; }

    const Ref<Object> lobby;
    const Room& room;
};
