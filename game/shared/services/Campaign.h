#pragma once

/// The campaign: a series of levels for a single player.
class Campaign {
public:
    virtual ~Campaign() = default;
    /// Returns whether there is at least one level to play.
    virtual bool hasLevels() const = 0;
    /// After a win in the campaign, the map of the levels asks the player to rate the app. Call this function
    /// when the player begins another kind of match, so that the map no longer asks.
    virtual void cancelRatingRequest() {}
};
