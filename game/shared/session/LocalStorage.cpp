#include "shared/session/LocalStorage.h"

#include "platform/PreferenceStore.h"
#include "records/PlayerStatus.h"
#include "rules/Seats.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/StoredMatch.h"

void LocalStorage::takeMatch(const PlayerStatus& match) {
    setPsNodeData(recordText(match));
    auto& chosen = chosenMatch();
    chosen.GameVsType = match.c == 4 ? GameVSTypeEnum::VS2 : GameVSTypeEnum::VS1;
    chosen.GameMode = GameModeEnum(match.gm);
    chosen.GameType = match.tt == 1 ? GameTypeEnum::PRIVATE : GameTypeEnum(match.t);
    chosen.PrivateRoomType = match.privateRoomType();
    // Which seat a letter is depends on the kind of match.
    online_me_playerIndex = online_current_playerIndex = Seats::getPlayerId(match.w, match.c == 4);
    Prefs::IsGold = chosen.GameType == GameTypeEnum::GOLD;
    if (match.b > 0) Prefs::Selected_BetID = match.b;
}

std::string LocalStorage::get_Oppenent_UserId(const std::string& seatKey) const {
    return app().preferences().getText("opponet_id" + seatKey);
}

void LocalStorage::set_Oppenent_UserId(const std::string& userId, const std::string& seatKey) {
    app().preferences().setText("opponet_id" + seatKey, userId);
}

int LocalStorage::get_Me_StrikerID() const {
    int id = StoredMatch::Me_StrikerID;
    return id == 0 ? 1 : id;
}

void LocalStorage::clearLastFakeBetId() {
    fakeBetId = -1;
    setLastFakeBetId(-1);
}

void LocalStorage::clearAuthData() {
    Prefs::PlayerInfo = "";
    for (auto key : {"saveUserLoginConfig", "currentPlayer"}) app().preferences().setText(key, "");
    setLastGameId("");
    setPsNodeData();
    setLastServerId(0);
}

// --- What is stored as it is

std::string LocalStorage::getPsNodeData() const { return StoredMatch::PsNodeData; }
void LocalStorage::setPsNodeData(std::string text) { StoredMatch::PsNodeData = std::move(text); }
std::string LocalStorage::getLastGameId() const { return StoredMatch::LastGameId; }
void LocalStorage::setLastGameId(std::string id) { StoredMatch::LastGameId = std::move(id); }
int LocalStorage::getLastServerId() const { return StoredMatch::LastServerId; }
void LocalStorage::setLastServerId(int id) { StoredMatch::LastServerId = id; }
std::string LocalStorage::getPlayerKey() const { return StoredMatch::PlayerKey; }
void LocalStorage::setPlayerKey(std::string key) { StoredMatch::PlayerKey = std::move(key); }
int LocalStorage::get_C_from_NODE_M() const { return StoredMatch::C_from_NODE_M; }
void LocalStorage::set_C_from_NODE_M(int counter) { StoredMatch::C_from_NODE_M = counter; }
int LocalStorage::get_C_from_NODE_T() const { return StoredMatch::C_from_NODE_T; }
void LocalStorage::set_C_from_NODE_T(int counter) { StoredMatch::C_from_NODE_T = counter; }
int LocalStorage::get_i_from_NODE_P() const { return StoredMatch::i_from_NODE_P; }
void LocalStorage::set_i_from_NODE_P(int status) { StoredMatch::i_from_NODE_P = status; }
int LocalStorage::get_j_from_NODE_P() const { return StoredMatch::j_from_NODE_P; }
void LocalStorage::set_j_from_NODE_P(int status) { StoredMatch::j_from_NODE_P = status; }
int LocalStorage::get_k_from_NODE_P() const { return StoredMatch::k_from_NODE_P; }
void LocalStorage::set_k_from_NODE_P(int status) { StoredMatch::k_from_NODE_P = status; }
int LocalStorage::get_l_from_NODE_P() const { return StoredMatch::l_from_NODE_P; }
void LocalStorage::set_l_from_NODE_P(int status) { StoredMatch::l_from_NODE_P = status; }
int LocalStorage::get_m_node_exists() const { return StoredMatch::m_node_exists; }
void LocalStorage::set_m_node_exists(int exists) { StoredMatch::m_node_exists = exists; }
float LocalStorage::getLastGameCoinsValue() const { return StoredMatch::LastGameCoinsValue; }
void LocalStorage::setLastGameCoinsValue(int64_t coins) { StoredMatch::LastGameCoinsValue = float(coins); }
void LocalStorage::set_Me_StrikerID(int id) { StoredMatch::Me_StrikerID = id; }
int LocalStorage::getLastFakeBetId() const { return StoredMatch::LastFakeBetId; }
void LocalStorage::setLastFakeBetId(int id) { StoredMatch::LastFakeBetId = id; }
std::string LocalStorage::getStartDateTime() const { return StoredMatch::StartDateTime; }
void LocalStorage::setStartDateTime(std::string text) { StoredMatch::StartDateTime = std::move(text); }
int LocalStorage::isDay1EvetLogged() const { return StoredMatch::D1EventLogged; }
void LocalStorage::setD1EventLogged(int logged) { StoredMatch::D1EventLogged = logged; }
int LocalStorage::isDay7EvetLogged() const { return StoredMatch::D7EventLogged; }
void LocalStorage::setD7EventLogged(int logged) { StoredMatch::D7EventLogged = logged; }
int LocalStorage::isDay15EvetLogged() const { return StoredMatch::D15EventLogged; }
void LocalStorage::setD15EventLogged(int logged) { StoredMatch::D15EventLogged = logged; }
int LocalStorage::isDay30EvetLogged() const { return StoredMatch::D30EventLogged; }
void LocalStorage::setD30EventLogged(int logged) { StoredMatch::D30EventLogged = logged; }
