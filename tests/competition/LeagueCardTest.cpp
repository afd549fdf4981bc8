#include "competition/leagues/LeagueCard.h"

#include <gtest/gtest.h>

namespace {

using enum LeagueCard::State;

/// Returns the server's answer to a player who joins a league. The league ends at time 1000, and the next one
/// begins at 1010.
JoinResponse placeIn(std::string uid = "asha") {
    return {.code = LeagueCode::SUCCESS,
            .isSuccess = true,
            .uid = std::move(uid),
            .week = 3,
            .tier = 2,
            .weekEnd = 1000,
            .nextWeekStart = 1010};
}
JoinResponse refused(int m, int ms = 0) { return {.code = m, .subCode = ms, .uid = "asha"}; }

TEST(LeagueCardTest, CardDependsOnRecordSwitchAndClock) {
    const LegaueStatus on, hidden{LeagueState::HIDDEN, 0}, off{LeagueState::OFF, 5000};
    const struct {
        const char* what;
        LegaueStatus status;
        std::string uid;
        JoinResponse place;
        int64_t now;
        LeagueCard card;
    } rows[] = {
        {"no player has signed in", on, "", {}, 500, {NoGroup}},
        {"the first start", on, "asha", {}, 500, {NoGroup, true}},
        {"during the week", on, "asha", placeIn(), 999, {Race, false, 1000}},
        {"the record belongs to another account", on, "ravi", placeIn(), 500, {NoGroup, true}},
        {"at the end of the week", on, "asha", placeIn(), 1000, {Results, false, 1010}},
        {"the next week has begun", on, "asha", placeIn(), 1010, {NoGroup, true}},
        {"three weeks away", on, "asha", placeIn(), 4000, {NoGroup, true}},
        {"joined between two weeks", on, "asha", refused(-1, 401), 1005, {Results, true}},
        {"barred", on, "asha", refused(-1, 402), 500, {Barred, false}},
        {"the game's version is too old", on, "asha", refused(-2), 500, {Barred, false}},
        {"the server failed", on, "asha", refused(202), 500, {NoGroup, true}},
        {"rejected for a temporary reason", on, "asha", refused(-1, 405), 500, {Unavailable, true}},
        {"hidden during the week", hidden, "asha", placeIn(), 500, {Unavailable, false}},
        {"off until a given time", off, "asha", placeIn(), 500, {Maintenance, false, 5000}},
        {"still off after the given time", off, "asha", placeIn(), 6000, {Maintenance, false}},
    };
    for (auto& row : rows) {
        auto card = leagueCard({true, row.uid, row.status, row.place}, row.now);
        EXPECT_EQ(card, row.card) << row.what << ": " << int(card.state) << " " << card.mustJoin << " "
                                  << card.stateEndsAt;
    }
    EXPECT_EQ(leagueCard({false, "asha", on, placeIn()}, 500).state, Off);
}

TEST(LeagueCardTest, InvalidGroupNameMeansNoLastWeek) {
    auto place = placeIn();
    place.lastGroup = "11_3_9";
    auto last = lastGroupOf(place);
    ASSERT_TRUE(last);
    EXPECT_EQ((std::array{last->week, last->tier, last->group}), (std::array{11, 3, 9}));
    for (auto* damaged : {"", "11", "11_3", "11_x_9", "_"}) {
        place.lastGroup = damaged;
        EXPECT_FALSE(lastGroupOf(place)) << damaged;
    }
}

} // namespace
