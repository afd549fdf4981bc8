#pragma once

#include "platform/Object.h"

class GameManager;

/// What a match tells and asks beyond its board: statistics, makers' logs, adverts.
///
/// What the player earns is stored the moment it is earned; the account, where there is one, is sent it
/// later.
class MatchReports : public Object {
public:
    explicit MatchReports(GameManager& match);

    /// The match has been set up.
    void begin();
    /// The player leaves it before its end.
    void left();
    /// It is over. `winner` is a side of its outcome; a draw counts among the makers as a win.
    void completed(int winner);
    /// The first turn of an online match has come.
    void begunOnline() const;
    /// An online match is over, for the player at this device and what he gets if he has won.
    void completedOnline(bool hasWon, int64_t prize) const;
    /// So many tokens more that the player took from the computer.
    void countSoloPots(int tokens);
    /// The same in a level, and its shots with several; less when they go back.
    void countLevelPots(int tokens, int awesome);

private:
    void paused(bool on) override;
    void logBeginning();
    void ManageAdsAtStart();
    void prepareLastAdvert();

    GameManager& match;
};
