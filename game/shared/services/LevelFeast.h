#pragma once

/// Celebrates when the player has reached a new level. Several new levels are celebrated together, by the
/// first screen that calls one of these functions.
class LevelFeast {
public:
    virtual ~LevelFeast() = default;
    /// Shows the celebration on the whole screen if the player has reached a new level. Returns whether it
    /// does. `known` is a level that the caller knows already, because the account data may not have it yet.
    virtual bool celebrate(int known = 0) = 0;
    /// Shows only a small notification of a new level, because the player is about to do something else.
    virtual void mention() = 0;
};
