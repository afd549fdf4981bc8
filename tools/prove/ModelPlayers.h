#pragma once

#include "platform/Random.h"
#include "prove/TrialBoard.h"

#include <map>

/// Simulates people who play a level, and who use its boosters. They choose the best shot that they see, and
/// then miss by a random amount that depends on their skill.
class ModelPlayers {
public:
    struct Skill {
        /// Standard deviations of a player's errors. `aimError` is in degrees, and `pullError` is relative:
        /// 0.1 means 10 %.
        float aimError, pullError;
        /// Whether the player looks for good shots. A player who doesn't look hits hard at any token.
        bool choosesShots;
    };
    static constexpr Skill Good{0.8f, 0.04f, true}, Middling{1.5f, 0.08f, true}, Blind{5, 0.1f, false};
    /// Adds a player's random errors to the intended shot. The aim is less precise if the shot has
    /// `deflections`, such as rebounds.
    static Shot withErrors(const Skill& skill, Shot intended, int deflections, Random& random);

    /// `levelPosition` is the level's position in the campaign.
    ModelPlayers(TrialBoard& board, int levelPosition) : board(board), levelPosition(levelPosition) {}

    struct Score {
        /// How often the player wins the level, in percent.
        int wins = 0;
        /// Average number of stars per win.
        double stars = 0;
    };
    Score play(const Skill& skill, int games);

private:
    struct Plan {
        Shot shot;
        int deflections = 0;
    };

    /// Plays the level once. Returns the number of stars, or 0 if the player loses.
    int playGame(const Skill& skill, Random& random);
    std::optional<Plan> findBestShot(const Position& from);
    Plan aimAtAnyToken(const Position& from, Random& random);

    TrialBoard& board;
    const int levelPosition;
    std::map<std::string, std::optional<Plan>> plans;
};
