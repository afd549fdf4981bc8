#pragma once

#include "platform/Controls.h"

/// The ways to call friends to the game: those that the device has.
class InviteWays : public Group {
public:
    explicit InviteWays(Node& page);

    /// By any app, by the messaging app for it, at the social network.
    Button Invite_to_All{*this, "Invite_to_All"}, Invite_On_Whatsapp{*this, "Invite_On_Whatsapp"};
    Button Invite_On_FaceBook{*this, "Invite_On_FaceBook"};

    /// The network may have come.
    void refresh();
};
