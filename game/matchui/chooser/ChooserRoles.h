#pragma once

#include "platform/Controls.h"
#include "records/GameTypes.h"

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

/// What stands on a variant that is played online at some hours only: how long until it opens or closes.
class VariantHours : public Text {
public:
    VariantHours(Node& parent, const char* name) : Text(parent, name) { LiveTag.hide(); }
    using Text::operator=;

    /// It is open now, and not for long.
    Text LiveTag{*this, "LiveTag", "LIVE"};
};

/// The hours at which online variants are open, for the team size that is chosen.
class LiveMatchTimers {
public:
    virtual ~LiveMatchTimers() = default;
    /// The variant is offered at all.
    virtual bool Active(GameModeEnum variant) const = 0;
    virtual bool GameModeStarted(GameModeEnum variant) const = 0;
    /// Tells the player today's hours.
    virtual void ShowGameModeWarningPopup(GameModeEnum variant) = 0;
    /// Reads the hours for the team size anew, and counts down in `timer`; hides it where the variant is
    /// always open.
    virtual void ResetUI(GameModeEnum variant, VariantHours& timer) = 0;
};
