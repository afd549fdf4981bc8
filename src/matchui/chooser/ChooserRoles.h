#pragma once

#include "platform/Controls.h"
#include "shared/GameTypes.h"

// What the choice of a match asks of screens that know more than it does.

/// The home screen, where private matches go on.
class PrivateMatchRoads {
public:
    virtual ~PrivateMatchRoads() = default;
    /// Begins with the choice of a private match.
    virtual void PrivateMatchBtn_OnClick() = 0;
    /// Makes a room for the chosen variant.
    virtual void Show_RoomCreatorPanel() = 0;
    /// Looks with a friend for two opponents.
    virtual void ShowTeamupModeScreen() = 0;
};

/// The hours at which online variants are open, for the team size that is chosen.
class LiveMatchTimers {
public:
    virtual ~LiveMatchTimers() = default;
    /// The variant has hours at all.
    virtual bool Active(GameModeEnum variant) const = 0;
    virtual bool GameModeStarted(GameModeEnum variant) const = 0;
    /// Tells the player today's hours.
    virtual void ShowGameModeWarningPopup(GameModeEnum variant) = 0;
    /// Reads the hours for the team size anew, and counts down in `timer`.
    virtual void ResetUI(GameModeEnum variant, Text& timer) = 0;
};
