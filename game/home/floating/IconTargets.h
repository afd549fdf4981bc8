#pragma once

#include "home/floating/FloatingAction.h"

class HomeScreen;

/// What a tap on the home screen's floating icon opens.
struct IconTarget {
    /// True if the player can open the icon's target now.
    bool isAvailable = false;
    /// Opens the icon's target. If this is empty, a tap hides the icon instead.
    std::function<void()> open = {};
};

/// Returns what a tap on the floating icon would open now. Don't store the result, because it can change, for
/// example when a sale ends.
IconTarget iconTarget(const FloatingAction::FloatingIconData& data, HomeScreen& home);
