/*
 * Reads and writes values of the session in the preferences, some under keys that end in a seat,
 * and resets them when a bet or a sign-in is over.
 */
#include "shared/session/LocalStorage.h"

#include "platform/PreferenceStore.h"
#include "shared/prefs/AccountPrefs.h"

std::string LocalStorage::get_Oppenent_UserId(const std::string& seatKey) const {
    return app().preferences().getText("opponet_id" + seatKey);
}

void LocalStorage::set_Oppenent_UserId(const std::string& userId, const std::string& seatKey) {
    app().preferences().setText("opponet_id" + seatKey, userId);
}

// A stored 0 stands for no choice and reads as striker 1.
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
    // These keys have no row of their own here, so they are blanked by name.
    for (auto key : {"saveUserLoginConfig", "currentPlayer"}) app().preferences().setText(key, "");
    setLastGameId("");
    setPsNodeData();
    setLastServerId(0);
}
