#pragma once

#include "platform/Random.h"
#include "platform/Vec2.h"

#include <vector>

enum class Booster { None, Glove, ExtraStricker };

/// Decides at random which boosters appear in a level, when and where. Each kind appears once at most, for
/// one turn, in front of a pocket.
class BoosterChances {
public:
    /// The booster's radius. A token touches the booster if the two circles overlap.
    static constexpr float Radius = 0.2f;

    /// Positions of the first level that can have any booster, and of the first level that can have the
    /// booster `Glove`.
    static constexpr int FirstWithBoosters = 3, FirstWithGlove = 9;

    /// Decides at random whether the level at `position` can have the boosters `Glove` and `ExtraStricker`.
    void CheckExtraLife(int position, int shots, Random& random);
    /// Returns the booster for the turn that begins now. Call this in every turn, because it counts the
    /// turns.
    Booster onTurnChange(int tokensLeft, Random& random);

    /// Returns the pocket where a booster appears, as an index in `BoardSheet::PocketPositions`. `firstToken`
    /// is the position of the first active token in `Board::coins`.
    static int SelectPocket(Vec2 firstToken);
    static Vec2 positionOf(Booster booster, int pocket);

private:
    bool IsAllowExtraLife = false, IsAllowGlove = false;
    /// The probability of a booster in each turn, in percent.
    std::vector<int> PossibilityArr;
    int Turn_no = 1;
};
