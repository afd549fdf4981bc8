#pragma once

#include "match/computer/AIHandler.h"
#include "platform/Object.h"

class StrikerDragger;

/// The computer opponent. It plays all turns of seats whose striker is marked `isCpu`. Like a person, it
/// takes a moment to look, then slides the striker, turns it, pulls it back and shoots.
///
/// Each turn is one routine. The routine is stopped when the turn ends for any reason.
class ComputerPlayer : public Object {
public:
    /// Reads the computer's strength from the preferences.
    explicit ComputerPlayer(GameManager& match);

    /// Lets the computer play a person's seat from now on, even if the seat's turn has already begun.
    void takeOver(int seat, AITier tier);
    /// Lets a person play the seat from now on.
    void giveBack(int seat);

private:
    /// `searchStrength` determines how well the computer finds shots, and how precisely it aims. If
    /// `playStrength` is `EASY`, the force of its shots is random. If it is `OLD`, the computer doesn't
    /// search.
    void setStrength(int seat, AITier searchStrength, AITier playStrength);
    void cpuWorking(int seat);
    bool canShoot(int seat) const;
    void stopTurn() { stop("AIWorking"); }

    Routine AIWorking(int seat);
    Routine searchedShot(int seat);
    Routine legacyShot(int seat);
    Routine slide(int seat, float to);
    Routine aimAndShoot(int seat, float yaw, double pull, double releaseTime);
    StrikerDragger& dragger(int seat) const;

    GameManager& match;
    AIHandler aiHandler{match};
    std::array<AITier, BoardSheet::SeatCount> playStrengths{};
};
