#include "backend/internet/NoInternetUI.h"
#include "platform/Scenes.h"
#include "rewards/spins/DailySpinManager.h"
#include "rewards/spins/SpinPrefs.h"
#include "rewards/wheel/SetWheelValues.h"
#include "shared/Ranks.h"
#include "shared/prefs/RewardPrefs.h"
#include "shell/SceneManager.h"
#include "shell/queue/HomePopupQueue.h"

using Config = DailySpinWheelConfig;

namespace {

/// Returns the wheel that the home screen opens as a greeting: the daily wheel or, for some players, the
/// lucky wheel. Empty if no wheel should open, for example because the wheel was shown today.
std::optional<int> greetingWheel() {
    auto& spins = dailySpins();
    if (!spins.dailyBonusStatus) return {}; // the server hasn't answered yet
    // An A/B test decides which wheel the player gets.
    bool isDaily = Prefs::DailyAndLuckySpin_AB == "A";
    int wheel = isDaily ? Config::Daily : Config::Lucky;
    auto& shownOn = isDaily ? Prefs::DailyBonusClaimDate : Prefs::LuckyBonusClaimDate;
    // The lucky wheel also opens without a free spin, because the player can watch a video for a spin.
    bool hasSpin = !isDaily || !spins.isDailySpinUsed();
    if (!hasSpin || shownOn == serverDay() || DailySpinManager::Check_SpinConfigFault(wheel)) return {};
    return wheel;
}

/// Opens the greeting. The popup may have been queued for a long time, so this checks again whether a wheel
/// can be offered.
PopupAnimation* openGreeting(Object& scene) {
    auto wheel = greetingWheel();
    if (!wheel) return nullptr;
    dailySpins().currentSpinType = *wheel;
    return &scene.make<SetWheelValues>(Layer::Popup);
}

void CheckDailyAndLuckySpin_AB(HomeScreen&) {
    auto wheel = greetingWheel();
    if (!wheel) return;
    if (*wheel == Config::Lucky) { // offered only once after each start of the app
        bool wasOffered = std::exchange(dailySpins().ShownLuckySpinOnHomeFirstTime, true);
        if (wasOffered) return;
    }
    constexpr bool ShowIfQueueEmpty = false;
    homePopupQueue().AddPopupinQueue({HomePopupType::DailySpinPopup, openGreeting}, ShowIfQueueEmpty);
}

} // namespace

void installWheel(App& app) {
    app.scenes().add(SceneManager::DailyBonusScene, [](Object& scene) {
        scene.make<SetWheelValues>(Layer::Scene);
        scene.make<NoInternetUI>();
    });
    startPopups().add(StartPopup::Spin, CheckDailyAndLuckySpin_AB);
}
