#pragma once

struct SoloStats_Node;
struct ChallengeStats_Node;

/// Counts the offline matches and campaign levels that the player has played today.
///
/// A day is a window of 24 hours on the device's clock. It opens with the first match after the previous
/// window has closed.
struct DailyCounts {
    /// Returns today's number of matches against the computer, including the current one. Returns 0 if the
    /// 24-hour window is closed.
    static int GetDailySoloCount();
    static int GetDailyChallengeCount();

    /// Begins a new count if the last 24-hour window is closed. Must be called whenever the statistics of
    /// offline play are stored.
    static void UpdateDailySoloModeCount(const SoloStats_Node& stats);
    static void UpdateDailyChallengeModeCount(const ChallengeStats_Node& stats);
};
