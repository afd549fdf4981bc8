#pragma once

#include "match/GameManager.h"

/// A match on its board, set up as `chosenMatch()` says and begun by itself: whatever is around it, the HUD
/// above all, is made in the same scene.
class MatchScene : public Object {
public:
    MatchScene();

    Board& board;
    GameManager& match;

private:
    void started() override;
    void dress();
    void showOwnStriker();
    void layOut();
    void AnimateBoard();
};
