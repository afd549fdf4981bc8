/*
 * Sets up the lobby of a private room from userPrefs and the selected bet, so these must be
 * written before it is constructed. The room's type decides which seats appear, and only its
 * creator gets the buttons to start and share. Later changes come in through the two callbacks of
 * place.
 */
#include "rooms/lobby/PrivateRoomConnecter.h"

#include "backend/hub/FirebaseHelper.h"
#include "online/hud/WayOut.h"
#include "online/search/MatchmakingHandler.h"
#include "platform/Device.h"
#include "platform/Texts.h"
#include "rooms/lobby/roles.h"
#include "shared/CommonUtill.h"
#include "shared/Formatter.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Clips.h"
#include "shared/services/PrivateRooms.h"
#include "shared/services/Toasts.h"
#include "shared/session/UserPrefs.h"
#include "shell/waiting/Ask.h"

namespace {

/// Of the game; older ones can't play a private match of two.
constexpr int OldestVersion = 682;
/// From the start to the match, and for who has lost his place to get it back.
constexpr double PatienceSeconds = 10;

} // namespace

PrivateRoomConnecter::PrivateRoomConnecter(MatchmakingHandler& match)
    : Screen("PrivateRoomConnecter", Layer::Popup), type(userPrefs().PrivateRoomType),
      place(*this, type, userPrefs().RoomId), match(match), id(userPrefs().RoomId),
      myId(userPrefs().Creator ? 0 : 1) {
    auto& chosen = userPrefs();
    // "12345678" is shown as "1234 5678". The min keeps substr from throwing on an id shorter than
    // four characters.
    roomId = id.substr(0, 4) + " " + id.substr(std::min<size_t>(4, id.size()));
    headerTxt.term(type == Room::Pair ? "team_up" : "Room_number");
    GameModeText.term(chosen.IsDiscPool() ? "Disc_pool" : chosen.IsFreeStyle() ? "FREESTYLE" : "CARROM_BW");
    auto fee = CommonUtill::getCoinFromBetId(Prefs::Selected_BetID).value_or(0);
    TXT_bet.term("Entry_Fee_X_UseOldRoom", {{"EntryFee_X", Formatter::AbbreviateNumber(fee)}});

    // A duel shows only the opponent, a pair only the partner, and teams show all three.
    partnerUI.show(type != Room::Duel);
    opponentUI.show(type != Room::Pair);
    secondOpponentUI.show(type == Room::Teams);
    for (int slot = 0; slot < Room::slotsOf(type); ++slot) seatOf(slot).BTN_invite.hide();
    for (Node* own : std::initializer_list<Node*>{&startBtn, &ShareBtn, &CopyBtn}) own->show(chosen.Creator);
    // Besides being the creator's, this button needs the app it shares to on the device.
    WhatsUpBtn.show(chosen.Creator && CommonUtill::CheckIfAppInstalled());
    LeaveBtn.hide();

    startBtn.onClick = [this] { StartBtn_OnClick(); };
    ShareBtn.onClick = [this] { ShareText(true); };
    WhatsUpBtn.onClick = [this] { ShareText(false); };
    CopyBtn.onClick = [this] { CopyToClipboard(); };
    // Both buttons take the same way out, so the room is left alike from either.
    BackBtn.onClick = LeaveBtn.onClick = [this] { LeaveRoom(); };
    place.onRoom = [this](auto& room) { RoomNodeListener(room); };
    place.onStatus = [this](auto& status) { pSnodeListener(status); };
}
