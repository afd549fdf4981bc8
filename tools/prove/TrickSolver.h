#pragma once

#include "board/TrickBoard.h"
#include "prove/ModelPlayers.h"

/// Plays a trick shot many times, to find out how easily each of its circles can be hit.
class TrickSolver {
public:
    explicit TrickSolver(const TrickLayout& layout);

    /// A shot that moves the golden token, and the position where the token comes to rest.
    struct Option {
        Shot shot;
        Vec2 end;
        Moves moves;
        /// The number of rebounds, and of hits after the first one.
        int deflections = 0;
    };
    /// Tries this many shots from the whole base line. They aim at the golden token, directly or off one or
    /// two rails, and at other tokens.
    std::vector<Option> searchShots(int shots);
    /// Plays a shot. Returns nothing if the golden token falls into a pocket or hardly moves.
    std::optional<Option> tryShot(const Shot& shot);

    std::optional<Vec2> play(const Shot& shot);
    /// Returns the probability that a player with this skill hits the circle. Plays the shot `shots` times to
    /// measure it.
    double hitRate(const Option& option, const ModelPlayers::Skill& skill, const TrickLayout::Circle& circle,
                   int shots);
    /// Returns how often a player who doesn't aim hits a circle, from 0 to 1. Plays `shots` shots to measure
    /// it.
    double hitRateOfBlind(int shots);

    const TrickLayout layout;

private:
    static LevelObjectClass levelOf(const TrickLayout& layout);
    /// Returns `Option::deflections` for this shot. Also adds the golden token's moves to `moves`.
    static int addDeflections(const Trace& trace, Moves& moves);

    TrickBoard board;
    /// A second board with the same layout, which also records how the tokens move.
    TrialBoard tracingBoard;
    const Position start = tracingBoard.startAttempt().position;
    std::vector<BodyDef> pegs;
};
