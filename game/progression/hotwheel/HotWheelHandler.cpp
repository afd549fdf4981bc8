#include "progression/hotwheel/HotWheelHandler.h"

#include "backend/cloud/Cloud.h"
#include "platform/Json.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/HotWheelPrefs.h"
#include "shared/services/Toasts.h"
#include "shell/SceneManager.h"

HotWheelHandler::HotWheelHandler(HomeScreen& home)
    : home(home), HotWheelCard(home.addIcon("HotWheelCard", "rewards/wheel-hot.png", "Hot_Wheel")) {
    HotWheelCard.onClick = [this] { OnClick_HotWheel(); };
    // Use the stored weekly opening hours of the hot wheel until the server answers.
    if (auto hours = StoredHotWheelHours::read(); !hours.empty()) {
        CanPlayHotWheelMode = isHotWheelOpen(hours, serverNow());
        switchTime = nextHotWheelSwitch(hours, serverNow());
    }
    show(); // updates the card
}

void HotWheelHandler::frame() {
    if (!secondHand.updateSecond()) return;
    // The configuration may switch on the wheel after home has opened.
    bool wasSwitchedOn = std::exchange(isSwitchedOn, Prefs::IsHotWheelActive.get());
    if (isSwitchedOn && !wasSwitchedOn) Call_HotWheelCloudFunction();
    show();
}

void HotWheelHandler::Call_HotWheelCloudFunction() {
    if (!Prefs::IsHotWheelActive) return; // the server has switched off the hot wheel, whatever its hours
    auto onReply = [this](const Snapshot& reply) {
        auto response = reply.as<HotWheelMatchStartedResponse>();
        if (!response || response->code != int(HotWheelResponseCode::OK)) return;
        StoredHotWheelHours::store(*response);
        CanPlayHotWheelMode = response->isMatchStarted;
        // Despite its name, `timeStampToStartOrEnd` is a duration.
        switchTime = serverNow() + response->timeStampToStartOrEnd;
        freshState.setExpiry(switchTime); // repeats the request at that time
        show();                           // updates the card
    };
    // "fv" is the version of the opening hours that are stored on this device.
    cloud().call("HotWheelFunc-isHotWheelActive",
                 {{"v", CommonUtill::GetVersionCode()},
                  {"os", CommonUtill::getOsName()},
                  {"fv", StoredHotWheelHours::version()}},
                 {this, onReply});
}

void HotWheelHandler::show() {
    auto timeLeft = switchTime - serverNow();
    HotWheelCard.show(Prefs::IsHotWheelActive);
    HotWheelCard.live.show(CanPlayHotWheelMode);
    HotWheelCard.note.show(!CanPlayHotWheelMode && timeLeft > 0);
    HotWheelCard.note = timeLeftText(timeLeft);
}

void HotWheelHandler::OnClick_HotWheel() {
    if (!CanPlayHotWheelMode) return showToast(switchTime ? "Coming_Soon!" : "TRY_AGAIN");
    if (home.checkAppVersion() && home.checkLogin()) sceneManager().GoToHotWheel();
}
