#include "app/ScreenRows.h"
#include "drive/MatchByHand.h"
#include "online/LongestPlayer.h"
#include "online/search/MatchmakingHandler.h"
#include "rooms/lobby/PrivateRoomConnecter.h"
#include "shared/prefs/OnlinePrefs.h"

namespace {

/// Fake handler for the start of a match. It does nothing.
struct NoMatch : MatchmakingHandler {
    void started() override {}
};

/// Opens the lobby of a private room as the room's creator sees it, with all possible buttons.
PrivateRoomConnecter& openLobby(int kind, const char* message) {
    auto& chosen = matchByHand();
    chosen.Creator = true;
    chosen.PrivateRoomType = kind;
    chosen.RoomId = "88888888";
    matchByHand().Fee = 5'000'000;
    auto& scene = *app().scenes().root();
    auto& screen = scene.make<PrivateRoomConnecter>(scene.make<NoMatch>());
    screen.thisPlayerUI.SetPlayer(LongestPlayer);
    screen.WhatsUpBtn.show();
    screen.FaceBookBtn.show();
    (kind == Room::Pair ? screen.partnerUI : screen.opponentUI).BTN_invite.show();
    screen.joinMessage.term(message, {{"X_Name", LongestPlayer.name}});
    return screen;
}

const ScreenRows lobbyScreens{
    {"PrivateRoomConnecter", [] { openLobby(Room::Duel, "Send_the_room_number"); }},
    {"PrivateRoomConnecter/Pair",
     [] {
         openLobby(Room::Pair, "Ask_team_creator_to_start_searching_for_opponent_team")
             .weShouldStartTxt.term("we_would_start_looking_for_opponent");
     }},
    {"PrivateRoomConnecter/Teams",
     [] { openLobby(Room::Teams, "Ask_the_creator_to_start_the_match").partnerUI.SetPlayer(LongestPlayer); }},
    {"PrivateRoomConnecter/Left",
     [] {
         auto& screen = openLobby(Room::Duel,
                                  "X_Name_has_left_the_room_you_can_also_leave_by_clicking_the_LEAVE_button");
         screen.startBtn.hide();
         screen.BackBtn.hide();
         screen.LeaveBtn.show();
     }},
};

} // namespace
