#pragma once

#include "platform/Signal.h"

// What a match brings besides its prize, for the screen of its result.

/// Who keeps the player's chests.
class WonChests {
public:
    virtual ~WonChests() = default;
    /// The match has brought one.
    virtual void chestWon() = 0;
    /// There is no place for another.
    virtual bool isFull() const = 0;
};

/// Who keeps the player's piggy bank.
class MatchSavings {
public:
    virtual ~MatchSavings() = default;
    /// Coins that have gone into it from that match; 0 while the server has told of none.
    virtual int savedBy(const std::string& gameId) const = 0;
    /// They have been shown.
    virtual void seen() = 0;
    /// A file of assets/art.
    virtual const char* picture() const = 0;
    Event<> onSaved;
};
