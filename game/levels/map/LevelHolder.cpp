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
    won = std::clamp(progress.nextLevel - first, -1, BlockSize);
    range = std::to_string(shownNumber(first)) + "-" + std::to_string(shownNumber(first + BlockSize - 2));
    starsText = formatStars(progress.stars(first, BlockSize), BlockSize);
    for (auto& level : levels) {
        level.Index = position;
        level.state = position < progress.nextLevel    ? Completed
                      : position == progress.nextLevel ? Current
                                                       : Locked;
        level.stars = progress.stars(position);
        level.button.interactable = !onlyFirst || position == 0;
        if (isBoss(position))
            level.DisplayNumber.term("BOSS_LEVEL");
        else
            level.DisplayNumber = std::to_string(shownNumber(position));
        ++position;
    }
}
