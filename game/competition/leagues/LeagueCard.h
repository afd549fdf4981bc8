#pragma once

#include "records/LeagueRecords.h"

/// What the app knows about the player's league.
struct LeagueInfo {
    bool isOn = true;          ///< false if leagues are switched off
    std::string uid;           ///< the player's account; empty until their record is loaded
    LegaueStatus status;       ///< state of all leagues, set by the server's operators
    JoinResponse joinResponse; ///< the player's league group, as last sent by the server
};

/// The current state of the player's league, as the app shows it.
struct LeagueCard {
    enum class State {
        Off,         ///< leagues are switched off
        NoGroup,     ///< the player has no group in this week's race yet
        Race,        ///< this week's race is running
        Results,     ///< the race is over, and the next one hasn't begun
        Maintenance, ///< leagues are paused until the server resumes them
        Unavailable, ///< leagues are paused, without a known reason
        Barred,      ///< closed to this player, or to this version of the app
    };
    State state = State::Off;
    bool mustJoin = false;
    int64_t stateEndsAt = 0; ///< when the state changes, in Unix milliseconds; 0 if unknown

    bool operator==(const LeagueCard&) const = default;
};

/// `now` is the time of the server's clock, in Unix milliseconds.
LeagueCard leagueCard(const LeagueInfo& info, int64_t now);

/// Returns the translation key of a sentence that explains why no league race is running.
const char* leagueMessage(LeagueCard::State state);
/// Returns the translation key of a short reason why no league race is running. Returns "" while the player
/// waits for a league group.
const char* leagueNote(LeagueCard::State state);

/// Identifies a group of players who compete in one week's league race. `groupOf` returns the player's
/// current group, `lastGroupOf` the previous one.
using LeagueGroup = LeagueRequest::DataObject;
LeagueGroup groupOf(const JoinResponse& joinResponse);
/// Returns the player's previous league group; empty if there was none.
std::optional<LeagueGroup> lastGroupOf(const JoinResponse& joinResponse);
