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
        switches = nextHotWheelSwitch(hours, serverNow());
    }
    if (Prefs::IsHotWheelActive) Call_HotWheelCloudFunction();
    show();
}

void HotWheelHandler::frame() {
    if (secondHand.hasMoved()) show();
}

void HotWheelHandler::Call_HotWheelCloudFunction() {
    cloud().call("HotWheelFunc-isHotWheelActive",
                 {{"v", CommonUtill::GetVersionCode()},
                  {"os", CommonUtill::getOsName()},
                  {"fv", StoredHotWheelHours::version()}},
                 {this, [this](const Snapshot& reply) {
                      auto told = reply.as<HotWheelMatchStartedResponse>();
                      if (!told || told->c != int(HotWheelResponseCode::OK)) return nextSwitch.unanswered();
                      StoredHotWheelHours::keep(*told);
                      CanPlayHotWheelMode = told->isMatchStarted;
                      switches = serverNow() + told->timeStampToStartOrEnd;
                      nextSwitch.answered(switches);
                      show();
                  }});
}

void HotWheelHandler::show() {
    auto left = switches - serverNow();
    HotWheelCard.show(Prefs::IsHotWheelActive);
    HotWheelCard.live.show(CanPlayHotWheelMode);
    HotWheelCard.note.show(!CanPlayHotWheelMode && left > 0);
    HotWheelCard.note = timeLeftText(left);
}

void HotWheelHandler::OnClick_HotWheel() {
    if (!CanPlayHotWheelMode) return showToast("Coming_Soon!");
    if (home.passesVersionGate() && home.passesLogin()) sceneManager().GoToHotWheel();
}
