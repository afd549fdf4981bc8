#include "backend/hub/Linking.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountMapping.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/StatsSync.h"
#include "backend/login/StatsComparisonPopup.h"
#include "backend/social/FacebookHandler.h"
#include "platform/Json.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/session/PlayerIdentity.h"
#include "shell/SceneManager.h"
#include "shell/popups/PopupUi.h"

// --- Linking and signing in

bool Linking::Attempt::isApple() const { return credential.providerId == AuthUser::Apple; }

void Linking::start(Attempt attempt, bool shouldLink) {
    ++runningAttempts;
    attempt.success = {this, [this, success = attempt.success](std::string record) {
                           --runningAttempts;
                           // A guest account had to wait until this login has ended.
                           if (accountSession().isGuestWanted) accountSession().createGuestAccount();
                           success(record);
                       }};
    if (shouldLink)
        link(attempt);
    else
        signIn(attempt);
}

/// Links the login to the current account. If the login already belongs to an account, signs in to this
/// account or asks the player which account to use.
void Linking::link(const Attempt& attempt) {
    auto onReply = [=, this](SignInResult result) {
        bool hasAppleLogin = result.user && !result.user->idAt(AuthUser::Apple).empty();
        if (result.user && !attempt.isApple() && !hasAppleLogin)
            Prefs::AppleUserId = ""; // this device's Apple login doesn't belong to the account
        if (!result.isConflict()) return finish(attempt, result);
        if (isLinkingToSameAccount(attempt.userId)) return signIn(attempt); // this login is linked already
        getUserIdFromMapping(attempt.userId,
                             {this, [=, this](std::string uid) { resolveConflict(attempt, uid); }});
    };
    cloud().auth.link(attempt.credential, {this, onReply});
}

/// Signs in to the account that the login belongs to. This account replaces the current one.
void Linking::signIn(const Attempt& attempt, bool deletesOldData) {
    auto onReply = [=, this](SignInResult result) {
        if (result.user && deletesOldData) {
            // Removes the old account's login at the other provider.
            if (attempt.isApple())
                facebook().logoutFromFacebook();
            else
                Prefs::AppleUserId = "";
            accountSession().LogoutAllFromAllProvider(); // deletes data, but doesn't sign the player out
        }
        finish(attempt, result);
    };
    cloud().auth.signIn(attempt.credential, {this, onReply});
}

/// Handles the result of linking a login or signing in with it.
void Linking::finish(const Attempt& attempt, const SignInResult& result) {
    if (!result.user) {
        // Deletes an invalid social login. Otherwise the game would use it again at each start.
        if (result.error == Protocol::InvalidCredential && !attempt.isApple()) facebook().undoLogin();
        return attempt.fail();
    }
    accountSession().isGuestWanted = false;
    statsSync().getAllStatsOnce();
    onAuthSuccess(*result.user, attempt.success, attempt.credential.providerId, attempt.name);
}

// --- The login belongs to another account

/// Lets the player choose between the current account and the one that the login belongs to. `otherUid` is
/// the other account's id, or empty if the id is unknown.
void Linking::resolveConflict(const Attempt& attempt, const std::string& otherUid) {
    auto* user = cloud().auth.user();
    if (!user) return attempt.fail(); // signed out meanwhile
    if (otherUid == user->uid) return onAuthSuccess(*user, attempt.success, attempt.credential.providerId);
    // During a match, the question would cover the board, and the results of the match would go to the
    // account that the player chooses. So the question waits, unless the player is waiting for the sign-in.
    bool isPlayerWaiting = visibleWait.isWanted();
    if (SceneManager::isAtMatch() && !isPlayerWaiting)
        return later("resolveConflict", 1, [=, this] { resolveConflict(attempt, otherUid); });
    if (otherUid.empty()) return askToSwitchAccount(attempt);
    // The popup shows the other account's avatar. "fb_" marks the picture of a user of the social network.
    if (!attempt.isApple()) return showStatsComparisonPopup(attempt, otherUid, "fb_" + attempt.userId);
    getUserInfo(otherUid,
                {this, [=, this](std::optional<AuthUser> record) {
                     auto namedAttempt = attempt;
                     if (record) namedAttempt.name = record->name;
                     std::string avatar; // the avatar id "0" means the picture at the social network
                     if (record) avatar = record->avatarId == "0" ? record->fbId : record->avatarId;
                     showStatsComparisonPopup(namedAttempt, otherUid, avatar);
                 }});
}

/// Returns the owner of the questions: the scene, so that no question covers the board of the next match.
Object& Linking::questionsParent() {
    auto* scene = app().scenes().root();
    return scene ? *scene : *this;
}

Reply<int> Linking::onSwitchAnswer(const Attempt& attempt) {
    onSwitchQuestion(SwitchQuestion::Asked); // stops time limits while the player decides
    return {this, [=, this](int isAccepted) {
                onSwitchQuestion(isAccepted ? SwitchQuestion::Accepted : SwitchQuestion::Declined);
                if (isAccepted) return signIn(attempt, /*deletesOldData=*/true);
                if (!attempt.isApple()) facebook().undoLogin();
                attempt.fail();
            }};
}

/// Asks again if the question closes unanswered together with its scene, for example when the player joins a
/// friend's match.
void Linking::askAgainIfUnanswered(PopupAnimation& question, const Reply<int>& answer, const Attempt& attempt,
                                   const std::string& otherUid) {
    question.onClosed = {this, [=, this] {
                             if (answer.isWanted()) resolveConflict(attempt, otherUid);
                         }};
}

// Asks the player whether to switch to the login's account. Its id is unknown, so its statistics can't be
// shown.
void Linking::askToSwitchAccount(const Attempt& attempt) {
    auto& popup = questionsParent().make<PopupUi>();
    if (hub().getProvider() == AuthUser::Guest) {
        popup.SetMessages2("switch_account_title", "switch_account_guest", "No", "YES");
    } else { // there is only one button, which switches the account; closing the popup declines
        popup.SetMessages2("unbale_to_login", "login_failed_account_linked_to_another_account", "",
                           attempt.isApple() ? "logout_login" : "signout");
        popup.closeBtn.show();
    }
    auto answer = onSwitchAnswer(attempt);
    popup.ShowPopup(answer);
    askAgainIfUnanswered(popup, answer, attempt, /*otherUid=*/"");
}

/// Shows the statistics of both accounts, and asks the player which account to use.
void Linking::showStatsComparisonPopup(const Attempt& attempt, const std::string& otherUid,
                                       const std::string& avatarId) {
    if (comparisonPopup) return attempt.fail(); // the player is already being asked about another login
    auto answer = onSwitchAnswer(attempt);
    auto type = attempt.isApple() ? AccountType::APPLE : AccountType::Facebook;
    auto& popup = questionsParent().make<StatsComparisonPopup>(
        StatsComparisonPopup::OtherAccount{type, attempt.name, avatarId, otherUid}, answer);
    askAgainIfUnanswered(popup, answer, attempt, otherUid);
    comparisonPopup = &popup;
}

// --- Entry points

void Linking::loginFacebookAsync(SuccessAction success, const std::string& accessToken) {
    start({{AuthUser::SocialNetwork, accessToken}, facebook().userId(), facebook().FbName, success},
          !hub().getCurrentUserId().empty());
}

void Linking::linkApple(SuccessAction success, const Credential& credential, const AppleLogin& login) {
    start({credential, login.userId, login.displayName, success}, true);
}

void Linking::doSignInApple(const Credential& credential, SuccessAction success, const AppleLogin& login) {
    start({credential, login.userId, login.displayName, success}, false);
}

bool Linking::isLinkingToSameAccount(const std::string& providerUserId) {
    auto* user = cloud().auth.user();
    return user && std::ranges::count(user->providers, providerUserId, &CloudUser::Provider::userId) > 0;
}

// --- The user record

/// Returns the codes of the providers at which the account has a login, for example "1,2". If this device
/// doesn't have one of the logins, the code of a guest replaces its code and all codes before it. If the
/// account has no login, returns `provider`.
std::string Linking::getAllProviders(const CloudUser& user, const std::string& provider) {
    std::string codes;
    for (auto& [code, id] : user.providers) {
        bool isOnDevice = (code == AuthUser::SocialNetwork && facebook().isFbLoggedIn()) ||
                          (code == AuthUser::Apple && Prefs::AppleUserId != "");
        if (!isOnDevice)
            codes = AuthUser::Guest; // drops the codes so far
        else
            codes += codes.empty() ? code : "," + code;
    }
    return codes.empty() ? provider : codes;
}

void Linking::onAuthSuccess(const CloudUser& user, SuccessAction success, const std::string& provider,
                            const std::string& userName) {
    AuthUser newRecord{.countryId = CommonUtill::GetCountryCode(),
                       .provider = AuthUser::Guest,
                       .allProvider = getAllProviders(user, provider)};
    if (newRecord.allProvider.find(provider) == std::string::npos) newRecord.allProvider += "," + provider;
    // Uses the name and id of the social login only if the login belongs to this account.
    if (facebook().isFbLoggedIn() &&
        (provider == AuthUser::SocialNetwork || user.idAt(AuthUser::SocialNetwork) == facebook().userId())) {
        newRecord.provider = AuthUser::SocialNetwork;
        newRecord.avatarId = "0"; // the player's picture at the social network
        newRecord.fbId = facebook().userId();
        newRecord.name = facebook().FbName;
    } else if (provider == AuthUser::Apple) {
        newRecord.provider = AuthUser::Apple;
        newRecord.name = userName;
    }
    if (newRecord.avatarId.empty()) newRecord.avatarId = PlayerIdentity::RandomAvatar();

    auto updateRecord = [newRecord](AuthUser& record) {
        bool isNew = record.provider.empty();
        hub().isNewUser |= isNew;
        hub().isfirstSessionDone = !isNew; // the home screen shows a new player no daily popups yet
        record.signInAgain(newRecord);
        if (record.name.empty()) record.name = PlayerIdentity::RandomName();
        return true;
    };
    if (user.uid != hub().getCurrentUserId())
        return success(""); // a failure: the account has changed meanwhile
    updtateUse(updateRecord, success);
}
