#pragma once

#include "backend/cloud/Session.h"

#include <map>

/// Tracks whether other players are online or in a match.
class OthersPresence : public Object {
public:
    explicit OthersPresence(Object& parent) : Object(parent) {}

    /// Tracks exactly these players from now on. Pass the most important ones first, because the number of
    /// listeners is limited.
    void track(const std::vector<std::string>& uids);
    /// Returns 0 if the player is offline, 1 if online, and 2 if in a match. Players who aren't tracked count
    /// as offline.
    int presenceOf(const std::string& uid) const;
    Event<const std::string&> onChange;

private:
    struct TrackedPlayer {
        Subscription listener;
        int state = 0;
    };
    std::map<std::string, TrackedPlayer> players;
};
