#include "app/ScreenRows.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "records/MultiplayerStats_Node.h"
#include "rooms/hours/GoldModePopup.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/PlayerStats.h"

namespace {

void openGoldRoom(int64_t coins) {
    onlineStats().totalCoins = coins;
    Prefs::GoldModePrefs =
        R"({"goldBetId":12,"goldModeActive":true,"goldStartNew":"00:00:00","goldEndNew":"23:59:59"})";
    app().make<GoldModePopup>(*GoldRoom::find());
}

const ScreenRows hoursScreens{
    {"GoldModePopup", [] { openGoldRoom(250'000); }},
    {"GoldModePopup/Locked", [] { openGoldRoom(88'888); }},
    {"ChooseModePopUp/Hours",
     [] {
         Prefs::Is2VS2Active = true;
         Prefs::CarromConfig2 = R"({"Active":true,"StartNew":"00:00:00","EndNew":"23:59:59"})";
         Prefs::FreestyleConfig2 = R"({"Active":true,"StartNew":"23:59:59","EndNew":"23:59:59"})";
         auto& popup = app().make<ChooseModePopUp>();
         popup.ShowPopup(ChooseModePopUp::Usual, {.GameType = GameTypeEnum::MULTIPLAYER});
         popup.panel1.togglesBtn.Tab_2.isOn = true;
     }},
};

} // namespace
