#include "app/ScreenRows.h"
#include "match/aim/AimPrefs.h"
#include "online/hud/OnlineTable.h"
#include "online/link/MatchNote.h"

namespace {

/// With everything on it that there may be.
void open(int ownSeat, bool fourSeats, GameModeEnum mode) {
    Prefs::IsPowerUp_Active = true;
    Prefs::PowerUPOn = true;
    openOnlineTable(ownSeat, fourSeats, mode);
    app().tick(0.1, 0);
    auto& players = localStorage().node_P.emplace();
    players.player1 = Node_P_ij{.total_heart = 1};
    players.player2 = Node_P_ij{.total_heart = 3};
    players.player3 = players.player4 = Node_P_ij{};
    players.UsersLeftStatus["i"] = players.UsersLeftStatus["j"] = 1;
    auto& hud = dynamic_cast<GameMultiplayerUI&>(*find<MatchHud>());
    for (int seat = 0; seat < 4; ++seat)
        if (auto* panel = hud.Get_CorrectPlayerUi_Ref(seat)) panel->updateHearts(seat == 0 ? 1 : 3);
    hud.gameManager.startTurn(0);
}

const ScreenRows rows{
    {"GameMultiplayerUI", [] { open(2, false, GameModeEnum::FREESTYLE); }},
    {"GameMultiplayerUI/four", [] { open(1, true, GameModeEnum::BW); }},
    {"MatchNote", [] { app().make<MatchNote>().say("Connecting_to_N_nSyncing_Game_Multiplayer"); }},
};

} // namespace
