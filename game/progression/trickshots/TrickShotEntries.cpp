#include "progression/trickshots/TrickShotEntries.h"

#include "progression/trickshots/SuperShotMainManager.h"
#include "rewards/spins/RewardReminders.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Backend.h"
#include "shared/services/Toasts.h"
#include "shell/SceneManager.h"

TrickShotEntries::TrickShotEntries(HomeScreen& home)
    : home(home), icon(home.addIcon("superShotIcon", "rewards/trickshot.png", "super_shot")),
      reward(find<FreeRewards>() ? &find<FreeRewards>()->superShotButton : nullptr) {
    icon.onClick = [this] { open(); };
    if (reward) {
        reward->onClick = [this] { open(); };
        reward->notify.onClick = [this] {
            RewardReminders::SendLocalNotificationSuperShot(trickShots().RemainingTime_ForSuperShot(),
                                                            {this, [this] { refresh(); }});
        };
    }
    trickShots().IsSuperShotDataAvailable.connect(this, [this] { refresh(); });
    refresh();
}

void TrickShotEntries::frame() {
    if (secondHand.hasMoved()) refresh();
}

void TrickShotEntries::refresh() {
    auto& shots = trickShots();
    bool isFree = shots.IsSuperShotAvailable(), isOpen = isFree || shots.remainingBumperShots > 0;
    auto left = shots.RemainingTime_ForSuperShot();
    icon.show(Prefs::IsSuperShotActive);
    icon.glint = isOpen;
    icon.count = isFree ? -1 : shots.remainingBumperShots;
    icon.note.show(!isOpen && left > 0);
    icon.note = timeLeftText(left, TimeForms::Largest);

    if (isFree && Prefs::IsSuperShotNotifyMe != 0) RewardReminders::cancel(Prefs::IsSuperShotNotifyMe);
    if (!reward) return;
    reward->show(Prefs::IsSuperShotActive);
    reward->count = icon.count.get();
    if (isOpen)
        reward->offerFree();
    else
        reward->waitFor(left, TimeForms::Largest);
    reward->notify.show(!isOpen && left > 0 && Prefs::IsSuperShotNotifyMe == 0);
}

void TrickShotEntries::open() {
    if (!home.passesVersionGate() || !home.passesLogin()) return;
    if (!isInternetThere()) return showToast("check_your_internet_and_try_again");
    if (trickShots().shottype == ShotTypeEnum::None) {
        showToast("TRY_AGAIN");
        return trickShots().SetupShotConfigData();
    }
    sceneManager().begin({.GameType = GameTypeEnum::SUPERSHOT});
}
