/*
 * Keeps the current online match in memory and on the device, so that it can be resumed after a
 * restart. setMatch writes the server's record as text, works out the seats and updates the chosen
 * match; runningMatch later decodes the same text. Most other methods pass single values to and
 * from the StoredMatch preferences, while the opponents' ids have preference keys built at run
 * time.
 */
#include "shared/session/LocalStorage.h"

#include "platform/PreferenceStore.h"
#include "records/PlayerStatus.h"
#include "rules/Seats.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/StoredMatch.h"

void LocalStorage::setMatch(const PlayerStatus& match) {
    setPsNodeData(recordText(match));
    // `ownSeat` is the letter of the player's seat. The letter "j" means seat 2 in a match of two players,
    // and seat 1 in a match of four.
    online_me_playerIndex = online_current_playerIndex =
        Seats::getPlayerId(match.ownSeat, match.seatCount == 4);
    // Merges into the current choice instead of a new ChosenMatch, because the merge doesn't set
    // every field from the record.
    setCurrentMatch(chosenMatch().withServerSettings(match));
}

// Each seat has its own key, for example "opponet_idk" for seat "k". The setter must build the key
// with the same spelling, or stored ids are no longer found.
std::string LocalStorage::get_Oppenent_UserId(const std::string& seatKey) const {
    return app().preferences().getText("opponet_id" + seatKey);
}

void LocalStorage::set_Oppenent_UserId(const std::string& userId, const std::string& seatKey) {
    app().preferences().setText("opponet_id" + seatKey, userId);
}

// A stored 0 also counts as no choice, in addition to the table's default of 1, so callers never
// receive 0.
int LocalStorage::get_Me_StrikerID() const {
    int id = StoredMatch::Me_StrikerID;
    return id == 0 ? 1 : id;
}

// Without PlayerInfo, PlayerIdentity::UserData returns nothing. The seats and records held in
// memory are not reset here.
void LocalStorage::clearAuthData() {
    Prefs::PlayerInfo = "";
    for (auto* key : {"saveUserLoginConfig", "currentPlayer"}) app().preferences().setText(key, "");
    setLastGameId({});
    setPsNodeData();
    setLastServerId(0);
}

// Returns a decoded copy, so changes to it reach the device only through setMatch or
// setPsNodeData. Unreadable text and a match that isn't running both give an empty result.
std::optional<PlayerStatus> LocalStorage::runningMatch() const {
    auto stored = readRecordText<PlayerStatus>(getPsNodeData());
    return stored && stored->isRunning() ? std::optional(*stored) : std::nullopt;
}

// --- Values that are stored without conversion

std::string LocalStorage::getPsNodeData() const { return StoredMatch::PsNodeData; }
void LocalStorage::setPsNodeData(std::string text) { StoredMatch::PsNodeData = std::move(text); }
std::string LocalStorage::getLastGameId() const { return StoredMatch::LastGameId; }
void LocalStorage::setLastGameId(std::string id) { StoredMatch::LastGameId = std::move(id); }
int LocalStorage::getLastServerId() const { return StoredMatch::LastServerId; }
void LocalStorage::setLastServerId(int id) { StoredMatch::LastServerId = id; }
std::string LocalStorage::getPlayerKey() const { return StoredMatch::PlayerKey; }
void LocalStorage::setPlayerKey(std::string key) { StoredMatch::PlayerKey = std::move(key); }
void LocalStorage::set_C_from_NODE_M(int counter) { StoredMatch::C_from_NODE_M = counter; }
void LocalStorage::set_C_from_NODE_T(int counter) { StoredMatch::C_from_NODE_T = counter; }
float LocalStorage::getLastGameCoinsValue() const { return StoredMatch::LastGameCoinsValue; }
// A float holds whole numbers exactly only up to 16,777,216; a fee of 16,777,217 is stored as
// 16,777,216.
void LocalStorage::setLastGameCoinsValue(int64_t coins) { StoredMatch::LastGameCoinsValue = float(coins); }
void LocalStorage::set_Me_StrikerID(int id) { StoredMatch::Me_StrikerID = id; }
// Resets the copy in memory together with the stored one, so that the two agree. The value -1
// means no bet.
void LocalStorage::clearLastFakeBetId() { StoredMatch::LastFakeBetId = fakeBetId = -1; }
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
