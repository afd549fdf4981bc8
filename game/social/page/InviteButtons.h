#pragma once

#include "platform/Controls.h"

/// Buttons to invite friends to the game. Only the buttons that work on this device are visible.
class InviteButtons : public Group {
public:
    explicit InviteButtons(Node& page);

    /// Invite friends with any app, with the messaging app, or at the social network.
    Button Invite_to_All{*this, "Invite_to_All"}, Invite_On_Whatsapp{*this, "Invite_On_Whatsapp"};
    Button Invite_On_FaceBook{*this, "Invite_On_FaceBook"};

    /// Updates which buttons are visible, because the social network may have become available.
    void refresh();
};
