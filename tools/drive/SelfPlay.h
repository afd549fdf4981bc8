#pragma once

#include "drive/Driver.h"

/// A match without people: the computer also plays the seats of the human players.
class SelfPlay {
public:
    /// `match` has the arguments of the driver's command `open`. `humanTier` is how well the computer plays
    /// for the human players.
    SelfPlay(const std::string& assets, const std::string& match, AITier humanTier, uint64_t seed);

    /// Creates a match of two players. `person` is how well the computer plays for the human player.
    static SelfPlay duel(const std::string& assets, GameModeEnum mode, AITier person, AITier computer,
                         uint64_t seed);
    /// Creates a match between two teams of the same strength.
    static SelfPlay teams(const std::string& assets, GameModeEnum mode, TeamUpEnum type, uint64_t seed);

    /// Plays one second of game time. Returns the answer to the command `match`.
    Json playSecond();
    /// Plays the match to its end. Returns the seat of the winner, or the first seat of the winning team.
    /// Returns 4 for a draw, or -1 if the match takes more than an hour of game time.
    int playToEnd();

    App game;
    /// Processor time of the slowest frame so far, in milliseconds.
    double slowestFrame = 0;

private:
    Json run(const std::string& command);

    Driver driver{game};
};
