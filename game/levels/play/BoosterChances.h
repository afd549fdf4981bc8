#pragma once

#include "platform/Random.h"
#include "platform/Vec2.h"

#include <vector>

enum class Booster { None, Glove, ExtraStricker };

/// Which boosters a level brings, when and where: each kind once at most, for one turn, in front of a pocket.
class BoosterChances {
public:
    /// A token touches a booster whose middle is nearer than this to its own rim.
    static constexpr float Radius = 0.2f;

    /// The positions of the first levels that may have them.
    static constexpr int FirstWithBoosters = 3, FirstWithGlove = 9;

    /// The level's own roll; `shots` is its `numberOfShots`.
    void CheckExtraLife(int position, int shots, Random& random);
    /// What comes with this turn change, the opening one included.
    Booster onTurnChange(int tokensLeft, Random& random);

    /// The pocket (0 is PT1) that gets a booster, by where the first token in play lies.
    static int SelectPocket(Vec2 firstToken);
    static Vec2 spot(Booster booster, int pocket);

private:
    bool IsAllowExtraLife = false, IsAllowGlove = false;
    /// In percent, by turn.
    std::vector<int> PossibilityArr;
    int Turn_no = 1;
};
