#include "shared/session/DailyCounts.h"

#include "records/ChallengeStats_Node.h"
#include "records/SoloStats_Node.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/session/PlayerStats.h"
#include "time/Dates.h"

using namespace std::chrono_literals;

namespace {

enum class DayState { None, Open, Unreadable };

/// Returns `Open` for 24 hours after the stored time `dayStart`, and `None` later. If the stored time can't
/// be read, deletes it and returns `Unreadable`.
DayState dayState(const Pref<std::string>& dayStart) {
    std::string text = dayStart; // a date and time
    if (text.empty()) return DayState::None;
    auto start = Dates::ReadDateTime(text);
    if (!start) {
        dayStart = "";
        return DayState::Unreadable;
    }
    return Dates::isWithin(24h, *start) ? DayState::Open : DayState::None;
}

int countSince(const Pref<std::string>& dayStart, const Pref<int>& countAtStart, int currentCount) {
    if (dayState(dayStart) != DayState::Open) return 0;
    return currentCount - countAtStart + 1; // `countAtStart` already includes the match that began the day
}

void startDayIfOver(const Pref<std::string>& dayStart, const Pref<int>& countAtStart, int currentCount) {
    auto state = dayState(dayStart);
    if (state == DayState::Open) return;
    countAtStart = currentCount;
    // If the stored time was unreadable, the new day begins only with the next match.
    if (state == DayState::None) dayStart = Dates::getCurrentDateTime();
}

} // namespace

int DailyCounts::GetDailySoloCount() {
    return countSince(Prefs::LastSavedSoloDate, Prefs::TodaySoloCountAtDayStart, soloStats().playedCount);
}

int DailyCounts::GetDailyChallengeCount() {
    return countSince(Prefs::LastSavedChallengeDate, Prefs::TodayChallengeCountAtDayStart,
                      campaignStats().level);
}

void DailyCounts::UpdateDailySoloModeCount(const SoloStats_Node& stats) {
    startDayIfOver(Prefs::LastSavedSoloDate, Prefs::TodaySoloCountAtDayStart, stats.playedCount);
}

void DailyCounts::UpdateDailyChallengeModeCount(const ChallengeStats_Node& stats) {
    startDayIfOver(Prefs::LastSavedChallengeDate, Prefs::TodayChallengeCountAtDayStart, stats.level);
}
