#pragma once

#include "platform/Random.h"
#include "prove/TrialBoard.h"

#include <map>

/// Plays a level as people do, boosters and all: takes the best shot that he sees, and misses by his hand.
class ModelPlayers {
public:
    struct Hand {
        /// Standard deviations: of the aim in degrees, and of the pull as a share of it.
        float aim, pull;
        /// One who doesn't, hits hard at any token.
        bool looks;
    };
    static constexpr Hand Good{0.8f, 0.04f, true}, Middling{1.5f, 0.08f, true}, Blind{5, 0.1f, false};
    /// A shot with so many turns to foresee, as that hand makes it.
    static Shot shotBy(const Hand& hand, Shot meant, int turns, Random& random);

    /// `position` is the level's in the campaign.
    ModelPlayers(TrialBoard& board, int position) : board(board), position(position) {}

    struct Score {
        /// Of a hundred games.
        int wins = 0;
        /// Of a win, on average.
        double stars = 0;
    };
    Score play(const Hand& hand, int games);

private:
    struct Plan {
        Shot shot;
        int turns = 0;
    };

    /// 0 for a loss.
    int starsOfGame(const Hand& hand, Random& random);
    std::optional<Plan> bestSeen(const Position& from);
    Plan hitAnything(const Position& from, Random& random);

    TrialBoard& board;
    const int position;
    std::map<std::string, std::optional<Plan>> plans;
};
