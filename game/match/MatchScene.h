#pragma once

#include "match/GameManager.h"

/// Creates and starts the match that `chosenMatch()` describes, with its board. The HUD and everything else
/// around the board are separate objects of the same scene.
class MatchScene : public Object {
public:
    MatchScene();

    Board& board;
    GameManager& match;

private:
    void started() override;
    void applyCosmetics();
    void keepOwnStrikerColour();
    void prepareTokens();
    void AnimateBoard();
};
