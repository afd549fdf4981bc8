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
    // `IsHotWheelActive` is false if the server has switched off the hot wheel, whatever its opening hours.
    if (Prefs::IsHotWheelActive) Call_HotWheelCloudFunction();
    show(); // updates the card
}

void HotWheelHandler::frame() {
    if (secondHand.updateSecond()) show();
}

void HotWheelHandler::Call_HotWheelCloudFunction() {
    auto onReply = [this](const Snapshot& reply) {
        auto response = reply.as<HotWheelMatchStartedResponse>();
        // `nextSwitch` repeats a failed request when the app connects again.
        if (!response || response->code != int(HotWheelResponseCode::OK)) return nextSwitch.requestFailed();
        StoredHotWheelHours::store(*response);
        CanPlayHotWheelMode = response->isMatchStarted;
        // Despite its name, `timeStampToStartOrEnd` is a duration.
        switchTime = serverNow() + response->timeStampToStartOrEnd;
        nextSwitch.setExpiry(switchTime); // repeats the request at that time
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
    if (!CanPlayHotWheelMode) return showToast("Coming_Soon!");
    if (home.checkAppVersion() && home.checkLogin()) sceneManager().GoToHotWheel();
}
