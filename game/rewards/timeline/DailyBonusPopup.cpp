#include "rewards/timeline/DailyBonusPopup.h"

#include "shared/Formatter.h"
#include "shared/prefs/RewardPrefs.h"

DailyBonusPopup::DailyBonusPopup(Reply<> taken) : PopupAnimation("DailyBonusPopup") {
    DailyRewardCoins = "+" + Formatter::FullNumber(Prefs::Daily_Bonus_Coin);
    saveBtn.onClick = [this, taken] { HideAnim(taken); };
    closeBtn.onClick = [this] { ClosePopup(); };
}
