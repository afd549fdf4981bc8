#pragma once

#include "match/teamup/TeamUpRules.h"
#include "platform/Object.h"
#include "platform/Signal.h"

class GameManager;
class StrikerDragger;

/// Leads a match of two teams at one device: begins it, takes the one striker from seat to seat, and turns
/// the board to whoever plays.
class TeamUpHandler : public Object {
public:
    explicit TeamUpHandler(GameManager& match);

    GameManager& match;
    /// Whose turn it is, what each team has, who won.
    TeamUpRules rules;
    /// The board stays as it is: people sit at one side of it only.
    const bool noRotation;
    /// What the teams have may have changed with the last shot.
    Signal<> onScored;

private:
    void started() override;
    void UIUpdate();
    void nextTurn(int seat);
    Routine turnBoard(int seat);
    void UpdateParams(int seat);
};
