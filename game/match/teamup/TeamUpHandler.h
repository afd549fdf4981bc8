#pragma once

#include "match/teamup/TeamUpRules.h"
#include "platform/Object.h"
#include "platform/Signal.h"

class GameManager;
class StrikerDragger;

/// Runs a match of two teams at one device. It starts the match, moves the shared striker from seat to seat,
/// and turns the board to each shooter.
class TeamUpHandler : public Object {
public:
    explicit TeamUpHandler(GameManager& match);

    GameManager& match;
    /// The rules of the match. They know whose turn it is, what each team has, and which team has won.
    TeamUpRules rules;
    /// True if the board doesn't turn between shots, because each person keeps their side of the device.
    const bool noRotation;
    /// Emitted after each shot, because the teams' tokens or points may have changed.
    Signal<> onScored;

private:
    void started() override;
    void UIUpdate();
    void nextTurn(int seat);
    Routine turnBoard(int seat);
    void UpdateParams(int seat);
};
