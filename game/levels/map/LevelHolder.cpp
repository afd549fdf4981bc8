#include "levels/map/LevelHolder.h"

#include "levels/catalogue/LevelNumbers.h"

using namespace LevelNumbers;

LevelHolder::LevelHolder(const std::function<void(int)>& onPress) {
    for (int i = 0; i < BlockSize; ++i) {
        auto& level = levels.add();
        level.button.onClick = [onPress, &level] { onPress(level.Index); };
    }
}

void LevelHolder::setUp(int block, const MapProgress& progress, bool onlyFirst) {
    using enum LevelButton::State;
    int first = block * BlockSize, position = first;
    index = block;
    constexpr int NotReached = -1;
    won = std::clamp(progress.nextLevel - first, NotReached, BlockSize);
    int lastNumbered = first + BlockSize - 2; // the block's last level is the boss, which has no number
    range = std::to_string(shownNumber(first)) + "-" + std::to_string(shownNumber(lastNumbered));
    starsText = formatStars(progress.stars(first, BlockSize), BlockSize);
    for (auto& level : levels) {
        level.Index = position;
        level.state = position < progress.nextLevel    ? Completed
                      : position == progress.nextLevel ? Current
                                                       : Locked;
        level.stars = progress.stars(position);
        level.button.interactable =
            !onlyFirst || position == 0; // new players must begin with the first level
        if (isBoss(position))
            level.DisplayNumber.term("BOSS_LEVEL");
        else
            level.DisplayNumber = std::to_string(shownNumber(position));
        ++position;
    }
}
