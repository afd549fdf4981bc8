#pragma once

/// The player's place in the weekly league.
class League {
public:
    virtual ~League() = default;
    /// Asks the server for it again.
    virtual void Fetch_Rank() = 0;
};
