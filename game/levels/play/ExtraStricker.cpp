#include "levels/play/ExtraStricker.h"

#include "match/GameAudioHolder.h"

Routine ExtraStricker::work(int) {
    if (auto* sounds = find<GameAudioHolder>()) sounds->PlayExtraLifeSound();
    co_await seconds(0.7);
    stage = Stage::Flying;
    co_await seconds(0.3);
    ++match.level->total_Shots_left;
    onCounted();
    // Waits until the player has seen the new striker in the row of remaining shots. Only then may a miss
    // remove a striker again.
    stage = Stage::Arrived;
    co_await seconds(0.4);
    hide();
}
