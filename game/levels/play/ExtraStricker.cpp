#include "levels/play/ExtraStricker.h"

#include "match/GameAudioHolder.h"

Routine ExtraStricker::runEffect(int) {
    if (auto* sounds = find<GameAudioHolder>()) sounds->PlayExtraLifeSound();
    co_await seconds(0.7);
    stage = Stage::Flying;
    co_await seconds(0.3);
    ++match.levelRules->total_Shots_left;
    onCountsChanged();
    // Delay the next turn for a moment, so that the player sees the new striker among the remaining shots.
    stage = Stage::Arrived;
    co_await seconds(0.4);
    hide();
}
