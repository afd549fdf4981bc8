#pragma once

#include "platform/Screen.h"

#include <functional>

/// A message from another player: a friend request, a challenge, or a notification that a friend is online.
struct FriendNotification {
    enum class Kind { BuddyRequest, OnlineStatus, Challenge }; ///< ordered by urgency, the most urgent last

    Kind kind;
    std::string uid, name, avatarId;
    /// Seconds until the card disappears without an answer. 0 if it stays until the player answers.
    double secondsShown = 0;
    /// Called with the player's answer. If it returns false, the card stays open.
    std::function<bool(bool yes)> answer;
    int64_t coins = 0; ///< the entry fee of a challenge
};

/// A card that slides in from the top and shows a message from another player.
class BuddyRequestPopup : public Screen {
public:
    explicit BuddyRequestPopup(const FriendNotification& notification);

    /// Slides the card out and then destroys it.
    void Hide();

    const FriendNotification notification;

    Prop<FriendNotification::Kind> what{*this, "what", notification.kind};
    Picture ProfilePic{*this, "ProfilePic"}, frameImg{*this, "frameImg"};
    Text Name{*this, "Name"}, message{*this, "message"};
    Button Accept{*this, "Accept"}, Decline{*this, "Decline"};
    Text acceptText{*this, "acceptText"}, declineText{*this, "declineText"};
    Prop<double> stay{*this, "stay", notification.secondsShown};
    Prop<bool> leaving{*this, "leaving", false};
    /// True for a friend request during a match. It is shown as a strip that covers neither the board nor the
    /// buttons.
    Prop<bool> inMatch{*this, "inMatch", false};

private:
    void frame() override;
    bool takesTouches() const override;

    double openedAt = 0, destroyAt = 0; ///< in seconds of `App::screenTime`
};
