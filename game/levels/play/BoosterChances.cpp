#include "levels/play/BoosterChances.h"

#include "board/BoardSheet.h"

/// Despite its name, decides about both boosters, and sets the probability of a booster in each turn.
void BoosterChances::CheckExtraLife(int position, int shots, Random& random) {
    int roll = random.range(1, 11); // from 1 to 10
    bool isWithoutBoosters = roll == 10;
    if (isWithoutBoosters || position < FirstWithBoosters) return;
    IsAllowGlove = roll <= 5 && position >= FirstWithGlove;
    IsAllowExtraLife = true;      // the booster `ExtraStricker`
    constexpr int MaxShots = 101; // with more shots, the increase would be 0
    if (shots > MaxShots) return;
    // The probability of a booster rises with each turn.
    for (int turn = 1; turn < shots; ++turn) {
        int increase = 100 / (shots - 1); // in percent
        PossibilityArr.push_back(increase * turn);
    }
}

Booster BoosterChances::onTurnChange(int tokensLeft, Random& random) {
    int turn = Turn_no++;
    bool canAppear = IsAllowGlove || IsAllowExtraLife;
    if (turn > int(PossibilityArr.size()) || !canAppear) return Booster::None;
    int roll = random.range(1, 101); // from 1 to 100
    if (roll >= PossibilityArr[size_t(turn - 1)]) return Booster::None;
    // Each kind of booster appears only once in a level. The glove needs two tokens: one that touches it, and
    // another one that it takes off the board.
    if (IsAllowGlove && tokensLeft > 1) {
        IsAllowGlove = false;
        return Booster::Glove;
    }
    if (IsAllowExtraLife && turn > 1) {
        IsAllowExtraLife = false;
        return Booster::ExtraStricker;
    }
    return Booster::None;
}

int BoosterChances::SelectPocket(Vec2 firstToken) {
    // A token with at most this z counts as near the player.
    constexpr float Near = -1.2f;
    bool isRight = firstToken.x > 0, isNear = firstToken.z <= Near;
    return int(isRight) + 2 * int(isNear); // the order of `BoardSheet::PocketPositions`
}

Vec2 BoosterChances::positionOf(Booster booster, int pocket) {
    Vec2 pocketPosition = BoardSheet::PocketPositions[size_t(pocket)];
    // The booster is a little nearer to the middle of the board than the pocket.
    float farOffset = booster == Booster::Glove ? -0.4f : -0.2f;
    Vec2 inwards{pocketPosition.x > 0 ? -0.2f : 0.2f, pocketPosition.z > 0 ? farOffset : 0.2f};
    return pocketPosition + inwards;
}
