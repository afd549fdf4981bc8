#pragma once

#include "platform/Controls.h"
#include "shared/session/ChosenMatch.h"

// What the choice of a match asks of screens that know more than it does.

/// The home screen, where private matches go on.
class PrivateMatchRoads {
public:
    virtual ~PrivateMatchRoads() = default;
    /// Begins with the choice of a private match.
    virtual void PrivateMatchBtn_OnClick() = 0;
    /// Makes a room for a match that is chosen but for its bet.
    virtual void Show_RoomCreatorPanel(const ChosenMatch& match) = 0;
    /// Looks with a friend for two opponents.
    virtual void ShowTeamupModeScreen(const ChosenMatch& match) = 0;
};

/// What stands on a variant that is played online at some hours only: how long until it opens or closes.
class VariantHours : public Text {
public:
    VariantHours(Node& parent, const char* name) : Text(parent, name) { LiveTag.hide(); }
    using Text::operator=;

    /// It is open now, and not for long.
    Text LiveTag{*this, "LiveTag", "LIVE"};
};

/// The hours at which online variants are open. They depend on the number of seats.
class LiveMatchTimers {
public:
    virtual ~LiveMatchTimers() = default;
    /// The variant is offered at all.
    virtual bool Active(GameModeEnum variant, GameVSTypeEnum seats) const = 0;
    virtual bool GameModeStarted(GameModeEnum variant, GameVSTypeEnum seats) const = 0;
    /// Tells the player today's hours.
    virtual void ShowGameModeWarningPopup(GameModeEnum variant, GameVSTypeEnum seats) = 0;
    /// Reads the hours anew, and counts down in `timer`; hides it where the variant is always open.
    virtual void ResetUI(GameModeEnum variant, GameVSTypeEnum seats, VariantHours& timer) = 0;
};
