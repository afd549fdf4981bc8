#pragma once

#include "backend/hub/FreshState.h"
#include "platform/App.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "rewards/week/SevenDaysRewardData.h"

/// The welcome week: a new player gets an item on each of the first seven days.
///
/// The server credits today's item when the app requests the state of the welcome week. So the player owns
/// the item before any screen shows it. This class stores the server's last answer, and which gifts the
/// player has opened.
class WelcomeWeek : public Object {
public:
    static constexpr int Days = 7;
    enum class Gift { ToCome, Missed, Given };

    WelcomeWeek();

    /// Requests the state of the welcome week from the server, which then also credits today's gift.
    void GetSevenDaysRewardCloudData();
    /// Deletes the state of the welcome week when the account changes, so that the next player doesn't see
    /// it.
    void RewardDayClaimDefault();

    /// True if the server has confirmed that the player's welcome week is running.
    bool Is7DaysHomeBtnActive = false;
    /// Current day of the welcome week, from 1 to 7. 0 or -1 if the player hasn't got the first gift yet.
    int DayNumber = 0;
    /// The server's last answer.
    SevenDaysRewardData SevenDaysRewardClassData;
    /// Tells listeners whether the welcome week is running.
    Event<bool> CanShow7DaysRewardPopup;

    /// Returns the id of the item for `day`. `giftOf` returns the state of that gift.
    int assetOf(int day) const;
    Gift giftOf(int day) const;

    /// True if the player owns the gift of `day`, but hasn't opened it yet.
    bool isWrapped(int day) const;
    void openGift(int day);
    /// Schedules a reminder for tomorrow's gift, if there is one. Then calls `done`.
    void Send7DaysRewardLocalNotification(Reply<> done = {});
    /// True if the player hasn't opened today's gift yet.
    bool Is7DaysRewardAvailable() const { return Is7DaysHomeBtnActive && isWrapped(DayNumber); }

private:
    void started() override;
    void applyReply(const Snapshot& reply);
    void SevenDayRewardNotification();
    static void cancelReminders();
    static void setOpened(int day, bool isOpened);
    /// Returns a value from the server's last reply, or "" if it has none with this key.
    std::string valueInReply(const std::string& key) const;
    static int GetDayNumber(const std::string& day);

    FreshState freshState{*this, [this] { GetSevenDaysRewardCloudData(); }};
};

inline WelcomeWeek& welcomeWeek() { return *find<WelcomeWeek>(); }
