#pragma once

#include "home/floating/FloatingAction.h"

class HomeScreen;

/// What a tap on the home screen's floating icon opens.
struct FloatingGoal {
    /// True if the player can open the icon's target now.
    bool isThere = false;
    /// If this is empty, a tap only hides the icon.
    std::function<void()> go = {};
};

/// Returns what the floating icon opens at this moment. Don't store the result, because it may change. For an
/// unknown code, the icon is shown, but a tap does nothing. For a link that isn't a web address, `isThere` is
/// false.
FloatingGoal goalOf(const FloatingAction::FloatingIconData& data, HomeScreen& home);
