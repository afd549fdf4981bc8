#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/services/SocialNetwork.h"
#include "shared/session/PlayerIdentity.h"

namespace {
DatabaseReference recordOf(std::string_view node, const std::string& uid) {
    return FirebaseHelper::setDbUrl(addresses().DEFAULT_DB_URL) / node / uid;
}
} // namespace

SignInState FirebaseHelper::signInState() const {
    auto* user = cloud().auth.user();
    auto* network = find<SocialNetwork>();
    return {.user = user ? std::optional(*user) : std::nullopt,
            .record = PlayerIdentity::UserData(),
            .hasSocialSession = network && network->isFbLoggedIn(),
            .hasAppleId = Prefs::AppleUserId != ""};
}

bool FirebaseHelper::isLogged() const {
    auto state = signInState();
    return state.isLoggedIn() && !(state.isGuest() && state.hasSocialSession);
}

std::string FirebaseHelper::getProvider() {
    auto record = PlayerIdentity::UserData();
    return record ? record->provider : AuthUser::Guest;
}

void FirebaseHelper::updtateUse(const AuthUser& userData, SuccessAction success) {
    auto uid = getCurrentUserId();
    recordOf("E", uid).update(recordJson(userData),
                              {this, [=, this](bool kept) {
                                   success(kept && uid == getCurrentUserId() ? recordText(userData) : "");
                               }});
}

void FirebaseHelper::updateUserInfo(const std::string& name, const std::string& imageUrl,
                                    const std::string& selectedCountry, Reply<bool> done) {
    if (!isUserLoggedIn()) return done(false);
    auto record = *PlayerIdentity::UserData();
    record.name = name;
    record.avatarId = imageUrl;
    record.countryId = selectedCountry;
    updtateUse(record, {this, [done](std::string written) {
                            if (!written.empty()) Prefs::PlayerInfo = written;
                            done(!written.empty());
                        }});
}

void FirebaseHelper::getUserInfo(const std::string& userId, Reply<std::optional<AuthUser>> done) {
    recordOf("E", userId).get({this, [done](Snapshot user) { done(user.as<AuthUser>()); }});
}

void FirebaseHelper::FetchUsersData(const std::string& uid, Reply<std::string> done) {
    recordOf("E", uid).get({this, [done](Snapshot user) { done(user.json()); }});
}

void FirebaseHelper::getStatsWithUserId(const std::string& userId,
                                        Reply<std::optional<UserStats_Node>> done) {
    if (getCurrentUserId().empty()) return done({});
    recordOf("Y", userId).get({this, [done](Snapshot stats) { done(stats.as<UserStats_Node>()); }});
}
