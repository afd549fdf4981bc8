#pragma once

#include "backend/cloud/Snapshot.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/BumperShop.h"
#include "records/DailySpinWheelConfig.h"
#include "rewards/spins/DailySpinStats.h"
#include "rewards/spins/FreshDay.h"

/// How the player stands with the wheels and the other rewards of the day, and the claims of what the wheels
/// pay.
///
/// The server draws, counts and credits; its clock decides. What is told here is for the screens.
class DailySpinManager : public Object {
public:
    DailySpinManager();

    /// Absent until the server has told them. It is asked anew when a day has ended.
    std::optional<DailySpinStats> dailySpinStats;
    std::optional<DailyBonusPojo> dailyBonusStatus;
    /// Any of it is new. Whoever changes it says so.
    Event<> onChanged;

    /// Asks the server; answers whether it has told.
    void isDailyBonusAvailable(Reply<bool> fetched);
    /// Nothing of the account that goes is left for the next one to see.
    void forget();

    // --- The wheels. A claim answers a code and the coins that were credited, or that they follow: what a
    // spin has brought comes however late the server's answer is.

    static constexpr int Credited = 200, AlreadyClaimed = 201, Follows = 202, Failed = 0;
    void claimDailyWheelBonus(Reply<int, int> done);
    /// For a video that has just been watched, or a free one.
    void claimLuckyBoxBonus(bool forVideo, Reply<int, int> done);
    /// A video has been watched, and its wheel has gone: only the coins come.
    static void earnLuckySpin();
    void claimBumperBoxBonus(Reply<int, int> done);

    /// None where it can't be read.
    static std::optional<DailySpinWheelConfig> getDailySpinWheelConfig();
    /// It can't drive that wheel: see `DailySpinWheelConfig::Wheel`. No other number is ever faulty.
    static bool Check_SpinConfigFault(int wheel);
    /// The wheel that the screen opens with.
    int currentSpinType = DailySpinWheelConfig::Daily;
    /// Home has offered the lucky wheel in this run.
    bool ShownLuckySpinOnHomeFirstTime = false;

    bool IsLuckySpinAvailable() const { return RemainingTime_ForLuckySpin() <= 0; }
    /// Until the next free lucky spin, in milliseconds; 0 or less when it is there.
    int64_t RemainingTime_ForLuckySpin() const;
    /// Lucky spins that a video still pays for.
    int luckyVideosLeft() const;

    static BumperShop getBumperShop();
    /// Reads anew how many bumper spins there are: something else has paid some.
    void Update_BumperSpinCount();

    // --- The daily bonus

    /// Until the next one, in milliseconds; 0 or less when it is there.
    static int64_t RemainingTime_ForDailyBonus();

    // --- The timeline

    /// Steps taken today.
    int CheckDailyAdsUtc() const;

private:
    void started() override;
    void take(Snapshot reply, const std::string& user, Reply<bool> fetched);
    /// `book` notes what the screens show of a spin, from the server's reply or, where that is late, from
    /// none.
    void claim(const char* function, Json&& arguments, std::function<void(const Json&)> book,
               Reply<int, int> done);

    /// The first of the counts begins anew at its end.
    FreshDay freshDay{*this, [this] { isDailyBonusAvailable({}); }};
};

/// That of the running game.
inline DailySpinManager& dailySpins() { return *find<DailySpinManager>(); }
