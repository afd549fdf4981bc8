#pragma once

#include "platform/Object.h"

class GameManager;

/// Reports a match to the player's statistics and to the developers' analytics, and requests its adverts.
///
/// The device stores the player's statistics at once. If the player has an account, the server receives them
/// later.
class MatchReports : public Object {
public:
    explicit MatchReports(GameManager& match);

    /// Called when the match has been set up.
    void reportStart();
    /// Called when the player leaves the match before its end.
    void reportLeft();
    /// Called when an offline match is over. `winner` is an index in `Outcome::sides`, or `Outcome::Draw`.
    void reportEnd(int winner);
    /// Called when the first turn of an online match begins.
    void reportOnlineStart() const;
    /// Called when an online match is over. `hasWon` is true if the player at this device has won. `prize` is
    /// the number of coins that the winner gets.
    void reportOnlineEnd(bool hasWon, int64_t prize) const;
    /// Adds to the number of tokens that the player has pocketed in matches against the computer.
    void countSoloPots(int tokens);
    /// Updates the player's level statistics. `tokens` is the number of pocketed tokens, negative if tokens
    /// return to the board. `combos` is the number of shots that pocketed several tokens.
    void countLevelPots(int tokens, int combos);

private:
    void paused(bool on) override;
    void logStart();
    void ManageAdsAtStart();
    void requestEndAdvert();

    GameManager& match;
};
