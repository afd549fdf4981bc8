#pragma once

#include "backend/cloud/Snapshot.h"
#include "backend/hub/FreshState.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/BumperShop.h"
#include "records/DailySpinWheelConfig.h"
#include "rewards/spins/DailySpinStats.h"

/// Holds the player's state for the three prize wheels and the other daily rewards, and claims the prizes of
/// spins.
///
/// The server chooses, counts and pays the rewards, and its clock decides when a day ends. The values here
/// are only for display.
class DailySpinManager : public Object {
public:
    DailySpinManager();

    /// State of the prize wheels. Until the server answers, this is the last state that the device knows.
    /// Empty if it knows none.
    std::optional<DailySpinStats> dailySpinStats;
    /// State of the other daily rewards. Empty until the server has sent it, because a video for a reward
    /// that another device has claimed would be watched in vain.
    std::optional<DailyBonusPojo> dailyBonusStatus;
    /// Notifies listeners that a value of this class has changed. Code that changes a value must trigger this
    /// event.
    Event<> onChanged;

    /// Requests the player's state from the server. Answers true if a valid state was received.
    void isDailyBonusAvailable(Reply<bool> done);
    /// Requests the player's state again, for example after the server has paid a spin.
    void refetchState() { isDailyBonusAvailable({}); }
    /// Deletes the player's state when the account changes, so that the next player doesn't see it.
    void forget();

    // --- The wheels. A claim answers with a code and the number of credited coins. If the server is slow to
    // reply, the code is `Follows`: the coins are credited later.

    static constexpr int Credited = 200, AlreadyClaimed = 201, Follows = 202, Failed = 0;
    /// The server function that pays the prize of a lucky wheel spin.
    static constexpr const char* LuckySpin = "claimSpinsCoins";
    void claimDailyWheelBonus(Reply<int, int> done);
    /// Claims the prize of a lucky wheel spin. Answers with a result code and the credited coins. `forVideo`
    /// is true if the player got the spin for watching a video.
    void claimLuckyBoxBonus(bool forVideo, Reply<int, int> done);
    /// Claims the prize of a lucky spin without turning the wheel. Used if the player closes the wheel's
    /// screen before the spin's video has ended.
    static void claimWithoutWheel();
    void claimBumperBoxBonus(Reply<int, int> done);

    /// Returns the configuration of the wheels. Empty if it can't be parsed.
    static std::optional<DailySpinWheelConfig> getDailySpinWheelConfig();
    /// True if the configuration of this wheel is unusable.
    static bool Check_SpinConfigFault(int wheel);
    /// The wheel that is shown first when the screen with the prize wheels opens.
    int currentSpinType = DailySpinWheelConfig::Daily;
    /// True if the home screen has already offered the lucky wheel since the app was started.
    bool ShownLuckySpinOnHomeFirstTime = false;

    /// True if the player has used up the spins of the daily wheel for today.
    bool isDailySpinUsed() const;
    bool IsLuckySpinAvailable() const { return RemainingTime_ForLuckySpin() <= 0; }
    /// Milliseconds until the player has a free spin of the lucky wheel again. 0 or less if one is available.
    int64_t RemainingTime_ForLuckySpin() const;
    /// Number of spins of the lucky wheel that the player can still get by watching videos.
    int luckyVideosLeft() const;

    static BumperShop getBumperShop();
    /// Requests the state again, because a purchase or prize has added spins of the bumper wheel.
    void Update_BumperSpinCount() { refetchState(); }

    // --- The daily bonus

    /// Milliseconds until the next daily bonus. 0 or less if the bonus is available.
    static int64_t RemainingTime_ForDailyBonus();

    // --- The timeline

    /// Number of videos that the player has watched today in the rewards' timeline. Each video there brings a
    /// reward.
    int CheckDailyAdsUtc() const;

private:
    void started() override;
    bool applyReply(const Snapshot& reply);
    /// Claims the prize of a spin. `updateStats` then updates the displayed state from the server's reply. If
    /// the server doesn't reply in time, `updateStats` gets an empty object and estimates the new state.
    void claimSpin(const char* function, Json&& arguments, std::function<void(const Json&)> updateStats,
                   Reply<int, int> done);

    FreshState freshState{*this, [this] { refetchState(); }};
};

inline DailySpinManager& dailySpins() { return *find<DailySpinManager>(); }
