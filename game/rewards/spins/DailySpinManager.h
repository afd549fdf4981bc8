#pragma once

#include "backend/cloud/Snapshot.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/BumperShop.h"
#include "records/DailySpinWheelConfig.h"
#include "rewards/spins/DailySpinStats.h"
#include "rewards/spins/FreshDay.h"

/// Holds the player's state for the three wheels and the other daily rewards, and claims what a spin wins.
///
/// The server chooses, counts and pays the rewards, and its clock decides when a day ends. The values here
/// are only for display.
class DailySpinManager : public Object {
public:
    DailySpinManager();

    /// State of the wheels and of the other daily rewards. Empty until the server has sent it. Requested
    /// again when a day has ended.
    std::optional<DailySpinStats> dailySpinStats;
    std::optional<DailyBonusPojo> dailyBonusStatus;
    /// Notifies listeners that a value of this class has changed. Code that changes a value must call it.
    Event<> onChanged;

    /// Requests the player's state from the server. Answers true if a valid state was received.
    void isDailyBonusAvailable(Reply<bool> fetched);
    /// Deletes the state when the account changes, so that the next player doesn't see it.
    void forget();

    // --- The wheels. A claim answers with a code and the number of credited coins. If the server is slow to
    // reply, the code is `Follows`: the coins are credited later.

    static constexpr int Credited = 200, AlreadyClaimed = 201, Follows = 202, Failed = 0;
    void claimDailyWheelBonus(Reply<int, int> done);
    /// Claims a lucky spin: for a video that has just been watched if `forVideo`, otherwise the free one.
    void claimLuckyBoxBonus(bool forVideo, Reply<int, int> done);
    /// Claims a lucky spin for a watched video after the wheel's screen was closed. The player only gets the
    /// coins.
    static void earnLuckySpin();
    void claimBumperBoxBonus(Reply<int, int> done);

    /// Returns the configuration of the wheels. Empty if it can't be parsed.
    static std::optional<DailySpinWheelConfig> getDailySpinWheelConfig();
    /// True if `wheel` is a `DailySpinWheelConfig::Wheel` and its configuration is unusable. False for all
    /// other numbers.
    static bool Check_SpinConfigFault(int wheel);
    /// The wheel that the wheels' screen shows first.
    int currentSpinType = DailySpinWheelConfig::Daily;
    /// True if home has already offered the lucky wheel since the game was started.
    bool ShownLuckySpinOnHomeFirstTime = false;

    bool IsLuckySpinAvailable() const { return RemainingTime_ForLuckySpin() <= 0; }
    /// Milliseconds until the next free lucky spin. 0 or less if one is available.
    int64_t RemainingTime_ForLuckySpin() const;
    /// Number of lucky spins that the player can still get by watching videos.
    int luckyVideosLeft() const;

    static BumperShop getBumperShop();
    /// Reads the number of bumper spins from the server again, because a purchase or prize has added some.
    void Update_BumperSpinCount();

    // --- The daily bonus

    /// Milliseconds until the next daily bonus. 0 or less if the bonus is available.
    static int64_t RemainingTime_ForDailyBonus();

    // --- The timeline

    /// Number of timeline steps that the player has taken today.
    int CheckDailyAdsUtc() const;

private:
    void started() override;
    void take(Snapshot reply, const std::string& user, Reply<bool> fetched);
    /// Claims a spin. `book` updates the displayed state from the server's reply, or from an empty object if
    /// the reply is late.
    void claim(const char* function, Json&& arguments, std::function<void(const Json&)> book,
               Reply<int, int> done);

    /// Requests the state again as soon as one of the daily counts is reset.
    FreshDay freshDay{*this, [this] { isDailyBonusAvailable({}); }};
};

/// Returns the `DailySpinManager` of the running game.
inline DailySpinManager& dailySpins() { return *find<DailySpinManager>(); }
