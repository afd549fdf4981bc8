#include "online/hud/MatchExit.h"

#include "backend/analytics/AnalyticsEvents.h"
#include "backend/hub/MatchRecord.h"
#include "backend/hub/OwnPresence.h"
#include "match/roles.h"
#include "online/link/RealTimeMultiplayer.h"
#include "rules/ConstantsMp.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"
#include "shared/services/Sound.h"
#include "shared/services/Toasts.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"

namespace {

using LeaveResult = RealTimeMultiplayer::LeaveResult;

} // namespace

/// Tells the player when an opponent doesn't join, or when the connection is lost.
MatchExit::MatchExit() {
    provide<MatchExit>(*this);
    auto* link = find<RealTimeMultiplayer>();
    if (!link) return;
    link->onOpponentMissing.connect(this, [this](bool isMissing) {
        if (isMissing)
            opponetEnableTojoinPopup();
        else if (opponetNotJoinedPopup)
            opponetNotJoinedPopup->destroy();
    });
    link->onConnection.connect(this, [this](bool isUp) {
        constexpr double ReconnectSeconds = 2; // by then, the game has mostly connected again
        bool isPlaying = find<MatchHud>() != nullptr;
        cancel("showNetWorkPopup");
        if (!isUp && isPlaying)
            later("showNetWorkPopup", ReconnectSeconds, [this] { showNetWorkPopup(); });
        else if (isUp && networkPopup)
            networkPopup->destroy();
    });
}

void MatchExit::clickOnLeave() {
    auto* link = find<RealTimeMultiplayer>();
    if (!link) return GotoHome();
    if (isLeaving) return;
    if (link->state == RealTimeMultiplayer::Running) {
        // A player who has lost all hearts has nothing to lose by leaving, and isn't asked. `getLive` returns
        // the number of lost hearts.
        bool isEliminated = link->getLive() >= ConstantsMp::HEARTS;
        if (isEliminated) return ExitGame();
        return confirmExit();
    }

    isLeaving = true;
    link->LeaveBeforeStart({this, [this](LeaveResult result) {
                                isLeaving = false;
                                if (result == LeaveResult::Starts) return confirmExit();
                                // If the server didn't answer in time, leave anyway. If the match has begun,
                                // the home screen leads back to the match.
                                find<RealTimeMultiplayer>()->UserLeftGame();
                                GotoHome();
                            }});
}

// --- Leaving a running match

void MatchExit::confirmExit() {
    if (exitPopup) return;
    exitPopup = &make<ExitPopup>();
    exitPopup->setText(chosenMatch().Fee); // the player would lose the entry fee
    exitPopup->ShowPopup({this, [this](int isConfirmed) {
                              if (isConfirmed) ExitGame();
                          }});
}

/// Leaves a running match.
void MatchExit::ExitGame() {
    find<RealTimeMultiplayer>()->GameLeft(); // notifies the server
    // Logs matches to which the player was invited during an offline match.
    if (chosenMatch().isMatchStartFromOfflineToOnlineNotify)
        logEvent(AnalyticsEvents::ONLINE_NOTIFICATION_GL);
    // There are two versions of the tutorial. Only the first match after version "A" is logged here.
    bool isFirstMatch = Prefs::TutorialSession && Prefs::TutorialAB == "A" &&
                        chosenMatch().GameType == GameTypeEnum::MULTIPLAYER;
    if (isFirstMatch) {
        logEvent(AnalyticsEvents::FTU_First_LM_left);
        Prefs::TutorialSession = false;
    }
    onLeft();
    GotoHome();
}

void MatchExit::CloseExitPopup() {
    cancel("showNetWorkPopup");
    if (networkPopup) networkPopup->destroy();
    if (exitPopup) exitPopup->destroy();
}

// Doesn't wait until the player status is deleted. The server does that before it handles the home screen's
// requests.
void MatchExit::GotoHome() {
    deletePsNode();
    openHome();
}

void MatchExit::openHome() {
    ownPresence().Current_Presence(ConstantsMp::PRESENCE_AT_HOME);
    userPrefs().TabNumber = TabNumber::Home;
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
    sceneManager().GoToMainMenu();
}

// --- Missing opponents and lost connections

/// An opponent hasn't joined yet. Asks the player whether to leave the match or to wait longer.
void MatchExit::opponetEnableTojoinPopup() {
    if (opponetNotJoinedPopup) return;
    opponetNotJoinedPopup = &make<ExitPopup>();
    if (chosenMatch().HasFourSeats())
        opponetNotJoinedPopup->SetMessages2("Leave_match", "Opponent_did'nt_join_yet_PrivateRoomconnector_S",
                                            "Wait", "YES");
    else
        opponetNotJoinedPopup->setText2(
            "Opponent_hasn_t_joined_Do_you_want_to_quit_Your_coins_haven_t_been_deducted_as_yet");
    opponetNotJoinedPopup->ShowPopup({this, [this](int isQuitting) {
                                          if (isQuitting) return clickOnLeave();
                                          find<RealTimeMultiplayer>()->waitForOpponent();
                                          onWait();
                                      }});
}

void MatchExit::showNetWorkPopup() {
    if (networkPopup) return;
    if (isDataFolderUnwritable()) return; // this call has shown its own message
    networkPopup = &make<PopupUi>();
    networkPopup->SetMessages2("noNetWork", "no_network", "", "ok");
    networkPopup->ShowPopup();
}
