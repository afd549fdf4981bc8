#include "levels/play/FirstLevelEnd.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/links/DeepLinks.h"
#include "backend/login/SignInFlow.h"
#include "backend/social/FacebookHandler.h"
#include "levels/play/LevelReports.h"
#include "matchui/tutorial/TutorialPopup.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/CommonUtill.h"
#include "shared/Constants.h"
#include "shared/Formatter.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Sound.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"
#include "shell/waiting/Ask.h"

namespace {

bool hasLiveMatches() {
    return Prefs::IsMultiplayerActive && app().scenes().has(SceneManager::onlineMatchSceneName1);
}

void goHome() {
    // Stop logging the new player's first matches.
    Prefs::TutorialSession = false;
    sceneManager().GoToMainMenu();
}

} // namespace

void FirstLevelEnd::started() {
    auto& popup = make<TutorialPopup>();
    popup.message.term(hasLiveMatches() ? "You_are_ready_to_play_a_live_match_with_a_real_player_now!"
                                        : "First_level_won");
    // Without a connection, a new player's game may not have received the server's bets yet.
    if (cloud().session.isConnected()) chooseBet();
    // A player who has opened an invite link goes to the home screen instead of this match, and pays no fee.
    popup.fee.show(match.Fee && hasLiveMatches() && !deepLinks().hasPendingLink());
    popup.fee.term("Entry_Fee_X_UseOldRoom", {{"EntryFee_X", Formatter::AbbreviateNumberInit(match.Fee)}});
    popup.onClosed = {this, [this] { ContinueBtn_OnClick(); }};
}

void FirstLevelEnd::chooseBet() {
    match.Selected_BetID = Prefs::Default_Bet;
    match.Fee = CommonUtill::getCoinFromBetId(match.Selected_BetID).value_or(0);
}

void FirstLevelEnd::ContinueBtn_OnClick() {
    LevelReports::logFirstLevelEvent("FTU_Level_1_complete");
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
    if (!hasLiveMatches()) return goHome();
    hub().isUserLoggedIn() ? startLiveMatch() : doLogin();
}

void FirstLevelEnd::startLiveMatch() {
    // Go home if the player's statistics aren't loaded yet (-1), or if an invite link is waiting, which the
    // home screen handles.
    if (onlineStats().totalPlayed < 0 || deepLinks().hasPendingLink()) return goHome();
    if (!match.Fee) chooseBet();
    if (!sceneManager().startMatch(match)) goHome();
}

/// Signs the player in, as a guest if they have no social account, and then starts the online match.
void FirstLevelEnd::doLogin() {
    if (facebook().isFbLoggedIn())
        return SignInFlow::withSocialSession(
            this, [this](auto outcome) { afterLogin(outcome == SignInFlow::Outcome::SignedIn); });
    accountSession().playAsGuest(ask<>(this, {.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true},
                                       [this] { afterLogin(hub().isUserLoggedIn()); }));
}

void FirstLevelEnd::afterLogin(bool isSignedIn) {
    if (sceneManager().isLeaving()) return;
    if (!isSignedIn) return goHome();
    showToast("You_are_loggedIn_Now_Play_multiplayer_GameUI_Level!");
    startLiveMatch();
}
