#include "levels/play/BoosterChances.h"

#include "board/BoardSheet.h"

#include <utility>

void BoosterChances::CheckExtraLife(int position, int shots, Random& random) {
    int roll = random.range(1, 11);
    if (roll == 10 || position < FirstWithBoosters) return;
    IsAllowGlove = roll <= 5 && position >= FirstWithGlove;
    IsAllowExtraLife = true;
    // The probability of a booster rises with each turn. Levels with more than 101 shots have no boosters.
    for (int turn = 1; turn < shots && shots <= 101; ++turn)
        PossibilityArr.push_back(100 / (shots - 1) * turn);
}

Booster BoosterChances::onTurnChange(int tokensLeft, Random& random) {
    int turn = Turn_no++;
    if (turn > int(PossibilityArr.size()) || !(IsAllowGlove || IsAllowExtraLife)) return Booster::None;
    if (random.range(1, 101) >= PossibilityArr[size_t(turn - 1)]) return Booster::None;
    if (tokensLeft > 1 && std::exchange(IsAllowGlove, false)) return Booster::Glove;
    if (turn > 1 && std::exchange(IsAllowExtraLife, false)) return Booster::ExtraStricker;
    return Booster::None;
}

int BoosterChances::SelectPocket(Vec2 firstToken) {
    // A token with at most this z counts as near the player.
    constexpr float Near = -1.2f;
    return (firstToken.x > 0) + 2 * (firstToken.z <= Near);
}

Vec2 BoosterChances::positionOf(Booster booster, int pocket) {
    Vec2 pocketPosition = BoardSheet::PocketPositions[size_t(pocket)];
    float farOffset = booster == Booster::Glove ? -0.4f : -0.2f;
    return pocketPosition +
           Vec2{pocketPosition.x > 0 ? -0.2f : 0.2f, pocketPosition.z > 0 ? farOffset : 0.2f};
}
