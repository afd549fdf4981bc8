#pragma once

/// The levels that a player climbs alone.
class Campaign {
public:
    virtual ~Campaign() = default;
    /// There is at least one level to play.
    virtual bool hasLevels() const = 0;
};
