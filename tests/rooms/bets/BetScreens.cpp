#include "app/ScreenRows.h"
#include "match/SomeStrikers.h"
#include "records/MultiplayerStats_Node.h"
#include "rooms/bets/BetRoomUI.h"
#include "rooms/bets/BetUI.h"
#include "rooms/bets/StrikerPopup.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/PlayerStats.h"
#include "store/assets/AssetsManager.h"

namespace {

/// Opens the screen on which players choose a city and its fee. Half of the cities are too expensive for the
/// player. If `isTurned` is true, the cards show their backs.
void openCities(bool isTurned) {
    Prefs::ActiveAssetStore = true;
    installThreeStrikers();
    Prefs::BetsCityActive = R"({"6":"India","7":"Singapore","9":"France","10":"London","11":"USA"})";
    onlineStats().totalCoins = 15000;
    if (isTurned)
        for (char city = '0'; city < '5'; ++city)
            assetsManager().BetCityData[std::string(1, city)] = {"p,e,m,gm", 3};
    // Uses a simple scene, because the regular one would report that there is no connection.
    app().scenes().add("Cities", [](Object& scene) { scene.make<BetRoomUI>(); });
    app().scenes().load("Cities");
    app().tick(0.1, 0);
    auto& screen = dynamic_cast<BetRoomUI&>(*app().scenes().root()->children().front());
    screen._kestroIcon.show();
    for (auto& room : screen.rooms)
        if (isTurned) room.chestInfoBtn.onClick();
}

/// Opens the popup for choosing a striker. If `ownsAll` is false, the player owns only the first striker.
void openStrikers(bool ownsAll) {
    openCities(false);
    Prefs::DevModeOn = true;
    Prefs::ToggleUnlockAssets = ownsAll;
    assetsManager().GetAssetStoreData();
    for (int i = 0; i < 20; ++i) app().tick(0.1, 0);
    app().make<StrikerPopup>();
}

/// Opens the older screen for choosing a bet, which shows a list instead of the cities. The list scrolls to
/// the fourth bet.
BetUI& openList() {
    onlineStats().totalCoins = 125000;
    return app().make<BetUI>();
}

const ScreenRows betScreens{
    {"BetRoomUI", [] { openCities(false); }},
    {"BetRoomUI/Turned", [] { openCities(true); }},
    {"BetUI", [] { openList(); }},
    {"BetUI/Plain", [] { openList().isPlain = true; }},
    {"StrikerPopup", [] { openStrikers(true); }},
    {"StrikerPopup/First", [] { openStrikers(false); }},
};

} // namespace
