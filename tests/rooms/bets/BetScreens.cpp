#include "app/ScreenRows.h"
#include "shared/session/UserPrefs.h"

namespace {

void open(int coins) {
    userPrefs().GameType = GameTypeEnum::MULTIPLAYER;
    userPrefs().PlayerStats().multiplayerStats.totalCoins = coins;
    app().scenes().load("Bet_Scene2");
    app().tick(0.1, 0);
}

const ScreenRows rows{
    {"BetRoomUI", [] { open(60000); }},
};

} // namespace
