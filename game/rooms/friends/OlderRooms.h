#pragma once

#include "platform/List.h"
#include "shell/popups/PopupAnimation.h"

// Older popups for private rooms. They were never finished, and their buttons have no function.

/// Older popup that asks for the number of a friend's room. Its buttons have no function.
class PlayWithFriendMultiplayer : public PopupAnimation {
public:
    PlayWithFriendMultiplayer();

    Text title{*this, "title", "Enter_room_number"}, joinText{*this, "joinText", "join"};
    Input roomId{*this, "roomId"};
    Button copyBtn{*this, "copyBtn"}, joinNowBtn{*this, "joinNowBtn"}, closeBtn{*this, "closeBtn"};
};

/// Unfinished popup to choose a bet and create a room. Its list contains only placeholder texts.
class CreateJoinRoom : public PopupAnimation {
public:
    CreateJoinRoom();

    Text title{*this, "title", "PLAY_WITH_FRIENDS_PrivateRoom"};
    struct Entry : Row {
        Text text{*this, "text"};
    };
    List<Entry> container{*this, "container"};
    Prop<int> currentPosition{*this, "currentPosition", 0};
    Button PreviousBet{*this, "PreviousBet"}, NextBet{*this, "NextBet"};
    Button CreateRoom{*this, "CreateRoom"}, JoinRoom{*this, "JoinRoom"}, closeBtn{*this, "closeBtn"};
    Text createText{*this, "createText", "Create_room"}, joinText{*this, "joinText", "Join_room"};
};
