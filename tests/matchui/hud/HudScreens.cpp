#include "app/ScreenRows.h"
#include "match/aim/AimPrefs.h"
#include "shared/session/ChosenMatch.h"

namespace {

const ScreenRows hudScreens{
    {"GameUI",
     [] {
         Prefs::IsPowerUp_Active = true;
         Prefs::PowerUPOn = true;
         chosenMatch().GameType = GameTypeEnum::COMPUTER;
         chosenMatch().GameMode = GameModeEnum::FREESTYLE;
         app().scenes().load("Game_Local");
     }},
    {"GameUI_TeamUpOffline",
     [] {
         chosenMatch().TeamUpType = TeamUpEnum::DUO;
         openTeamUp();
     }},
};

} // namespace
