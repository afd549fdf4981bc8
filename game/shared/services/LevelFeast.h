#pragma once

/// Celebrates that the player has reached a new level. The first screen that calls one of these functions
/// celebrates all levels that are new since the last celebration.
class LevelFeast {
public:
    virtual ~LevelFeast() = default;
    /// If the player has reached a new level, covers the screen with the celebration and returns true.
    /// `known` is the player's level if the caller has already received it from the server. The account data
    /// may still have the old level.
    virtual bool celebrate(int known = 0) = 0;
    /// Shows only a small notification of a new level, because the player is about to do something else.
    virtual void mention() = 0;
};
