#pragma once

/// Celebrates that the player has reached a new level. Each new level is celebrated only once, by the first
/// screen that calls `celebrate` or `showNotification`.
class LevelCelebration {
public:
    virtual ~LevelCelebration() = default;
    /// Returns whether the player has reached a new level. If so, covers the screen with a celebration.
    /// `reportedLevel` is the player's level if the server has just reported it, otherwise 0.
    virtual bool celebrate(int reportedLevel = 0) = 0;
    /// Shows a new level only in a small notification, for example at the beginning of a match.
    virtual void showNotification() = 0;
};
