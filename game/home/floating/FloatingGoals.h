#pragma once

#include "home/floating/FloatingAction.h"

class HomeScreen;

/// Where a tap on the floating icon leads.
struct FloatingGoal {
    /// Whether the player can get there now.
    bool isThere = false;
    /// Empty: the tap only puts the icon away.
    std::function<void()> go = {};
};

/// As things stand at this moment, so it is not to be kept. An unknown code is only to be seen; a link that
/// isn't one of the web leads to nothing that is there.
FloatingGoal goalOf(const FloatingAction::FloatingIconData& data, HomeScreen& home);
