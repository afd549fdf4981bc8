#pragma once

#include "platform/App.h"
#include "social/requests/BuddyRequestPopup.h"

/// Shows messages from other players as cards that slide in over any screen. Only one card is visible at a
/// time, the most urgent first. During an online match, only friend requests are shown. Challenges wait until
/// the match is over.
class FriendNotifications : public Object {
public:
    FriendNotifications() { provide<FriendNotifications>(*this); }

    /// Returns whether messages from this player may be shown now. Blocked players are always ignored.
    /// Messages from strangers are limited, because they could fill the screen.
    bool mayShow(const std::string& uid) const;
    /// Shows a message if `mayShow` allows it. It replaces the same player's last message of that kind.
    void show(FriendNotification notification);
    /// Removes a message that was answered elsewhere or is outdated.
    void remove(FriendNotification::Kind kind, const std::string& uid);

private:
    void frame() override;
    void postponeCard();

    std::vector<FriendNotification> queue;
    Ref<BuddyRequestPopup> popup;
    double nextStrangerTime = 0; ///< when a stranger's next message may be shown
};

inline FriendNotifications& friendNotifications() { return *find<FriendNotifications>(); }
