#include "competition/leagues/LeagueCard.h"

#include <gmock/gmock.h>

namespace {

using enum LeagueCard::State;

constexpr int64_t WeekEnd = 1000, NextWeekStart = 1010, DuringTheWeek = 500;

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
JoinResponse refusal(int code, int subCode = 0) { return {.code = code, .subCode = subCode, .uid = "asha"}; }

// The server puts each player into a group for one week. The app stores its last answer, and shows the week's
// state from that. If the answer isn't valid for this player and week, the app must ask again: `mustJoin`.
TEST(LeagueCardTest, CardDependsOnRecordSwitchAndClock) {
    constexpr int64_t MaintenanceEnd = 5000;
    const LegaueStatus on{LeagueState::ON}, hidden{LeagueState::HIDDEN},
        off{.state = LeagueState::OFF, .until = MaintenanceEnd};
    const JoinResponse none;
    const auto preparing = refusal(LeagueCode::FAIL, LeagueSubCode::PREARING_RESULT),
               barred = refusal(LeagueCode::FAIL, LeagueSubCode::BLACKLISTED),
               inactive = refusal(LeagueCode::FAIL, LeagueSubCode::INACTIVE),
               oldVersion = refusal(LeagueCode::FAIL_VERSION),
               serverFailure = refusal(LeagueCode::FAIL_EXCEPTION);
    const LeagueCard mustJoin{.state = NoGroup, .mustJoin = true};
    const struct {
        const char* what;
        LegaueStatus leagues;
        std::string player;
        JoinResponse lastAnswer;
        int64_t now;
        LeagueCard card;
    } cases[] = {
        {"no player has signed in", on, "", none, DuringTheWeek, {NoGroup}},
        {"the first start", on, "asha", none, DuringTheWeek, mustJoin},
        {"just before the end of the week",
         on,
         "asha",
         joinedRace(),
         WeekEnd - 1,
         {.state = Race, .stateEndsAt = WeekEnd}},
        {"the answer belongs to another account", on, "ravi", joinedRace(), DuringTheWeek, mustJoin},
        {"the week has ended",
         on,
         "asha",
         joinedRace(),
         WeekEnd,
         {.state = Results, .stateEndsAt = NextWeekStart}},
        {"the next week has begun", on, "asha", joinedRace(), NextWeekStart, mustJoin},
        {"a few weeks later", on, "asha", joinedRace(), 4 * WeekEnd, mustJoin},
        {"joined between two weeks",
         on,
         "asha",
         preparing,
         WeekEnd + 5,
         {.state = Results, .mustJoin = true}},
        {"barred", on, "asha", barred, DuringTheWeek, {Barred}},
        {"the game's version is too old", on, "asha", oldVersion, DuringTheWeek, {Barred}},
        {"the server failed", on, "asha", serverFailure, DuringTheWeek, mustJoin},
        {"rejected for a temporary reason",
         on,
         "asha",
         inactive,
         DuringTheWeek,
         {.state = Unavailable, .mustJoin = true}},
        {"hidden during the week", hidden, "asha", joinedRace(), DuringTheWeek, {Unavailable}},
        {"off until a given time",
         off,
         "asha",
         joinedRace(),
         DuringTheWeek,
         {.state = Maintenance, .stateEndsAt = MaintenanceEnd}},
        {"still off after the given time", off, "asha", joinedRace(), MaintenanceEnd + 1, {Maintenance}},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        auto card = leagueCard({true, c.player, c.leagues, c.lastAnswer}, c.now);
        EXPECT_EQ(card.state, c.card.state);
        EXPECT_EQ(card.mustJoin, c.card.mustJoin);
        EXPECT_EQ(card.stateEndsAt, c.card.stateEndsAt);
    }
    LeagueInfo disabled{.isOn = false, .uid = "asha", .status = on, .joinResponse = joinedRace()};
    EXPECT_EQ(leagueCard(disabled, DuringTheWeek).state, Off) << "although the player has a group";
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
