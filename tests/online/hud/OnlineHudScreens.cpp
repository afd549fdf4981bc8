#include "app/ScreenRows.h"
#include "match/aim/AimPrefs.h"
#include "online/hud/OnlineTable.h"
#include "online/hud/ThemePopup.h"
#include "online/link/MatchNote.h"
#include "shared/prefs/ShopPrefs.h"
#include "store/looks/AssetSetter.h"

namespace {

constexpr bool FourSeats = true, TwoSeats = false;

/// Opens an online match whose HUD shows as many elements as possible.
void openFullHud(int ownSeat, bool fourSeats, GameModeEnum mode) {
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

/// Opens the popup in which the player chooses whose board design the match uses.
void chooseBoard(bool fourSeats) {
    Prefs::ActiveAssetStore = true;
    announceMatch(fourSeats ? 1 : 2, fourSeats);
    auto match = *readRecordText<PlayerStatus>(localStorage().getPsNodeData());
    int theme = 12;
    for (auto& [seat, player] : match.otherPlayers) player.equippedAssets["a1"] = ++theme;
    if (match.opponentOrPartner)
        match.opponentOrPartner->equippedAssets["a1"] = 900; // an id that only newer versions of the app know
    localStorage().setPsNodeData(recordText(match));
    app().make<ThemePopup>(*find<AssetSetter>()).show();
}

const ScreenRows onlineHudScreens{
    {"GameMultiplayerUI", [] { openFullHud(2, TwoSeats, GameModeEnum::FREESTYLE); }},
    {"GameMultiplayerUI/four", [] { openFullHud(1, FourSeats, GameModeEnum::BW); }},
    {"ThemePopup", [] { chooseBoard(TwoSeats); }},
    {"ThemePopup/four", [] { chooseBoard(FourSeats); }},
    {"MatchNote", [] { app().make<MatchNote>().showTerm("Connecting_to_N_nSyncing_Game_Multiplayer"); }},
};

} // namespace
