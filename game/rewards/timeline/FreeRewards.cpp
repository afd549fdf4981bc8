/*
 * Fills the buttons of the free rewards and handles clicks on them. `FreeCoin_Status` derives the
 * wheels and the daily bonus from the state in `DailySpinManager` and the preferences, and sets
 * `used` on their buttons. The click handlers read `used` later to choose between going on and
 * showing a toast, so a click follows what was last displayed. A wheel's click stores its type and
 * changes the scene. The bonus goes through a popup to a claim on the server, whose final reply
 * refreshes the buttons.
 */
#include "rewards/timeline/FreeRewards.h"

#include "backend/hub/RewardCalls.h"
#include "platform/Scenes.h"
#include "rewards/spins/DailySpinManager.h"
#include "rewards/spins/RewardReminders.h"
#include "rewards/timeline/DailyBonusPopup.h"
#include "shared/Constants.h"
#include "shared/prefs/RewardPrefs.h"
#include "shared/services/Ads.h"
#include "shared/services/Analytics.h"
#include "shared/services/Answers.h"
#include "shared/services/Clips.h"
#include "shell/SceneManager.h"
#include "shell/waiting/Ask.h"
#include "store/purchases/PurchaseManager.h"

// --- One reward

void FreeReward::offerFree() {
    glint = true;
    used = false;
    sign = "";
    note.term("Free_now");
}

void FreeReward::offerFor(const std::string& price) {
    glint = false;
    used = false;
    sign = "";
    note = price;
}

// `showTimeLeft` marks the reward as used and sets the clock sign, so both must be overwritten
// after it. Otherwise a click would only show the countdown instead of leading to the wheel.
void FreeReward::offerForVideo(int64_t untilFree) {
    showTimeLeft(untilFree);
    used = false;
    sign = "video";
}

void FreeReward::showTimeLeft(int64_t milliseconds, const TimeFormat& form) {
    glint = false;
    used = true;
    sign = "clock";
    note = timeLeftText(milliseconds, form);
}

void FreeReward::showTomorrow() {
    glint = false;
    used = true;
    sign = "";
    note.term("week_tomorrow");
}

// --- All rewards

FreeRewards::FreeRewards(Node& page, HomeScreen& home) : Group(page, "freeRewards"), home(home) {
    provide(*this);
    superShotButton.hide(); // shown by `TrickShotEntries` if trick shots are switched on
    DailySpinButton.onClick = [this] { DailyBonusBtn_OnClick(DailySpinWheelConfig::Daily); };
    LuckySpinButton.onClick = [this] { DailyBonusBtn_OnClick(DailySpinWheelConfig::Lucky); };
    BumperSpinButton.onClick = [this] { DailyBonusBtn_OnClick(DailySpinWheelConfig::Bumper); };
    dailyBonus.onClick = [this] { OnClick_DailyBonus(); };
    // The `notify` buttons schedule a reminder for the next free spin.
    DailySpinButton.notify.onClick = [this] {
        RewardReminders::SendLocalNotificationDailySpin({this, [this] { FreeCoin_Status(); }});
    };
    LuckySpinButton.notify.onClick = [this] {
        RewardReminders::SendLocalNotificationLuckySpin({this, [this] { FreeCoin_Status(); }});
    };
    FreeCoin_Status();
}

void FreeRewards::FreeCoin_Status() {
    showWheels();
    showBonus();
}

void FreeRewards::showWheels() {
    auto& spins = dailySpins();
    auto& stats = spins.dailySpinStats;
    // Without stats, or with a negative count, the player owns no spin and the button falls back
    // to the price. If the price is empty too, the button is hidden.
    int ownedSpins = stats ? std::max(0, stats->bumperAvalibale) : 0;
    auto price = purchases().getPrice(DailySpinManager::getBumperShop().skuid);
    BumperSpinButton.show(ownedSpins || !price.empty());
    BumperSpinButton.count = ownedSpins;
    if (ownedSpins)
        BumperSpinButton.offerFree();
    else
        BumperSpinButton.offerFor(price);

    constexpr const char* Unknown = "--"; // the server hasn't said yet whether the spins are free
    bool isDailyUsed = spins.isDailySpinUsed(), isLuckyUsed = !spins.IsLuckySpinAvailable();
    if (!stats)
        DailySpinButton.offerFor(Unknown);
    else if (isDailyUsed)
        DailySpinButton.showTomorrow();
    else
        DailySpinButton.offerFree();
    // The button `notify` schedules a reminder. 0 means that none is scheduled.
    DailySpinButton.notify.show(isDailyUsed && Prefs::IsDailyNotifyMe == 0);

    if (!stats)
        LuckySpinButton.offerFor(Unknown);
    else if (!isLuckyUsed)
        LuckySpinButton.offerFree();
    else if (spins.luckyVideosLeft() > 0 && hasRewardedVideos())
        LuckySpinButton.offerForVideo(spins.RemainingTime_ForLuckySpin());
    else
        LuckySpinButton.showTimeLeft(spins.RemainingTime_ForLuckySpin());
    // This depends on the free spin alone, so the reminder can also be offered while a spin for a
    // video is available.
    LuckySpinButton.notify.show(isLuckyUsed && Prefs::IsLuckyNotifyMe == 0);
}

void FreeRewards::DailyBonusBtn_OnClick(int wheel) {
    auto& spins = dailySpins();
    if (DailySpinManager::Check_SpinConfigFault(wheel)) return showToast("TRY_AGAIN");
    if (!home.checkLogin()) return;
    // Without stats `used` says nothing reliable about the wheels, so the click only requests the
    // state and the player has to tap again.
    if (!spins.dailySpinStats) {
        showToast("TRY_AGAIN");
        return spins.refetchState();
    }
    // The bumper wheel needs no such check, because `showWheels` leaves its `used` false whether a
    // spin is owned or sold.
    if (wheel == DailySpinWheelConfig::Daily && DailySpinButton.used)
        return showToast("Come_Tomorrow_for_more");
    if (wheel == DailySpinWheelConfig::Lucky && LuckySpinButton.used) {
        // The toast gets the end of the wait as a point in time, so the remaining milliseconds are
        // added to the server's clock.
        if (auto* toasts = find<Toasts>())
            toasts->ShowCountdown("Next_in", serverNow() + spins.RemainingTime_ForLuckySpin());
        return;
    }
    // The scene call takes no argument. The manager carries the choice of wheel, which must be set
    // first.
    spins.currentSpinType = wheel;
    sceneManager().GoToDailyBonusScene();
}

// --- The daily bonus

void FreeRewards::showBonus() {
    // Zero or less means that the bonus is free now. The button is hidden if no coins are
    // configured, whatever the time says.
    auto timeLeft = DailySpinManager::RemainingTime_ForDailyBonus();
    dailyBonus.show(Prefs::Daily_Bonus_Coin > 0);
    if (timeLeft > 0)
        dailyBonus.showTimeLeft(timeLeft);
    else
        dailyBonus.offerFree();
}

void FreeRewards::OnClick_DailyBonus() {
    if (!home.checkLogin()) return;
    if (dailyBonus.used) return showToast("Already_claimed_Come_tomorrow_MainMenu");
    app().scenes().root()->make<DailyBonusPopup>(Reply<>{this, [this] { claimBonus(); }});
}

void FreeRewards::claimBonus() {
    // The button stays disabled until the reply, so that a second tap can't start another claim.
    dailyBonus.interactable = false;
    dailyBonus.loading.showLoading(true);
    // Read before the claim is sent and captured by value, so that a time stored in the meantime
    // can't change the result.
    bool isFirst = Prefs::Daily_Bonus.get().empty(); // no time of a next bonus is stored yet
    auto onReply = [this, isFirst](ClaimResult answer) {
        // Must come before the early return for `Pending`, or the button would stay locked and
        // loading.
        dailyBonus.interactable = true;
        dailyBonus.loading.showLoading(false);
        if (answer == ClaimResult::Credited) {
            dailyBonus.earned += 1; // QML then animates the coins
            playClip(Clip::CoinCollect);
        }
        if (answer == ClaimResult::Pending) return; // another message has said that the bonus will follow
        queueToast(answer == ClaimResult::Credited ? "Congratulations!_Your_Daily_Bonus_is_Added_MainMenu"
                   : answer == ClaimResult::AlreadyClaimed ? "Sorry_Daily_Bonus_Already_Claimed_MainMenu"
                                                           : "Pls_try_again_later_MainMenu");
        // The statistics count each answered claim, except for the player's first bonus.
        if (!isFirst) logEvent("DB_CLAIM");
        FreeCoin_Status();
    };
    // Claims the bonus from the server.
    DailyBonus({this, onReply});
}
