#pragma once

#include "match/computer/AIHandler.h"
#include "platform/Object.h"

class StrikerDragger;

/// The computer at a match: it plays whenever the turn comes to a seat whose striker is its own (`isCpu`). It
/// takes its time to look, slides the striker along the base line, turns it, draws back and shoots.
///
/// One turn is one routine; it is dropped when the turn passes on, whatever the reason.
class ComputerPlayer : public Object {
public:
    /// How well it plays, the preferences say.
    explicit ComputerPlayer(GameManager& match);

    /// Plays a person's seat from now on, also when its turn has begun.
    void takeOver(int seat, AITier tier);
    /// A person plays the seat from now on.
    void giveBack(int seat);

private:
    /// How it looks for shots, and how it plays them.
    void setStrength(int seat, AITier search, AITier manner);
    void cpuWorking(int seat);
    bool mayShoot(int seat) const;
    void drop() { stop("AIWorking"); }

    Routine AIWorking(int seat);
    Routine searchedShot(int seat);
    Routine legacyShot(int seat);
    Routine slide(int seat, float to);
    Routine aimAndShoot(int seat, float yaw, double pull, double end);
    StrikerDragger& dragger(int seat) const;

    GameManager& match;
    AIHandler aiHandler{match};
    std::array<AITier, BoardSheet::Seats> manners{};
};
