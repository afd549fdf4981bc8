/*
 * Describes two named states of the board for `ScreenRows`. Each function looks for a `Board`
 * among the app's screens and changes it directly, without playing a match; if there is none,
 * nothing happens.
 */
#include "app/ScreenRows.h"
#include "board/Tokens.h"
#include "match/board/Board.h"

namespace {

const ScreenRows boardScreens{
    {"Board",
     [] { // the match below the other screens
         for (auto* screen : app().screens())
             if (auto* board = dynamic_cast<Board*>(screen)) {
                 LevelLayout level(LevelObjectClass{.obstacleList = {{"obstacle_1", 1, 0, 1}}});
                 board->obstacles.add(board->world, level.obstacles[0]);
                 board->flyToken(Tokens::Red, 0, 1, 100);
                 // The token is added to the fall straight away, so it needn't roll to the pocket
                 // first.
                 board->pockets[1].falling.add(board->coins[0], Vec2{1, 1});
                 board->callouts.show(Callout::OpponentSlayer, 0);
             }
     }},
    {"Board/queen",
     [] { // near the edge, where there is no space above her
         for (auto* screen : app().screens())
             if (auto* board = dynamic_cast<Board*>(screen)) {
                 board->coins[Tokens::Queen].place({2.3f, 2.3f});
                 board->tokenController.queenBubble.show();
             }
     }},
};

} // namespace
