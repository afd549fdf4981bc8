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
      rewardButton(find<FreeRewards>() ? &find<FreeRewards>()->superShotButton : nullptr) {
    icon.onClick = [this] { open(); };
    if (rewardButton) {
        rewardButton->onClick = [this] { open(); };
        rewardButton->notify.onClick = [this] { // schedules a reminder for the next free shot
            RewardReminders::SendLocalNotificationSuperShot(trickShots().RemainingTime_ForSuperShot(),
                                                            {this, [this] { refresh(); }});
        };
    }
    trickShots().IsSuperShotDataAvailable.connect(this, [this] { refresh(); });
    refresh();
}

void TrickShotEntries::frame() {
    if (secondHand.updateSecond()) refresh();
}

void TrickShotEntries::refresh() {
    auto& shots = trickShots();
    bool isFree = shots.hasFreeShot(), hasShot = isFree || shots.owned.bought > 0;
    auto timeLeft = shots.RemainingTime_ForSuperShot();
    icon.show(Prefs::IsSuperShotActive);
    icon.glint = hasShot;
    constexpr int BadgeWithoutNumber = -1;
    icon.count = isFree ? BadgeWithoutNumber : shots.owned.bought;
    icon.note.show(!hasShot && timeLeft > 0);
    icon.note = timeLeftText(timeLeft, TimeForms::Largest);

    // `IsSuperShotNotifyMe` is the id of the scheduled reminder for a free shot, or 0.
    if (isFree && Prefs::IsSuperShotNotifyMe != 0) RewardReminders::cancel(Prefs::IsSuperShotNotifyMe);
    if (!rewardButton) return;
    rewardButton->show(Prefs::IsSuperShotActive);
    rewardButton->count = icon.count.get();
    if (hasShot)
        rewardButton->offerFree(); // bought shots have already been paid
    else
        rewardButton->showTimeLeft(timeLeft, TimeForms::Largest);
    rewardButton->notify.show(!hasShot && timeLeft > 0 && Prefs::IsSuperShotNotifyMe == 0);
}

void TrickShotEntries::open() {
    if (!home.checkAppVersion() || !home.checkLogin()) return;
    if (!hasInternet()) return showToast("check_your_internet_and_try_again");
    if (trickShots().shottype == ShotTypeEnum::None) {
        showToast("TRY_AGAIN");
        return trickShots().SetupShotConfigData();
    }
    sceneManager().startMatch({.GameType = GameTypeEnum::SUPERSHOT});
}
