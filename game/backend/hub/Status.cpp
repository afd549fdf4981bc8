#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "records/Invitation.h"
#include "records/Room.h"
#include "rules/ConstantsMp.h"
#include "shared/Formatter.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/LocalStorage.h"
#include "shell/SceneManager.h"

namespace {

/// Of four seats, those that face each other are a team.
bool hasWon(const PlayerStatus& ps) {
    auto& winner = ps.gr->w1;
    if (winner.size() != 1 || ps.w.size() != 1) return false;
    return ps.c == 4 ? (winner[0] - ps.w[0]) % 2 == 0 : winner == ps.w;
}

} // namespace

DatabaseReference FirebaseHelper::psNode() const { return own(addresses().LOBBY_GAME_INAPP_DBURL, "S"); }

void FirebaseHelper::getPsNodeData(Reply<Snapshot> done) { psNode().get(done); }

void FirebaseHelper::deletePsNode(Reply<> done) {
    if (getCurrentUserId().empty()) return done();
    psNode().remove({this, [done](bool kept) {
                         done();
                         if (kept)
                             Prefs::ThemeCardSelectedTheme = -1;
                         else
                             logLine("deletePsNode : Exception: not removed");
                     }});
}

void FirebaseHelper::ReConnectToOldGame(const PlayerStatus& ps) {
    Current_Presence(ConstantsMp::PRESENCE_IN_A_MATCH);
    sceneManager().rejoin(ps);
}

DatabaseReference FirebaseHelper::roomNode(int kind, std::string_view roomId) {
    return cloud().database(addresses().LOBBY_GAME_INAPP_DBURL) / Room::nodeOf(kind) / roomId;
}

void FirebaseHelper::removeRoomData() {
    auto oldRoom = Prefs::OldRoom.get();
    auto roomId = oldRoom.substr(0, oldRoom.find(','));
    if (Invitation::isRoomId(roomId)) roomNode(Room::Duel, roomId).remove();
    Prefs::OldRoom = "";
}

void FirebaseHelper::showGameOverPopup(const std::optional<PlayerStatus>& ps) {
    localStorage().setPsNodeData();
    deletePsNode();
    if (!ps || !ps->gr) return;
    bool won = hasWon(*ps);
    auto prize = won ? Formatter::AbbreviateNumber(ps->gr->c1) : "";
    if (auto* results = find<AwayResults>())
        results->queue("ps_title", won ? "ps_msg_2" : "ps_msg_1", "ok", prize);
}

void FirebaseHelper::AddEventListener() {
    _eventRef = own(addresses().EventURL, "E").listen(this, [this](const Snapshot& value) {
        if (!value.exists()) return;
        auto event = readRecord<EventData>(value.value());
        event ? EventCallback(*event) : logLine("event refused: " + event.problem);
    });
}

void FirebaseHelper::ClearEventData(const std::string& child) {
    (own(addresses().EventURL, "E") / child).remove();
}
