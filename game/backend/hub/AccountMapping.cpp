#include "backend/hub/AccountMapping.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/social/FacebookHandler.h"
#include "platform/Json.h"
#include "records/AuthUser.h"
#include "shared/prefs/AccountPrefs.h"

namespace {

/// Returns the path of the record with the account id that belongs to a login at a provider.
DatabaseReference mappingOf(const std::string& providerUserId) {
    return cloud().database(addresses().BuddyUrl) / "F" / providerKey(providerUserId);
}

/// Writes the mapping to the server. `isDue` is "1" until the server has stored it.
void writeMapping(const std::string& providerUserId, const Pref<std::string>& isDue) {
    isDue = "1";
    auto uid = hub().getCurrentUserId();
    mappingOf(providerUserId).set(uid, {&hub(), [uid, &isDue](bool isStored) {
                                            if (isStored && uid == hub().getCurrentUserId()) isDue = "0";
                                        }});
}

} // namespace

void getUserIdFromMapping(const std::string& providerUserId, Reply<std::string> done) {
    mappingOf(providerUserId).get({&hub(), [done](Snapshot uid) { done(uid.text()); }});
}

void mapUser() {
    Prefs::MapUser = "1";
    if (hub().isUserFbLoggedIn() && facebook().isFbLoggedIn())
        writeMapping(facebook().userId(), Prefs::MapUser);
}

/// Stores on the server that this Apple login belongs to the current account.
void ApplemapUser(const std::string& appleUserId) { writeMapping(appleUserId, Prefs::AppleMapUser); }

/// Writes the mappings of the account's logins again if the server hasn't stored them yet. `Prefs::MapUser`
/// and `Prefs::AppleMapUser` are "1" until it has.
void updateMapping() {
    auto* user = cloud().auth.user();
    if (!user) return;
    for (auto& [code, id] : user->providers) {
        if (code == AuthUser::SocialNetwork && Prefs::MapUser == "1") mapUser();
        if (code == AuthUser::Apple && Prefs::AppleMapUser == "1") ApplemapUser(id);
    }
}
