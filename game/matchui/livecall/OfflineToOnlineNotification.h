#pragma once

#include "matchui/livecall/OfflineToOnlineNotificationManager.h"
#include "platform/Screen.h"
#include "shared/session/ChosenMatch.h"

/// Somebody seems to be waiting for the player: a card that slides in over an offline match, offers a live
/// one, and goes by itself.
class OfflineToOnlineNotification : public Screen {
public:
    explicit OfflineToOnlineNotification(const OfflineToOnlinePojo& offlineData);

    static constexpr double SlideSeconds = 1;

    /// One could begin now: this version may play at this hour, and a city suits the player's purse.
    static bool isPossible();

    void OnClick_Play();
    void OnClick_Later();

    Picture ProfilePic{*this, "ProfilePic"};
    /// What the live match costs. One that runs already has been paid.
    Text fee{*this, "fee"};
    Text msgText{*this, "msgText"}, playText{*this, "playText"}, laterText{*this, "laterText", "LATER"};
    /// An emoji.
    Text emojiPic{*this, "emojiPic"};
    Button PlayBtn{*this, "PlayBtn"}, LaterBtn{*this, "LaterBtn"};
    /// How long it stays.
    Prop<double> stay{*this, "stay"};
    Prop<bool> leaving{*this, "leaving", false};

private:
    bool takesTouches() const override { return !leaving; }

    const std::optional<ChosenMatch> offered;
};
