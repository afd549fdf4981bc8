#pragma once

#include "shared/prefs/RewardPrefs.h"
#include "shared/time/Countdown.h"
#include "shell/home/HomeScreen.h"

/// The button of a reward that is free from time to time, such as a prize wheel. If the reward isn't free
/// now, `note` shows a price, or the time until it is free.
class FreeReward : public HomeEntry {
public:
    FreeReward(Node& parent, const char* name, std::string picture, std::string term)
        : HomeEntry(parent, name, std::move(picture), std::move(term)) {
        notify.hide();
        note.show();
    }

    /// Button to schedule a reminder for the time when the reward is free again. Shown only after the reward
    /// has been used.
    Button notify{*this, "notify"};
    /// Increased each time the player gets the reward on this page. QML then plays the coin animation.
    Prop<int> earned{*this, "earned"};

    /// True if the reward has been used and isn't available again yet.
    Prop<bool> used{*this, "used"};

    void offerFree();
    void offerFor(const std::string& price);
    /// Shows that the player can get the reward now for watching a video, or free in `untilFree`
    /// milliseconds.
    void offerForVideo(int64_t untilFree);
    /// Shows that the reward was used, and the time until it is available again.
    void showTimeLeft(int64_t milliseconds, const TimeFormat& form = TimeForms::Whole);
    void showTomorrow();
};

/// The buttons of today's free rewards: the prize wheels, the daily bonus and the trick shot.
class FreeRewards : public Group {
public:
    FreeRewards(Node& page, HomeScreen& home);

    /// True if the lucky wheel is shown first and the daily wheel last. An A/B test selects the players for
    /// this.
    Prop<bool> isLuckyFirst{*this, "isLuckyFirst", Prefs::DailyAndLuckySpin_AB == "B"};
    FreeReward DailySpinButton{*this, "DailySpinButton", "rewards/wheel-daily.png", "DAILY_SPIN"};
    FreeReward LuckySpinButton{*this, "LuckySpinButton", "rewards/wheel-lucky.png", "lucky_spin"};
    FreeReward BumperSpinButton{*this, "BumperSpinButton", "rewards/wheel-bumper.png", "bumper_spin"};
    FreeReward dailyBonus{*this, "dailyBonus", "rewards/bonus.png", "Daily_Bonus"};
    /// The button of the free trick shot. Hidden unless the module for trick shots shows it.
    FreeReward superShotButton{*this, "superShotButton", "rewards/trickshot.png", "super_shot"};

    void FreeCoin_Status();

private:
    void showWheels();
    void showBonus();
    void DailyBonusBtn_OnClick(int wheel);
    void OnClick_DailyBonus();
    void claimBonus();

    HomeScreen& home;
};
