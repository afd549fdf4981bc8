#include "home/screen/HomePopups.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/MatchRecord.h"
#include "backend/hub/SocialGems.h"
#include "backend/links/DeepLinks.h"
#include "matchui/result/WelcomePopup.h"
#include "records/PlayerStatus.h"
#include "shared/CommonUtill.h"
#include "shared/Constants.h"
#include "shared/MinVersion.h"
#include "shared/Ranks.h"
#include "shared/prefs/HomePrefs.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/Tutorials.h"
#include "shell/SceneManager.h"
#include "shell/popups/PopupManager.h"
#include "shell/queue/HomePopupQueue.h"
#include "shell/waiting/Ask.h"

namespace {

bool hasProvider() { return hub().isUserFbLoggedIn() || hub().isUserAppleLoggedIn(); }

} // namespace

HomePopups::Update HomePopups::ShouldShowAppBlockDialog() {
    constexpr int Required = 1; // the highest known type
    auto update = MinVersion::neededUpdate();
    if (!update || update->updateType > Required) return Update::None;
    return update->updateType == Required ? Update::Hard : Update::Soft;
}

void HomePopups::askForUpdate() {
    auto* popups = find<PopupManager>();
    auto update = ShouldShowAppBlockDialog();
    // A recommended update is offered only once.
    bool mustRecommend = update == Update::Soft && popups && !popups->IsSoftUpdateDialogShown;
    isUpdatePending = popups && (update == Update::Hard || mustRecommend);
    if (isUpdatePending) // the other popups wait for the player's answer
        popups->ShowAppBlockDialog(update == Update::Hard, {this, [this] {
                                                                isUpdatePending = false;
                                                                handleLaunch();
                                                            }});
}

void HomePopups::handleLaunch() {
    if (isUpdatePending) return; // runs again after the player's answer
    // If a friend's room is about to open, the player sees the result of their last match first. The room
    // replaces the match's record.
    bool hasMatchStatus = !localStorage().getPsNodeData().empty();
    if (hasMatchStatus && deepLinks().hasPendingLink()) Check_PendingMatch();
    deepLinks().whenHandled({this, [this] { InitHomeScreenPopup(); }});
}

/// Shows the welcome popup if the player can still get the gems for a social account. Otherwise, shows the
/// popups of the day.
void HomePopups::InitHomeScreenPopup() {
    // The welcome popup gives gems for a social account. New players see it only after a sign-in, which sets
    // `canShowWelcomePoupup`.
    bool mayWelcome = socialGems().canShowWelcomePoupup || !tutorials().isNewPlayer();
    // The welcome popup needs the server. Without a connection, the player would only see a loading overlay.
    bool isOnline = hasInternet() && !cloud().session.isOffline();
    bool areGemsWaiting = Prefs::Recieved_FB_Gem == "0"; // the player hasn't received them yet
    if (mayWelcome && hasProvider() && areGemsWaiting && isOnline) return showWelcomePopup();
    showDailyPopups();
}

void HomePopups::showDailyPopups() {
    bool hasMatchStatus = !localStorage().getPsNodeData().empty();
    if (hasMatchStatus) return Check_PendingMatch();
    later("Show_DailySpin", 0.3, [this] { Show_DailySpin(); });
}

/// Shows the result of a match that ended while the player was away.
void HomePopups::Check_PendingMatch() {
    if (sceneManager().isLeaving()) return; // the scene of the match needs the stored status
    auto pending = readRecordText<PlayerStatus>(localStorage().getPsNodeData());
    constexpr int Over = 4;
    bool isOver = pending && pending->matchState == Over;
    if (isOver) return showGameOverPopup(pending);
    // Deletes only this device's copy of the status. The server's record still leads the player back to a
    // running match.
    localStorage().setPsNodeData();
}

/// Shows the popups of the day, such as the daily spin.
void HomePopups::Show_DailySpin() {
    if (tutorials().isNewPlayer()) hub().isfirstSessionDone = false;
    // New players see no daily popups before the next start of the app.
    // `run` only adds them to the queue.
    if (hub().isUserLoggedIn() && hasInternet() && hub().isfirstSessionDone) startPopups().run(home);
    homePopupQueue().ShowPopupFromQueue();
}

void HomePopups::showWelcomePopup() {
    if (isWelcoming) return;
    isWelcoming = true;
    // Asks the server first whether the player has already received the gems. Without an answer in time, the
    // popup doesn't open.
    socialGems().Add_FB_Gem_Listner(ask<>(
        this, {.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true},
        [this] { DirectWelcomePopup(); }, [this] { endWelcome(); }));
}

/// Opens the popup with the gems for a social account.
void HomePopups::DirectWelcomePopup() {
    if (!hasProvider()) return endWelcome();
    socialGems().canShowWelcomePoupup = false;
    auto* popup = homePopupQueue().ShowOverlayPopup(
        {HomePopupType::FacebookWelcomePopup, [](Object& scene) { return &scene.make<WelcomePopup>(); }});
    popup->onClosed = {this, [this] {
                           isWelcoming = false;
                           // If an earlier match has ended, shows its result. Daily popups, such as the daily
                           // spin, don't follow the welcome popup.
                           if (!localStorage().getPsNodeData().empty()) Check_PendingMatch();
                       }};
}

void HomePopups::endWelcome() {
    isWelcoming = false;
    showDailyPopups();
}
