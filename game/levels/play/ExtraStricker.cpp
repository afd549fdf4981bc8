#include "levels/play/ExtraStricker.h"

#include "match/GameAudioHolder.h"

Routine ExtraStricker::work(int) {
    if (auto* sounds = find<GameAudioHolder>()) sounds->PlayExtraLifeSound();
    co_await seconds(0.7);
    stage = Stage::Flying;
    co_await seconds(0.3);
    ++match.level->total_Shots_left;
    onCounted();
    // Stay busy until the player has seen the new striker in the row of remaining shots. Until then, a miss
    // must not remove a striker.
    stage = Stage::Arrived;
    co_await seconds(0.4);
    hide();
}
