#pragma once

#include "platform/App.h"
#include "social/requests/BuddyRequestPopup.h"

/// Has what others want of the player slide in over whatever he does: one card at a time, the most urgent
/// first. During an online match only requests to become buddies come; the others mean nothing after it.
class FriendCalls : public Object {
public:
    FriendCalls() { provide<FriendCalls>(*this); }

    /// Whether he is heard now: not whom the player has blocked, and strangers only now and then, or they
    /// would fill his screen.
    bool mayCall(const std::string& uid) const;
    /// If he may. It takes the place of the same player's last one of that kind.
    void show(FriendCall call);
    /// It has been answered elsewhere, or there is nothing to answer any more.
    void drop(FriendCall::Kind kind, const std::string& uid);

private:
    void frame() override;

    std::vector<FriendCall> waiting;
    Ref<BuddyRequestPopup> popup;
    double strangersFrom = 0; ///< when the next stranger may call
};

/// Those of the running game.
inline FriendCalls& friendCalls() { return *find<FriendCalls>(); }
