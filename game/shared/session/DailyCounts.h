#pragma once

struct SoloStats_Node;
struct ChallengeStats_Node;

/// Counts offline matches and campaign levels per day. A day lasts 24 hours from its first match, on the
/// device's clock.
struct DailyCounts {
    /// Returns today's number of matches against the computer, including the current match.
    static int GetDailySoloCount();
    static int GetDailyChallengeCount();

    /// Restarts the daily count if it began at least 24 hours ago.
    static void UpdateDailySoloModeCount(const SoloStats_Node& stats);
    static void UpdateDailyChallengeModeCount(const ChallengeStats_Node& stats);
};
