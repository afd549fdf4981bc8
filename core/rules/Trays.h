#pragma once

#include "rules/Streaks.h"

/// What a shot's tokens come to when it is over: counters, flights to the panels, statistics.
class Trays : Ruling {
public:
    Trays(const Ruling& ruling, Streaks& streaks) : Ruling(ruling), streaks(streaks) {}

    void UpdateScores();

private:
    void flyTokens(int colour, int side);

    Streaks& streaks;
    /// Copies that have left each pocket.
    std::array<int, 4> flights{};
};
