#include "levels/play/ExtraStricker.h"

#include "match/GameAudioHolder.h"

Routine ExtraStricker::work(int) {
    if (auto* sounds = find<GameAudioHolder>()) sounds->PlayExtraLifeSound();
    co_await seconds(0.7);
    stage = Stage::Flying;
    co_await seconds(0.3);
    ++match.level->total_Shots_left;
    onCounted();
    // It is seen among the others before a miss may break it again.
    stage = Stage::Arrived;
    co_await seconds(0.4);
    hide();
}
