#pragma once

#include "shell/popups/PopupAnimation.h"

#include <array>

/// Asks for the number of a friend's room. The popup has its own digit buttons, so that the device's keyboard
/// doesn't open.
class JoinRoom : public PopupAnimation {
public:
    /// `privateRoomType` is the kind of room to look for first. If no such room has the typed number, the
    /// other kinds are tried.
    explicit JoinRoom(int privateRoomType = 0);

    Text title{*this, "title", "Enter_room_number"};
    Button closeBtn{*this, "closeBtn"};
    /// Keeps only the digits of a typed or pasted text.
    Input roomIdField{*this, "roomIdField"};

    struct Keypad : Group {
        explicit Keypad(Node& popup) : Group(popup, "keypad") {}
        std::array<Button, 10> digits{{{*this, "0"},
                                       {*this, "1"},
                                       {*this, "2"},
                                       {*this, "3"},
                                       {*this, "4"},
                                       {*this, "5"},
                                       {*this, "6"},
                                       {*this, "7"},
                                       {*this, "8"},
                                       {*this, "9"}}};
        Button deleteBtn{*this, "deleteBtn"};
    } keypad{*this};

    Button joinNowBtn{*this, "joinNowBtn"};
    Text joinText{*this, "joinText", "join"};

private:
    const int privateRoomType;
    void JoinNowBtn_OnClick();
};
