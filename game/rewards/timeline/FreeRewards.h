#pragma once

#include "shared/prefs/RewardPrefs.h"
#include "shared/time/Countdown.h"
#include "shell/home/HomeScreen.h"

/// A reward of the day. Its `note` says what it costs now, or when it comes again; `glint` that it is free.
class FreeReward : public HomeEntry {
public:
    FreeReward(Node& parent, const char* name, std::string picture, std::string term)
        : HomeEntry(parent, name, std::move(picture), std::move(term)) {
        notify.hide();
        note.show();
    }

    /// Asks for a reminder, once it is used up.
    Button notify{*this, "notify"};
    /// Grows each time that it has paid something here.
    Prop<int> earned{*this, "earned"};

    /// There is no more of it before it comes again.
    Prop<bool> used{*this, "used"};

    void offerFree();
    void offerFor(const std::string& price);
    /// It is free again in so many milliseconds, and until then for a video.
    void offerForVideo(int64_t untilFree);
    /// It comes again in so many milliseconds.
    void waitFor(int64_t milliseconds, const TimeForm& form = TimeForms::Whole);
    void waitForTomorrow();
};

/// What there is for free today beside the timeline: the wheels, which have a scene of their own, and the
/// daily bonus.
class FreeRewards : public Group {
public:
    FreeRewards(Node& page, HomeScreen& home);

    /// The lucky wheel stands first and the daily one last, as the makers try it with some players.
    Prop<bool> isLuckyFirst{*this, "isLuckyFirst", Prefs::DailyAndLuckySpin_AB == "B"};
    FreeReward DailySpinButton{*this, "DailySpinButton", "rewards/wheel-daily.png", "DAILY_SPIN"};
    FreeReward LuckySpinButton{*this, "LuckySpinButton", "rewards/wheel-lucky.png", "lucky_spin"};
    FreeReward BumperSpinButton{*this, "BumperSpinButton", "rewards/wheel-bumper.png", "bumper_spin"};
    FreeReward dailyBonus{*this, "dailyBonus", "rewards/bonus.png", "Daily_Bonus"};
    /// Hidden, unless a feature of that name leads it.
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
