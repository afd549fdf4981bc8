#pragma once

#include "matchui/livecall/OfflineToOnlineNotificationManager.h"
#include "platform/Screen.h"
#include "shared/session/ChosenMatch.h"

/// A card that slides in over an offline match and invites the player to an online match. It looks like a
/// message from another player, and closes by itself.
class OfflineToOnlineNotification : public Screen {
public:
    explicit OfflineToOnlineNotification(const OfflineToOnlinePojo& offlineData);

    static constexpr double SlideSeconds = 1;

    /// True if the player can start an online match now, or return to a running one.
    static bool isPossible();

    void OnClick_Play();
    void OnClick_Later();

    Picture ProfilePic{*this, "ProfilePic"};
    /// Entry fee of the online match. Hidden if the player returns to a running match, which is already paid.
    Text fee{*this, "fee"};
    Text msgText{*this, "msgText"}, playText{*this, "playText"}, laterText{*this, "laterText", "LATER"};
    /// Emoji beside the message.
    Text emojiPic{*this, "emojiPic"};
    Button PlayBtn{*this, "PlayBtn"}, LaterBtn{*this, "LaterBtn"};
    /// Seconds for which the card stays visible.
    Prop<double> stay{*this, "stay"};
    Prop<bool> leaving{*this, "leaving", false};

private:
    bool takesTouches() const override { return !leaving; }

    const std::optional<ChosenMatch> offeredMatch;
};
