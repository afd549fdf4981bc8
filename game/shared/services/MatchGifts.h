#pragma once

#include "platform/Signal.h"

// Interfaces for what a match can bring besides its prize: chests, and coins for the piggy bank. The result
// screen shows these gifts.

/// Manages the player's chests.
class WonChests {
public:
    virtual ~WonChests() = default;
    /// Must be called when the player has won a chest in a match.
    virtual void chestWon() = 0;
    /// Returns whether all slots for chests are occupied.
    virtual bool isFull() const = 0;
};

/// Manages the player's piggy bank.
class MatchSavings {
public:
    virtual ~MatchSavings() = default;
    /// Returns the number of coins that a match has added to the piggy bank. Returns 0 until the server has
    /// reported them.
    virtual int coinsFrom(const std::string& gameId) const = 0;
    /// Must be called when the result screen has shown the coins that the match has added to the piggy bank.
    virtual void markShown() = 0;
    /// Returns the path of the piggy bank's image in assets/art.
    virtual const char* picture() const = 0;
    Event<> onSaved;
};
