/*
 * Shows the bonus amount and passes `onCollected` on only when `saveBtn` is pressed; the popup
 * itself claims nothing.
 */
#include "rewards/timeline/DailyBonusPopup.h"

#include "shared/Formatter.h"
#include "shared/prefs/RewardPrefs.h"

DailyBonusPopup::DailyBonusPopup(Reply<> onCollected) : PopupAnimation("DailyBonusPopup") {
    DailyRewardCoins = "+" + Formatter::FullNumber(Prefs::Daily_Bonus_Coin);
    saveBtn.onClick = [this, onCollected] { HideAnim(onCollected); };
    closeBtn.onClick = [this] { ClosePopup(); };
}
