#pragma once

#include "drive/Driver.h"

/// A match that runs by itself: the computer also plays for its people.
class SelfPlay {
public:
    /// `match` is what `open` takes: a scene and its settings, with the strength of the computer's own seats.
    SelfPlay(const std::string& assets, const std::string& match, AITier people, uint64_t seed);

    /// Against the computer, with the computer in the person's place too.
    static SelfPlay duel(const std::string& assets, GameModeEnum mode, AITier person, AITier computer,
                         uint64_t seed);
    /// Two teams that play equally well.
    static SelfPlay teams(const std::string& assets, GameModeEnum mode, TeamUpEnum type, uint64_t seed);

    /// Plays on for a second of game time, and tells how things stand.
    Json second();
    /// Plays to the end: the first seat of who won, 4 for a draw; -1 if an hour brings no end.
    int winner();

    App game;
    /// What the dearest frame so far took of the processor, in milliseconds.
    double dearestFrame = 0;

private:
    Json run(const std::string& command);

    Driver driver{game};
};
