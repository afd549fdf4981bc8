#include "backend/hub/Addresses.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/HubPrefs.h"
#include "backend/hub/LoginManager.h"
#include "backend/hub/StoredAccount.h"
#include "platform/Json.h"
#include "shared/Ranks.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/session/UserPrefs.h"
#include "shell/waiting/Ask.h"

// --- Signing in

void FirebaseHelper::resumeSignIn(Reply<> tried) {
    init();
    resumeAsker = tried;
    followRoute();
}

void FirebaseHelper::followRoute() {
    if (!isUserAppleLoggedIn() && Prefs::AppleUserId != "") forgetApple();
    using enum SignInState::Route;
    switch (signInState().route()) {
    case SocialSignIn:
        return resumeSocialSignIn();
    case CheckApple:
        if (auto* apple = find<AppleSignIn>())
            return apple->credentialState(Prefs::AppleUserId,
                                          ask<std::optional<AppleSignIn::CredentialState>>(
                                              this, {Constants::LOGIN_TIMEOUT_DURATION},
                                              [this](auto state) { OnCredentialState(state); }));
        return OnCredentialState({});
    case DropSocial:
        return signOutOrUnlinkFacebook();
    case ResumeSocial:
    case Resume:
        return endResuming();
    case Login:
        if (Prefs::HasSignedOut) return endResuming();
        [[fallthrough]];
    case CompleteGuest:
        return playAsGuest({this, [this] { endResuming(); }});
    }
}

void FirebaseHelper::endResuming() { resumeAsker.isWanted() ? resumeAsker() : resume(false); }

void FirebaseHelper::resume(bool isDsFetched) {
    if (isUserLoggedIn() && !std::exchange(isResumed, true)) onStartUp(isDsFetched);
}

void FirebaseHelper::playAsGuest(Reply<> tried) {
    Prefs::HasSignedOut = false;
    guestAskers.push_back(tried);
    becomeGuest();
}

// A guest who was asked for behind a login that is on its way would take that account's place.
void FirebaseHelper::becomeGuest() {
    isGuestWanted = true;
    if (linking.isUnderWay() || std::exchange(isGuestAsked, true)) return;
    loginAnonymouslyAsync({this, [this](std::string record) {
                               isGuestAsked = false;
                               if (isGuestWanted) completeSignIn(record, AuthUser::Guest);
                               for (auto& asker : std::exchange(guestAskers, {})) asker();
                           }});
}

void FirebaseHelper::loginAnonymouslyAsync(SuccessAction success) {
    cloud().auth.signInAnonymously({this, [this, success](SignInResult result) {
                                        result.user ? LoginManager::onAuthentication(*this, success)
                                                    : success("");
                                    }});
}

bool FirebaseHelper::completeSignIn(const std::string& record, const std::string& provider) {
    if (record.empty()) return false;
    isGuestWanted = false;
    Prefs::HasSignedOut = false;
    Prefs::PlayerInfo = record;
    isResumed = true;
    onAuthProcessCompletion(provider);
    return true;
}

void FirebaseHelper::onAuthProcessCompletion(const std::string& provider) { afterSignIn().run(provider); }

void FirebaseHelper::onStartUp(bool isDsFetched) { afterReturn().run(isDsFetched); }

void FirebaseHelper::accountChanged() {
    for (auto* listener : {&statsRef, &passRef, &FBGEMSTATUS_Ref, &_eventRef}) listener->stop();
    for (auto& claimer : std::exchange(gemClaimers, {})) claimer(false);
    presence.reset();
    if (auto uid = getCurrentUserId(); !uid.empty()) {
        // The balances of the account before are nobody's to take over, nor what it has played.
        if (Prefs::StatsLoadedFor != "" && Prefs::StatsLoadedFor != uid) LogoutAllFromAllProvider();
        StoredAccount::handChoicesTo(uid);
    } else if (!Prefs::HasSignedOut) {
        logLine("the server doesn't know this device's account any more");
        StoredAccount::keepOnlyOfflinePlay();
        becomeGuest();
    }
}

// --- Signing out

void FirebaseHelper::doLogoutAuth(Reply<> signedOut) {
    Current_Presence(0);
    isGuestWanted = false;
    Prefs::HasSignedOut = true;
    cloud().auth.signOut();
    signedOut();
}

void FirebaseHelper::LogoutAllFromAllProvider() {
    statsRef.stop();
    passRef.stop();
    steps<Forgetting>().run();
}

void FirebaseHelper::signOutUser() {
    doLogoutAuth({});
    LogoutAllFromAllProvider();
}

// --- Steps of the fan-outs

void FirebaseHelper::MarkePresence() {
    presence = 1;
    writePresence();
}

void FirebaseHelper::writePresence() {
    if (!presence) return;
    Current_Presence(*presence);
    own(addresses().PresenceUrl, "P").setWhenGone(0);
}

void FirebaseHelper::Current_Presence(int state) {
    if (presence) presence = state;
    own(addresses().PresenceUrl, "P").set(state);
}

void FirebaseHelper::CancelPresence() {
    Current_Presence(0);
    presence.reset();
    own(addresses().PresenceUrl, "P").cancelWhenGone();
}

void FirebaseHelper::UpdateFreeSocialFdCount() {
    auto& stats = userPrefs().PlayerStats();
    if (userPrefs().isNewPlayer()) return CloudFunctions::Call_BuddyNumberManager(true, false);
    if (!stats.P) return;
    auto slots = stats.P->sf.value_or(SocialBuddies{});
    if (!slots.fb && !slots.fr) return CloudFunctions::Call_BuddyNumberManager(false, false);
    if (slots.fb != SocialClass::Max_Buddy_Count || slots.fr != SocialClass::Max_Recent_Count)
        CloudFunctions::Call_BuddyNumberManager(false, true);
}

void FirebaseHelper::SendLoginAnalyticsAndBigQuery(const std::string& provider) {
    static constexpr struct {
        const char *provider, *status, *launchType;
    } logins[] = {{AuthUser::Guest, "Guest", nullptr},
                  {AuthUser::SocialNetwork, "Facebook", "fb_login"},
                  {AuthUser::Apple, "Apple", "apple_login"}};
    for (auto& login : logins) {
        if (login.provider != provider) continue;
        logEvent("Auth_success", {{"status", login.status}});
        if (login.launchType) SendAppLaunchBigQueryData(login.launchType);
    }
}

void FirebaseHelper::SendAppLaunchBigQueryData(const std::string& launchType) {
    if (auto* log = find<MatchLog>()) log->SendGameLaunchData(launchType);
}

void FirebaseHelper::SendGameLaunchBigQueryData() {
    SendAppLaunchBigQueryData("app_launch");
    IsGameLaunchBigQueryDataSend = true;
}
