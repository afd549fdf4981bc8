#pragma once

#include "platform/Controls.h"
#include "shared/session/ChosenMatch.h"

// Interfaces to screens of later modules, which the popups for choosing a match need.

/// Opens the screens on which players set up private matches.
class PrivateMatchScreens {
public:
    virtual ~PrivateMatchScreens() = default;
    /// Opens the popup in which players choose a private match.
    virtual void PrivateMatchBtn_OnClick() = 0;
    /// Opens the screen that creates a room for this private match. Only the bet of the match isn't chosen
    /// yet.
    virtual void Show_RoomCreatorPanel(const ChosenMatch& match) = 0;
    /// Opens the screen on which two friends look for two opponents.
    virtual void ShowTeamupModeScreen(const ChosenMatch& match) = 0;
};

/// The label of a variant that is open online only at certain hours. It shows the time until the variant
/// opens or closes.
class VariantHours : public Text {
public:
    VariantHours(Node& parent, const char* name) : Text(parent, name) { LiveTag.hide(); }
    using Text::operator=;

    /// Shown while the variant is open for a limited time.
    Text LiveTag{*this, "LiveTag", "LIVE"};
};

/// The hours at which variants are open online. They depend on the number of seats.
class LiveMatchTimers {
public:
    virtual ~LiveMatchTimers() = default;
    /// True if the variant is offered online at all.
    virtual bool Active(GameModeEnum variant, GameVSTypeEnum seats) const = 0;
    virtual bool GameModeStarted(GameModeEnum variant, GameVSTypeEnum seats) const = 0;
    /// Opens a popup with the hours at which this variant can be played online today.
    virtual void ShowGameModeWarningPopup(GameModeEnum variant, GameVSTypeEnum seats) = 0;
    /// Makes `timer` show when the variant opens or closes. Hides `timer` if the variant is always open.
    virtual void ResetUI(GameModeEnum variant, GameVSTypeEnum seats, VariantHours& timer) = 0;
};
