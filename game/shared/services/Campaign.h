#pragma once

#include "platform/Reply.h"

/// The campaign: a series of levels for a single player.
class Campaign {
public:
    virtual ~Campaign() = default;
    /// Returns whether there is at least one level to play.
    virtual bool hasLevels() const = 0;
    /// Loads the levels, unless they are loaded or being loaded already. Calls `done` at the end, even if
    /// there are no levels.
    virtual void Load(Reply<> done) { done(); }
    /// After a win in the campaign, the map of the levels asks the player to rate the app. Call this function
    /// when the player begins another kind of match, so that the map no longer asks.
    virtual void forgetWin() {}
};
