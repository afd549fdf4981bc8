#include "competition/leagues/LeagueCard.h"

#include "platform/Numbers.h"

using enum LeagueCard::State;

namespace {

/// Returns the state of the player's league after the server's last answer to a request for a group.
/// `mustJoin` means that the app must send this request again.
LeagueCard cardOf(const JoinResponse& joinResponse, int64_t now) {
    switch (joinResponse.code) {
    case LeagueCode::SUCCESS:
        if (now < joinResponse.weekEnd) return {.state = Race, .stateEndsAt = joinResponse.weekEnd};
        if (now < joinResponse.nextWeekStart)
            return {.state = Results, .stateEndsAt = joinResponse.nextWeekStart};
        return {.state = NoGroup, .mustJoin = true};
    case LeagueCode::FAIL_VERSION: // the leagues don't accept this version of the app
        return {Barred};
    case LeagueCode::FAIL:
        switch (joinResponse.subCode) {
        case LeagueSubCode::PREARING_RESULT:
            return {.state = Results, .mustJoin = true};
        case LeagueSubCode::BLACKLISTED:
            return {Barred};
        case LeagueSubCode::OFF:
        case LeagueSubCode::MAINTAINENCE:
            return {.state = Maintenance, .mustJoin = true};
        }
        return {.state = Unavailable, .mustJoin = true};
    case LeagueCode::NO_RECORD_OF_USER:
    case LeagueCode::FAIL_EXCEPTION:
    case LeagueCode::TIMEOUT:
        return {.state = NoGroup, .mustJoin = true};
    }
    return {.state = Unavailable, .mustJoin = true};
}

} // namespace

/// `info.isOn` is a setting of the remote configuration. `info.status` is the state that operators can set,
/// for example to pause the leagues for maintenance.
LeagueCard leagueCard(const LeagueInfo& info, int64_t now) {
    if (!info.isOn) return {Off};
    auto& status = info.status;
    auto statusEndsAt = status.until > now ? status.until : 0;
    if (status.state == LeagueState::OFF) return {.state = Maintenance, .stateEndsAt = statusEndsAt};
    if (info.uid.empty()) return {NoGroup};                 // the player's record isn't loaded yet
    bool isOwnResponse = info.joinResponse.uid == info.uid; // false if this account has none yet
    auto card =
        isOwnResponse ? cardOf(info.joinResponse, now) : LeagueCard{.state = NoGroup, .mustJoin = true};
    // The app joins races even while the leagues are hidden, but doesn't show them.
    if (status.state == LeagueState::HIDDEN)
        return {.state = Unavailable, .mustJoin = card.mustJoin, .stateEndsAt = statusEndsAt};
    return card;
}

/// Returns the reason why there is no race, for popups and the league's page.
const char* leagueMessage(LeagueCard::State state) {
    switch (state) {
    case Off:
        return "Coming_Soon!";
    case Results:
        return "result_being_prepared";
    case Maintenance:
        return "leagueUnderMaintenance";
    case Barred:
        return "league_barred";
    default:
        return "leagueTempIssue";
    }
}

/// Returns the short reason that the home screen shows at the league's icon.
const char* leagueNote(LeagueCard::State state) {
    switch (state) {
    case Off:
        return "Coming_Soon!";
    case Results:
        return "league_results";
    case Maintenance:
    case Unavailable:
        return "league_break";
    case Barred:
        return "league_closed";
    default:
        return "";
    }
}

LeagueGroup groupOf(const JoinResponse& joinResponse) {
    return {joinResponse.uid, joinResponse.week, joinResponse.tier, joinResponse.group};
}

std::optional<LeagueGroup> lastGroupOf(const JoinResponse& joinResponse) {
    LeagueGroup last{.uid = joinResponse.uid};
    std::string_view unread = joinResponse.lastGroup; // "<week>_<tier>_<group>"
    for (auto* field : {&last.week, &last.tier, &last.group}) {
        auto end = std::min(unread.find('_'), unread.size());
        auto number = numberOf<int>(unread.substr(0, end));
        if (!number) return {};
        *field = *number;
        unread.remove_prefix(std::min(end + 1, unread.size()));
    }
    return last;
}
