#pragma once

#include "shell/popups/PopupAnimation.h"
#include "social/page/FriendRow.h"

/// The player's friends, and those whom he has met lately, to be called to his room. Who is there comes
/// first.
class InvitePopup : public PopupAnimation {
public:
    /// It goes with the lobby. `roomId` may have the letter of a side behind its digits.
    InvitePopup(Object* lobby, const std::string& roomId);

    Text title{*this, "title", "Invite_friends"};
    Button closeBtn{*this, "closeBtn"};
    List<FriendRow> friends{*this, "friends"};
    /// For who has nobody to call yet.
    Text emptyText{*this, "emptyText", "Nobody_to_invite_yet"};

private:
    void started() override;
    void frame() override;
    static void draw(FriendRow& row);

    const Ref<Object> lobby;
};
