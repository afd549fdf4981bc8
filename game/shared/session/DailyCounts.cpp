#include "shared/session/DailyCounts.h"

#include "records/ChallengeStats_Node.h"
#include "records/SoloStats_Node.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/session/PlayerStats.h"
#include "time/Dates.h"

using namespace std::chrono_literals;

namespace {

enum class Window { None, Open, Unreadable };

/// Returns `Open` for 24 hours after the stored time `opened`, and `None` later. Deletes the stored time if
/// it can't be read.
Window window(const Pref<std::string>& opened) {
    std::string text = opened;
    if (text.empty()) return Window::None;
    auto since = Dates::ReadDateTime(text);
    if (!since) {
        opened = "";
        return Window::Unreadable;
    }
    return Dates::isWithin(24h, *since) ? Window::Open : Window::None;
}

int countSince(const Pref<std::string>& opened, const Pref<int>& countThen, int countNow) {
    return window(opened) == Window::Open ? countNow - countThen + 1 : 0;
}

void update(const Pref<std::string>& opened, const Pref<int>& countThen, int countNow) {
    auto now = window(opened);
    if (now == Window::Open) return;
    countThen = countNow;
    // If the stored time was unreadable, the new day begins only with the next match.
    if (now == Window::None) opened = Dates::getCurrentDateTime();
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
    update(Prefs::LastSavedSoloDate, Prefs::TodaySoloCountAtDayStart, stats.playedCount);
}

void DailyCounts::UpdateDailyChallengeModeCount(const ChallengeStats_Node& stats) {
    update(Prefs::LastSavedChallengeDate, Prefs::TodayChallengeCountAtDayStart, stats.level);
}
