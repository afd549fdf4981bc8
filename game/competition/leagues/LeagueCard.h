#pragma once

#include "records/LeagueRecords.h"

/// What a game knows of its player's league.
struct KnownLeague {
    bool isOn = true;    ///< there are leagues
    std::string uid;     ///< who plays; empty until his record has come
    LegaueStatus status; ///< the server's switch
    JoinResponse place;  ///< the server's last word on his place; empty before
};

/// What there is to be seen of the league at a moment, and whether the server has to be asked for a place.
struct LeagueCard {
    enum class State {
        Off,         ///< there are none
        Waiting,     ///< for a place in the week
        Race,        ///< it runs
        Results,     ///< it is over, and the next one hasn't begun
        Maintenance, ///< until the server says otherwise
        Trouble,     ///< the same, without a reason
        Barred,      ///< not for this player, or this version
    };
    State state = State::Off;
    bool mustJoin = false;
    int64_t until = 0; ///< when that changes, in Unix milliseconds; 0 where nobody knows

    bool operator==(const LeagueCard&) const = default;
};

/// `now` is the server's.
LeagueCard leagueCard(const KnownLeague& known, int64_t now);

/// The term that says why there is no race, and in two words; of these none where there may be one soon.
const char* leagueMessage(LeagueCard::State state);
const char* leagueNote(LeagueCard::State state);

/// A group of a week: the player's own, or the one in which he was before.
using LeagueGroup = LeagueRequest::DataObject;
LeagueGroup groupOf(const JoinResponse& place);
/// None for who wasn't in any.
std::optional<LeagueGroup> lastGroupOf(const JoinResponse& place);
