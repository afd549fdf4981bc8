#include "competition/leagues/LeagueCard.h"

#include "platform/Numbers.h"

using enum LeagueCard::State;

namespace {

LeagueCard cardOf(const JoinResponse& place, int64_t now) {
    switch (place.code) {
    case LeagueCode::SUCCESS:
        if (now < place.weekEnd) return {Race, false, place.weekEnd};
        if (now < place.nextWeekStart) return {Results, false, place.nextWeekStart};
        return {Waiting, true};
    case LeagueCode::FAIL_VERSION:
        return {Barred};
    case LeagueCode::FAIL:
        switch (place.subCode) {
        case LeagueSubCode::PREARING_RESULT:
            return {Results, true};
        case LeagueSubCode::BLACKLISTED:
            return {Barred};
        case LeagueSubCode::OFF:
        case LeagueSubCode::MAINTAINENCE:
            return {Maintenance, true};
        }
        return {Trouble, true};
    case LeagueCode::NO_RECORD_OF_USER:
    case LeagueCode::FAIL_EXCEPTION:
    case LeagueCode::TIMEOUT:
        return {Waiting, true};
    }
    return {Trouble, true};
}

} // namespace

LeagueCard leagueCard(const KnownLeague& known, int64_t now) {
    if (!known.isOn) return {Off};
    auto& status = known.status;
    auto until = status.until > now ? status.until : 0;
    if (status.state == LeagueState::OFF) return {Maintenance, false, until};
    if (known.uid.empty()) return {Waiting};
    auto card = known.place.uid == known.uid ? cardOf(known.place, now) : LeagueCard{Waiting, true};
    return status.state == LeagueState::HIDDEN ? LeagueCard{Trouble, card.mustJoin, until} : card;
}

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

const char* leagueNote(LeagueCard::State state) {
    switch (state) {
    case Off:
        return "Coming_Soon!";
    case Results:
        return "league_results";
    case Maintenance:
    case Trouble:
        return "league_break";
    case Barred:
        return "league_closed";
    default:
        return "";
    }
}

LeagueGroup groupOf(const JoinResponse& place) { return {place.uid, place.week, place.tier, place.group}; }

std::optional<LeagueGroup> lastGroupOf(const JoinResponse& place) {
    LeagueGroup last{.uid = place.uid};
    std::string_view rest = place.lastGroup;
    for (auto* part : {&last.week, &last.tier, &last.group}) {
        auto end = std::min(rest.find('_'), rest.size());
        auto number = numberOf<int>(rest.substr(0, end));
        if (!number) return {};
        *part = *number;
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    return last;
}
