#pragma once

#include "rules/Ruling.h"

/// Counts scoring shots in a row. In online matches, it also reports events that earn experience, such as a
/// covered queen. The server counts the experience points.
class Streaks : Ruling {
public:
    explicit Streaks(const Ruling& ruling) : Ruling(ruling) {}

    /// Online: if the shot pocketed only the queen, adds her to the shooter's streak.
    void Check_Streak();
    /// Adds this shot to the shooter's streak.
    void Set_Streak();
    /// Ends all streaks, because the turn passes.
    void Reset_XP_Attributes();

    /// Online: reports that the shot pocketed the queen together with own tokens, which earns experience.
    void Set_TokenPot_XP();
    /// Online: reports that the shooter has covered the queen, which earns experience.
    void reportQueenCovered();
    /// Online: reports a perfect game, which earns experience. The player who ends the match has played a
    /// perfect game if the turn has never passed to another player.
    void Check_Perfact_Game();

private:
    using XpEvent = Decide::FireXpEvent;

    int ownPotted() const;
    void reportXpEvent(char event) { decide(Decide::FireXpEvent{event, shooter()}); }
};
