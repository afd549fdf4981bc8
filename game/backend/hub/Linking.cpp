#include "backend/hub/Linking.h"

#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/login/StatsComparisonPopup.h"
#include "backend/social/FacebookHandler.h"
#include "platform/Json.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/session/UserPrefs.h"
#include "shell/popups/PopupManager.h"

// --- From a login to an account

Linking::Linking(FirebaseHelper& hub) : Object(hub), hub(hub) {}

bool Linking::Attempt::isApple() const { return credential.providerId == AuthUser::Apple; }

void Linking::start(Attempt attempt, bool links) {
    ++underWay;
    attempt.success = {this, [this, success = attempt.success](std::string record) {
                           --underWay;
                           if (hub.isGuestWanted) hub.becomeGuest();
                           success(record);
                       }};
    links ? link(attempt) : signIn(attempt);
}

void Linking::link(const Attempt& attempt) {
    auto take = [=, this](SignInResult result) {
        if (result.user && !attempt.isApple() && result.user->idAt(AuthUser::Apple).empty())
            Prefs::AppleUserId = "";
        if (!result.isConflict()) return finish(attempt, result);
        if (hub.isLinkingToSameAccount(attempt.userId)) return signIn(attempt);
        hub.getUserIdFromMapping(attempt.userId,
                                 {this, [=, this](std::string uid) { resolve(attempt, uid); }});
    };
    cloud().auth.link(attempt.credential, {this, take});
}

// The server shows the account that is left as away, and drops what it was to write for it.
void Linking::signIn(const Attempt& attempt, bool leaves) {
    auto take = [=, this](SignInResult result) {
        if (result.user && leaves) {
            if (attempt.isApple())
                facebook().logoutFromFacebook();
            else
                Prefs::AppleUserId = "";
            hub.LogoutAllFromAllProvider();
        }
        finish(attempt, result);
    };
    cloud().auth.signIn(attempt.credential, {this, take});
}

void Linking::finish(const Attempt& attempt, const SignInResult& result) {
    if (!result.user) {
        // It would be tried again at each start.
        if (result.error == Protocol::InvalidCredential && !attempt.isApple()) facebook().giveUpLogin();
        return attempt.success("");
    }
    hub.isGuestWanted = false;
    hub.getAllStatsOnce();
    hub.onAuthSuccess(*result.user, attempt.success, attempt.credential.providerId, attempt.name);
}

// --- The login is another account's

void Linking::resolve(const Attempt& attempt, const std::string& otherUid) {
    auto* user = cloud().auth.user();
    if (!user) return attempt.success("");
    if (otherUid.empty()) return askToLeave(attempt);
    if (otherUid == user->uid)
        return hub.onAuthSuccess(*user, attempt.success, attempt.credential.providerId);
    if (!attempt.isApple()) return showStatsComparisonPopup(attempt, otherUid, "fb_" + attempt.userId);
    hub.getUserInfo(
        otherUid, {this, [=, this](std::optional<AuthUser> record) {
                       auto named = attempt;
                       if (record) named.name = record->name;
                       auto avatar = !record ? "" : record->avatarId == "0" ? record->fbId : record->avatarId;
                       showStatsComparisonPopup(named, otherUid, avatar);
                   }});
}

Reply<int> Linking::question(const Attempt& attempt) {
    onQuestion(Question::Asked);
    return {this, [=, this](int leaves) {
                onQuestion(leaves ? Question::Accepted : Question::Declined);
                if (leaves) return signIn(attempt, true);
                if (!attempt.isApple()) facebook().giveUpLogin();
                attempt.success("");
            }};
}

// There is nothing to compare with: nobody knows which account it is.
void Linking::askToLeave(const Attempt& attempt) {
    auto& popups = *find<PopupManager>();
    if (hub.getProvider() == AuthUser::Guest) {
        popups.ShowTwoBtnPopup("switch_account_title", "switch_account_guest", "No", "YES",
                               question(attempt));
        return;
    }
    auto button = attempt.isApple() ? "logout_login" : "signout";
    popups.ShowOneBtnPopupWithDialog("unbale_to_login", "login_failed_account_linked_to_another_account",
                                     button, question(attempt));
}

void Linking::showStatsComparisonPopup(const Attempt& attempt, const std::string& otherUid,
                                       const std::string& avatarId) {
    if (chooser) return attempt.success("");
    chooser = &make<StatsComparisonPopup>(
        StatsComparisonPopup::Other{attempt.isApple() ? AccountType::APPLE : AccountType::Facebook,
                                    attempt.name, avatarId, otherUid},
        question(attempt));
}

// --- The hub's ways in

void FirebaseHelper::loginFacebookAsync(SuccessAction success, const std::string& accessToken) {
    linking.start({{AuthUser::SocialNetwork, accessToken}, facebook().userId(), facebook().FbName, success},
                  !getCurrentUserId().empty());
}

void FirebaseHelper::linkApple(SuccessAction success, const Credential& credential, const AppleLogin& login) {
    linking.start({credential, login.userId, login.displayName, success}, true);
}

void FirebaseHelper::doSignInApple(const Credential& credential, SuccessAction success,
                                   const AppleLogin& login) {
    linking.start({credential, login.userId, login.displayName, success}, false);
}

bool FirebaseHelper::isLinkingToSameAccount(const std::string& providerUserId) {
    auto* user = cloud().auth.user();
    return user && std::ranges::count(user->providers, providerUserId, &CloudUser::Provider::userId) > 0;
}

// --- The user record

std::string FirebaseHelper::getAllProviders(const CloudUser& user, const std::string& provider) {
    std::string list;
    for (auto& [code, id] : user.providers) {
        bool isHeld = (code == AuthUser::SocialNetwork && facebook().isFbLoggedIn()) ||
                      (code == AuthUser::Apple && Prefs::AppleUserId != "");
        list = !isHeld ? AuthUser::Guest : list.empty() ? code : list + "," + code;
    }
    return list.empty() ? provider : list;
}

void FirebaseHelper::onAuthSuccess(const CloudUser& user, SuccessAction success, const std::string& provider,
                                   const std::string& userName) {
    AuthUser candidate{.countryId = CommonUtill::GetCountryCode(),
                       .provider = AuthUser::Guest,
                       .allProvider = getAllProviders(user, provider)};
    if (candidate.allProvider.find(provider) == std::string::npos) candidate.allProvider += "," + provider;
    // A social login that the device holds need not be this account's.
    if (facebook().isFbLoggedIn() &&
        (provider == AuthUser::SocialNetwork || user.idAt(AuthUser::SocialNetwork) == facebook().userId())) {
        candidate.provider = AuthUser::SocialNetwork;
        candidate.avatarId = "0";
        candidate.fbId = facebook().userId();
        candidate.name = facebook().FbName;
    } else if (provider == AuthUser::Apple) {
        candidate.provider = AuthUser::Apple;
        candidate.name = userName;
    }
    if (candidate.avatarId.empty()) candidate.avatarId = UserPrefs::RandomAvatar();
    if (candidate.name.empty()) candidate.name = UserPrefs::RandomName();

    auto take = [=, this](Snapshot stored) {
        auto record = stored.exists() ? stored.as<AuthUser>() : candidate;
        if (!stored.ok() || !record) return success("");
        record->signInAgain(candidate);
        isNewUser |= !stored.exists();
        isfirstSessionDone = stored.exists();
        writeNewUser(*record, user, success);
    };
    (setDbUrl(addresses().DEFAULT_DB_URL) / "E" / user.uid).get({this, take});
}

void FirebaseHelper::writeNewUser(const AuthUser& userData, const CloudUser& user, SuccessAction success) {
    user.uid == getCurrentUserId() ? updtateUse(userData, success) : success("");
}

// --- Whose account an id at a provider is

namespace {

DatabaseReference mappingOf(const std::string& providerUserId) {
    return FirebaseHelper::setDbUrl(addresses().BuddyUrl) / "F" / providerKey(providerUserId);
}

void writeMapping(const std::string& providerUserId, const Pref<std::string>& isDue) {
    isDue = "1";
    auto uid = hub().getCurrentUserId();
    mappingOf(providerUserId).set(uid, {&hub(), [uid, &isDue](bool kept) {
                                            if (kept && uid == hub().getCurrentUserId()) isDue = "0";
                                        }});
}

} // namespace

void FirebaseHelper::getUserIdFromMapping(const std::string& providerUserId, Reply<std::string> done) {
    mappingOf(providerUserId).get({this, [done](Snapshot uid) { done(uid.text()); }});
}

void FirebaseHelper::mapUser() {
    Prefs::MapUser = "1";
    if (isUserFbLoggedIn() && facebook().isFbLoggedIn()) writeMapping(facebook().userId(), Prefs::MapUser);
}

void FirebaseHelper::ApplemapUser(const std::string& appleUserId) {
    writeMapping(appleUserId, Prefs::AppleMapUser);
}

void FirebaseHelper::updateMapping() {
    auto* user = cloud().auth.user();
    if (!user) return;
    for (auto& [code, id] : user->providers) {
        if (code == AuthUser::SocialNetwork && Prefs::MapUser == "1") mapUser();
        if (code == AuthUser::Apple && Prefs::AppleMapUser == "1") ApplemapUser(id);
    }
}
