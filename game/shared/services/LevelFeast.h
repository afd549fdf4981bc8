#pragma once

/// Celebrates the levels that the player has reached since the last time, all of them at once: in the first
/// place that comes to it.
class LevelFeast {
public:
    virtual ~LevelFeast() = default;
    /// Over the whole screen, if there are any; `known` is a level that the account may yet have to hear of.
    /// Says whether it does.
    virtual bool celebrate(int known = 0) = 0;
    /// By the way, where the player has something else to do.
    virtual void mention() = 0;
};
