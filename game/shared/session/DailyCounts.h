#pragma once

struct SoloStats_Node;
struct ChallengeStats_Node;

/// How many offline matches and campaign levels the player has played today.
///
/// A day is a window of 24 hours on the device's clock, which opens with the first match stored after the
/// last one closed.
struct DailyCounts {
    /// The match being played counts too; 0 when no window is open.
    static int GetDailySoloCount();
    static int GetDailyChallengeCount();

    /// To be told whenever these statistics are stored.
    static void UpdateDailySoloModeCount(const SoloStats_Node& stats);
    static void UpdateDailyChallengeModeCount(const ChallengeStats_Node& stats);
};
