/*
 * Lists result screens by name, each with a function that brings the app to the moment when that
 * screen can be seen. Most of them prepare a match by hand, end it and then tick the app's clock
 * in small steps, because the result opens with a delay.
 */
#include "app/ScreenRows.h"
#include "drive/MatchByHand.h"
#include "match/roles.h"
#include "match/teamup/TeamUpHandler.h"
#include "matchui/hud/GameUI_Local.h"
#include "matchui/result/WelcomePopup.h"
#include "records/SoloStats_Node.h"
#include "shared/session/PlayerStats.h"

namespace {

const ScreenRows resultScreens{
    {"GameOverUIManager",
     [] {
         find<MatchHud>()->gameOver();
         for (int i = 0; i < 8; ++i) app().tick(0.3, 0); // the board stays visible for a while
     }},
    {"GameOverUIManager/AgainstTheComputer",
     [] {
         matchByHand().GameType = GameTypeEnum::COMPUTER;
         matchByHand().GameMode = GameModeEnum::FREESTYLE;
         soloStats() = {.playedCount = 2345, .total_win = 1088};
         app().scenes().load("Game_Local");
         app().tick(0.1, 0);
         auto& match = dynamic_cast<GameUI_Local&>(*find<MatchHud>()).gameManager;
         // All five tokens go to seat 2, the computer's. The player in seat 0 gets none here.
         for (int kind : {Tokens::Red, Tokens::White, Tokens::White, Tokens::White, Tokens::Black})
             match.scores.setPlayerScore(2, kind);
         match.endMatch();
         for (int i = 0; i < 15; ++i) app().tick(0.3, 0);
     }},
    {"GameOverUIManager/OfTeams",
     [] {
         matchByHand().TeamUpType = TeamUpEnum::VSDUO;
         openTeamUp();
         find<TeamUpHandler>()->rules.winnningTeam = 0;
         find<MatchHud>()->gameOver();
         // 20 ticks of 0.3 seconds are 6 seconds.
         for (int i = 0; i < 20; ++i) app().tick(0.3, 0);
     }},
    {"WelcomePopup",
     [] {
         app().make<WelcomePopup>().text.term("HI_X_Name", {{"X_Name", "Maximiliana W."}});
     }},
};

} // namespace
