#include "backend/hub/UserRecords.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "records/PublicRecord.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/session/PlayerIdentity.h"

DatabaseReference userNode(const std::string& uid) {
    return cloud().database(addresses().DEFAULT_DB_URL) / "E" / uid;
}

DatabaseReference ownStatsNode() { return hub().ownRecord(addresses().DEFAULT_DB_URL, /*node=*/"Y"); }

/// Writes the account's user record. `success` gets the record as text, or an empty text after a failure.
void updtateUse(const AuthUser& userData, SuccessAction success) {
    auto uid = hub().getCurrentUserId();
    auto onReply = [=](bool isStored) {
        bool isSameAccount = uid == hub().getCurrentUserId();
        success(isStored && isSameAccount ? recordText(userData) : "");
    };
    userNode(uid).update(recordJson(userData), {&hub(), onReply});
}

void updateUserInfo(const std::string& name, const std::string& imageUrl, const std::string& selectedCountry,
                    Reply<bool> done) {
    if (!hub().isUserLoggedIn()) return done(false);
    auto record = *PlayerIdentity::UserData();
    record.name = name;
    record.avatarId = imageUrl;
    record.countryId = selectedCountry;
    updtateUse(record, {&hub(), [done](std::string storedRecord) {
                            if (!storedRecord.empty()) Prefs::PlayerInfo = storedRecord;
                            done(!storedRecord.empty());
                        }});
}

void getUserInfo(const std::string& userId, Reply<std::optional<AuthUser>> done) {
    userNode(userId).get({&hub(), [done](Snapshot user) { done(user.as<AuthUser>()); }});
}

void getPublicRecord(const std::string& userId, Reply<std::optional<PublicRecord>> done) {
    cloud().call("getPublicRecord", {{"uid", userId}},
                 {&hub(), [done](Snapshot record) { done(record.as<PublicRecord>()); }});
}

void getOwnStats(Reply<std::optional<UserStats_Node>> done) {
    if (hub().getCurrentUserId().empty()) return done({});
    ownStatsNode().get({&hub(), [done](Snapshot stats) { done(stats.as<UserStats_Node>()); }});
}
