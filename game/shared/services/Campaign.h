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
    /// Must be called when the player begins a match outside the campaign. The map of the levels then no
    /// longer asks for a rating of the app because of an earlier win.
    virtual void forgetWin() {}
};
