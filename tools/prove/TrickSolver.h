#pragma once

#include "board/TrickBoard.h"
#include "prove/ModelPlayers.h"

/// Plays the board of a trick shot, and finds out how well each of its circles can be hit.
class TrickSolver {
public:
    explicit TrickSolver(const TrickLayout& layout);

    /// A shot that moves the golden token, and where that comes to rest.
    struct Option {
        Shot shot;
        Vec2 end;
        Moves moves;
        /// What has to be foreseen beside one hit.
        int turns = 0;
    };
    /// Some thousands, from all over the base line: at the golden token, off a rail or two, and at the
    /// others.
    std::vector<Option> lookAround(int shots);
    /// Nothing if the golden token falls or isn't moved.
    std::optional<Option> tryShot(const Shot& shot);

    std::optional<Vec2> play(const Shot& shot);
    /// The share of so many shots by that hand that end in the circle.
    double chance(const Option& option, const ModelPlayers::Hand& hand, const TrickLayout::Circle& circle,
                  int shots);
    /// The same for one who hits hard at any token, and any circle.
    double chanceOfBlind(int shots);

    const TrickLayout layout;

private:
    static LevelObjectClass levelOf(const TrickLayout& layout);
    /// What the golden token's way has beyond that of one which falls; gives what had to be foreseen.
    static int addTurns(const Trace& trace, Moves& moves);

    TrickBoard board;
    /// The same with an eye on how it happens.
    TrialBoard traced;
    const Position start = traced.begin().position;
    std::vector<BodyDef> pegs;
};
