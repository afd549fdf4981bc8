#include "competition/leagues/LeagueCard.h"

#include "platform/Numbers.h"

using enum LeagueCard::State;

namespace {

LeagueCard cardOf(const JoinResponse& place, int64_t now) {
    switch (place.m) {
    case LeagueCode::SUCCESS:
        if (now < place.et) return {Race, false, place.et};
        if (now < place.st) return {Results, false, place.st};
        return {Waiting, true};
    case LeagueCode::FAIL_VERSION:
        return {Barred};
    case LeagueCode::FAIL:
        switch (place.ms) {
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
    auto until = status.t > now ? status.t : 0;
    if (status.s == LeagueState::OFF) return {Maintenance, false, until};
    if (known.uid.empty()) return {Waiting};
    auto card = known.place.u == known.uid ? cardOf(known.place, now) : LeagueCard{Waiting, true};
    return status.s == LeagueState::HIDDEN ? LeagueCard{Trouble, card.mustJoin, until} : card;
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

LeagueGroup groupOf(const JoinResponse& place) { return {place.u, place.w, place.t, place.c}; }

std::optional<LeagueGroup> lastGroupOf(const JoinResponse& place) {
    LeagueGroup last{.uid = place.u};
    std::string_view rest = place.lw;
    for (auto* part : {&last.w, &last.t, &last.c}) {
        auto end = std::min(rest.find('_'), rest.size());
        auto number = numberOf<int>(rest.substr(0, end));
        if (!number) return {};
        *part = *number;
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    return last;
}
