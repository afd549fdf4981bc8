#pragma once

#include "platform/Reply.h"

/// The levels that a player climbs alone.
class Campaign {
public:
    virtual ~Campaign() = default;
    /// There is at least one level to play.
    virtual bool hasLevels() const = 0;
    /// Reads the levels, unless that is under way or done. Answers at the end, also when there are none.
    virtual void Load(Reply<> done) { done(); }
    /// Something else was played since the last win: the map no longer asks what the player thinks of the
    /// game.
    virtual void forgetWin() {}
};
