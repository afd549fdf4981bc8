#pragma once

#include "platform/App.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "rewards/spins/FreshDay.h"
#include "rewards/week/SevenDaysRewardData.h"

/// A new player gets an asset on each of his first seven days. The server gives it when the game asks, so it
/// is his before any screen tells of it; here is what the screens show, and what he has opened.
class WelcomeWeek : public Object {
public:
    static constexpr int Days = 7;
    enum class Gift { ToCome, Missed, Given };

    WelcomeWeek();

    /// Asks how the week stands, which also gives the gift of the day.
    void GetSevenDaysRewardCloudData();
    /// Nothing of the account that goes is left for the next one to see.
    void RewardDayClaimDefault();

    /// The week is running, as far as the server can be asked.
    bool Is7DaysHomeBtnActive = false;
    /// 1 to 7; -1 where the first gift is still to come.
    int DayNumber = 0;
    /// All the server has told.
    SevenDaysRewardData SevenDaysRewardClassData;
    /// Any of it has changed, with whether the week is running.
    Event<bool> CanShow7DaysRewardPopup;

    /// The asset of a day, and how it stands.
    int assetOf(int day) const;
    Gift giftOf(int day) const;

    /// The player has it, and has yet to open it.
    bool isWrapped(int day) const;
    void open(int day);
    /// Reminds the player of the next one, if there is one; answers when that is done.
    void Send7DaysRewardLocalNotification(Reply<> done = {});
    /// Today's is such a one.
    bool Is7DaysRewardAvailable() const { return Is7DaysHomeBtnActive && isWrapped(DayNumber); }

private:
    void started() override;
    void take(const class Snapshot& reply);
    void SevenDayRewardNotification();
    static void cancelReminders();
    static void setOpened(int day, bool isOpened);
    std::string entry(const std::string& key) const;
    static int GetDayNumber(const std::string& day);

    FreshDay freshDay{*this, [this] { GetSevenDaysRewardCloudData(); }};
};

/// That of the running game.
inline WelcomeWeek& welcomeWeek() { return *find<WelcomeWeek>(); }
