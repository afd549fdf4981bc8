#pragma once

#include "records/Room.h"
#include "shell/popups/PopupAnimation.h"
#include "social/page/FriendRow.h"

/// The player's friends, and those whom he has met lately, to be called to his room. Who is there comes
/// first.
class InvitePopup : public PopupAnimation {
public:
    /// It goes with the lobby, whose room this is, and when that has no place left. `roomId` may have the
    /// letter of a side behind its digits.
    InvitePopup(Object* lobby, const Room& room, const std::string& roomId);

    Text title{*this, "title", "Invite_friends"};
    Button closeBtn{*this, "closeBtn"};
    List<FriendRow> friends{*this, "friends"};
    /// For who has nobody to call yet.
    Text emptyText{*this, "emptyText", "Nobody_to_invite_yet"};

private:
    void started() override;
    void frame() override;
    void draw(FriendRow& row);
    bool isHere(const FriendRow& row) const { return room.slotOf(row.uid) >= 0; }

    const Ref<Object> lobby;
    const Room& room;
};
