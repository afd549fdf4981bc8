#include "home/screen/HomePopups.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/MatchRecord.h"
#include "backend/hub/SocialGems.h"
#include "backend/links/DeepLinks.h"
#include "backend/links/InviteLinks.h"
#include "backend/push/PushMessages.h"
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
#include "shell/popups/PopupManager.h"
#include "shell/queue/HomePopupQueue.h"
#include "shell/waiting/Ask.h"

namespace {

bool hasProvider() { return hub().isUserFbLoggedIn() || hub().isUserAppleLoggedIn(); }

} // namespace

HomePopups::Update HomePopups::ShouldShowAppBlockDialog() {
    auto update = MinVersion::neededUpdate();
    return !update || update->updateType > 1 ? Update::None
           : update->updateType == 1         ? Update::Hard
                                             : Update::Soft;
}

void HomePopups::askForUpdate() {
    auto* popups = find<PopupManager>();
    auto update = ShouldShowAppBlockDialog();
    isUpdatePending =
        popups && (update == Update::Hard || (update == Update::Soft && !popups->IsSoftUpdateDialogShown));
    if (isUpdatePending)
        popups->ShowAppBlockDialog(update == Update::Hard, {this, [this] { InitHomeScreenPopup(); }});
}

void HomePopups::handleLaunch() {
    auto showPopups = [this](bool isStaying) {
        if (isStaying && !isUpdatePending) InitHomeScreenPopup();
    };
    if (auto message = std::exchange(pushMessages().fcmData, {}))
        return pushMessages().showFcmMessages(*message, {this, showPopups});
    if (auto invitation = std::exchange(deepLinks().dynamicLinkResponse, {}))
        return onDynamicLinkProcessing(*invitation);
    showPopups(true);
}

void HomePopups::InitHomeScreenPopup() {
    // The welcome popup gives gems for a social account. New players see it only after a sign-in, which sets
    // `canShowWelcomePoupup`.
    bool mayWelcome = socialGems().canShowWelcomePoupup || !tutorials().isNewPlayer();
    // The welcome popup needs the server. Without a connection, the player would only see a loading overlay.
    bool isOnline = hasInternet() && !cloud().session.isOffline();
    if (mayWelcome && hasProvider() && Prefs::Recieved_FB_Gem == "0" && isOnline) return showWelcomePopup();
    showDailyPopups();
}

void HomePopups::showDailyPopups() {
    if (!localStorage().getPsNodeData().empty()) return Check_PendingMatch();
    later("Show_DailySpin", 0.3, [this] { Show_DailySpin(); });
}

void HomePopups::Check_PendingMatch() {
    auto pending = readRecordText<PlayerStatus>(localStorage().getPsNodeData());
    if (pending && pending->matchState == 4) return showGameOverPopup(pending);
    // Deletes the match's status on this device, but not on the server. The game needs the server's record to
    // return to a running match.
    localStorage().setPsNodeData();
}

void HomePopups::Show_DailySpin() {
    if (tutorials().isNewPlayer()) hub().isfirstSessionDone = false;
    if (hub().isUserLoggedIn() && hasInternet() && hub().isfirstSessionDone) startPopups().run(home);
    homePopupQueue().ShowPopupFromQueue();
}

void HomePopups::showWelcomePopup() {
    if (std::exchange(isWelcoming, true)) return;
    socialGems().Add_FB_Gem_Listner(ask<>(
        this, {.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true},
        [this] { DirectWelcomePopup(); }, [this] { endWelcome(); }));
}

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
