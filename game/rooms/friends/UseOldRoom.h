#pragma once

#include "rooms/friends/Challenge.h"
#include "shell/popups/PopupAnimation.h"

/// Asks whether to invite a friend to the player's last room or to a new one.
class UseOldRoom : public PopupAnimation {
public:
    /// `match` contains the number of the new room.
    UseOldRoom(const ChallengedFriend& buddy, const ChosenMatch& match);

    Text title{*this, "title", "Use_old_room"};
    Text roomId{*this, "roomId"}, entryFee{*this, "entryFee"};
    Button reuseBtn{*this, "reuseBtn"}, createBtn{*this, "createBtn"}, closeBtn{*this, "closeBtn"};
    Text reuseText{*this, "reuseText", "Reuse_room"}, createText{*this, "createText", "Create_room"};
};
