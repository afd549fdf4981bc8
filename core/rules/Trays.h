#pragma once

#include "rules/Streaks.h"

/// Shows the result of a shot on the players' panels: updates the token counts, lets copies of the tokens fly
/// there, and updates the statistics.
class Trays : Ruling {
public:
    Trays(const Ruling& ruling, Streaks& streaks) : Ruling(ruling), streaks(streaks) {}

    void UpdateScores();

private:
    void flyTokensToPanel(int colour, int panelSeat);

    Streaks& streaks;
    /// By pocket: number of small copies of tokens that have flown from there to the panels after this shot.
    std::array<int, 4> flightsByPocket{};
};
