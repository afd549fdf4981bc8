#include "competition/leagues/LeagueCard.h"

#include <gtest/gtest.h>

namespace {

using enum LeagueCard::State;

constexpr int64_t WeekEnd = 1000, NextWeekStart = 1010, Midweek = 500;

/// Returns the server's answer to a player who joins this week's league race.
JoinResponse joinedRace(std::string uid = "asha") {
    return {.code = LeagueCode::SUCCESS,
            .isSuccess = true,
            .uid = std::move(uid),
            .week = 3,
            .tier = 2,
            .weekEnd = WeekEnd,
            .nextWeekStart = NextWeekStart};
}
/// `code` and `subCode` are the numbers that the server sends.
JoinResponse refusal(int code, int subCode = 0) { return {.code = code, .subCode = subCode, .uid = "asha"}; }

// The server puts each player into a group for one week. The app stores its last answer, and shows the week's
// state from that. If the answer isn't valid for this player and week, the app must ask again: `mustJoin`.
TEST(LeagueCardTest, CardDependsOnLastAnswerStatusAndClock) {
    constexpr int64_t MaintenanceEnd = 5000;
    const LegaueStatus on{LeagueState::ON}, hidden{LeagueState::HIDDEN},
        off{.state = LeagueState::OFF, .until = MaintenanceEnd};
    const JoinResponse joined = joinedRace(), none, preparing = refusal(-1, 401), barred = refusal(-1, 402),
                       inactive = refusal(-1, 405), oldVersion = refusal(-2), serverFailure = refusal(202);
    const LeagueCard mustJoin{.state = NoGroup, .mustJoin = true},
        raceUntilWeekEnd{.state = Race, .stateEndsAt = WeekEnd},
        resultsUntilNextWeek{.state = Results, .stateEndsAt = NextWeekStart},
        maintenanceUntilItsEnd{.state = Maintenance, .stateEndsAt = MaintenanceEnd};
    const struct {
        const char* what;
        LegaueStatus leagues;
        std::string player;
        JoinResponse lastAnswer;
        int64_t now;
        LeagueCard card;
    } cases[] = {
        {"not signed in", on, "", none, Midweek, {NoGroup}},
        {"the first start", on, "asha", none, Midweek, mustJoin},
        {"just before the end", on, "asha", joined, WeekEnd - 1, raceUntilWeekEnd},
        {"the answer belongs to another account", on, "ravi", joined, Midweek, mustJoin},
        {"the week has ended", on, "asha", joined, WeekEnd, resultsUntilNextWeek},
        {"the next week has begun", on, "asha", joined, NextWeekStart, mustJoin},
        {"a few weeks later", on, "asha", joined, 4 * WeekEnd, mustJoin},
        {"between two weeks", on, "asha", preparing, WeekEnd + 5, {.state = Results, .mustJoin = true}},
        {"barred", on, "asha", barred, Midweek, {Barred}},
        {"the game's version is too old", on, "asha", oldVersion, Midweek, {Barred}},
        {"the server failed", on, "asha", serverFailure, Midweek, mustJoin},
        {"temporarily rejected", on, "asha", inactive, Midweek, {.state = Unavailable, .mustJoin = true}},
        {"hidden during the week", hidden, "asha", joined, Midweek, {Unavailable}},
        {"off until a given time", off, "asha", joined, Midweek, maintenanceUntilItsEnd},
        {"still off after that time", off, "asha", joined, MaintenanceEnd + 1, {Maintenance}},
    };
    for (auto& c : cases) {
        auto card = leagueCard({true, c.player, c.leagues, c.lastAnswer}, c.now);
        EXPECT_EQ(card, c.card) << c.what << ": state " << int(card.state) << ", must join " << card.mustJoin
                                << ", until " << card.stateEndsAt;
    }
    LeagueInfo disabled{.isOn = false, .uid = "asha", .joinResponse = joined};
    EXPECT_EQ(leagueCard(disabled, Midweek).state, Off) << "although the player has a group";
}

TEST(LeagueCardTest, InvalidGroupNameMeansNoLastWeek) {
    auto answer = joinedRace();
    answer.lastGroup = "11_3_9"; // week, tier and group
    auto group = lastGroupOf(answer);
    ASSERT_TRUE(group);
    EXPECT_EQ(group->week, 11);
    EXPECT_EQ(group->tier, 3);
    EXPECT_EQ(group->group, 9);
    for (auto* invalid : {"", "11", "11_3", "11_x_9", "_"}) {
        answer.lastGroup = invalid;
        EXPECT_FALSE(lastGroupOf(answer)) << invalid;
    }
}

} // namespace
