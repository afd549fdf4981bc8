#pragma once

#include "rules/Ruling.h"

/// Scoring shots in a row, and the experience that an online match gives for them and for the queen. The
/// server counts the points; here they are only told.
class Streaks : Ruling {
public:
    explicit Streaks(const Ruling& ruling) : Ruling(ruling) {}

    /// A shot kept the turn with the queen alone: she is a step of the streak. Online, told by who shot.
    void Check_Streak();
    /// Adds the shot to the streak of who shot.
    void Set_Streak();
    /// The turn passes: all streaks break.
    void Reset_XP_Attributes();

    /// Online: experience for the queen together with own tokens.
    void Set_TokenPot_XP();
    /// Online: the shooter covered the queen.
    void queenCovered();
    /// Online: experience for who ends the match before the turn ever passed.
    void Check_Perfact_Game();

private:
    int earned() const;
    void fire(char event) { decide(Decide::FireXpEvent{event, shooter()}); }
};
