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

void updtateUse(std::function<bool(AuthUser&)> edit, SuccessAction success) {
    auto uid = hub().getCurrentUserId();
    auto isSameAccount = [uid] { return uid == hub().getCurrentUserId(); };
    auto editJson = [=](Json& value) {
        if (!isSameAccount()) return false; // the server would refuse a change of the former account
        auto user = readRecord<AuthUser>(value.is_null() ? Json::object() : value);
        if (!user || !edit(*user)) return false;
        value = recordJson(*user);
        return true;
    };
    auto onReply = [=](bool isStored, const Snapshot& user) {
        success(isStored && isSameAccount() ? user.json() : "");
    };
    userNode(uid).transaction(&hub(), editJson, onReply);
}

void updateUserInfo(const std::string& name, const std::string& imageUrl, const std::string& selectedCountry,
                    Reply<bool> done) {
    if (!hub().isUserLoggedIn()) return done(false);
    const AuthUser oldProfile = *PlayerIdentity::UserData();
    auto newProfile = oldProfile;
    newProfile.name = name;
    newProfile.avatarId = imageUrl;
    newProfile.countryId = selectedCountry;
    auto edit = [=](AuthUser& user) {
        for (auto field : {&AuthUser::name, &AuthUser::avatarId, &AuthUser::countryId}) {
            if (newProfile.*field == oldProfile.*field) continue;
            bool isChangedElsewhere = user.*field != oldProfile.*field;
            if (isChangedElsewhere) return false;
            user.*field = newProfile.*field;
        }
        return true;
    };
    // Applies `edit` to the record on the server. `storedUser` is empty if this has failed. `StatsSync`
    // stores the new profile on this device.
    updtateUse(edit, {&hub(), [done](std::string storedUser) { done(!storedUser.empty()); }});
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
