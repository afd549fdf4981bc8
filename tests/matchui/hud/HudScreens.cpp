#include "app/ScreenRows.h"
#include "match/aim/AimPrefs.h"
#include "shared/session/UserPrefs.h"

namespace {

const ScreenRows rows{
    {"GameUI",
     [] {
         Prefs::IsPowerUp_Active = true;
         Prefs::PowerUPOn = true;
         userPrefs().GameType = GameTypeEnum::COMPUTER;
         userPrefs().GameMode = GameModeEnum::FREESTYLE;
         app().scenes().load("Game_Local");
     }},
    {"GameUI_TeamUpOffline",
     [] {
         userPrefs().TeamUpType = TeamUpEnum::DUO;
         openTeamUp();
     }},
};

} // namespace
