/*
 * Pairs two screen names with functions that choose the match settings first and then open the
 * match.
 */
#include "app/ScreenRows.h"
#include "drive/MatchByHand.h"
#include "match/aim/AimPrefs.h"

namespace {

const ScreenRows hudScreens{
    {"GameUI",
     [] {
         // These settings come before the load, so the scene starts with them.
         Prefs::IsPowerUp_Active = true;
         Prefs::PowerUPOn = true;
         matchByHand().GameType = GameTypeEnum::COMPUTER;
         matchByHand().GameMode = GameModeEnum::FREESTYLE;
         app().scenes().load("Game_Local");
     }},
    {"GameUI_TeamUpOffline",
     [] {
         matchByHand().TeamUpType = TeamUpEnum::DUO;
         openTeamUp();
     }},
};

} // namespace
