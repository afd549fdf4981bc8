#pragma once

#include "rules/Streaks.h"

/// Shows the result of a shot on the players' panels: updates the token counts, lets copies of the tokens fly
/// there, and updates the statistics.
class Trays : Ruling {
public:
    Trays(const Ruling& ruling, Streaks& streaks) : Ruling(ruling), streaks(streaks) {}

    void UpdateScores();

private:
    void flyTokens(int colour, int side);

    Streaks& streaks;
    /// Number of copies that have left each pocket after this shot.
    std::array<int, 4> flights{};
};
