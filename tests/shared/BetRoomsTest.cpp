#include "shared/BetRooms.h"

#include "drive/MatchByHand.h"
#include "platform/App.h"
#include "records/MultiplayerStats_Node.h"
#include "records/Room.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/PlayerStats.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

/// Returns the ids of the bets for matches against random opponents. Each of these bets is played in a city.
std::vector<int> cityBetIds() {
    std::vector<int> ids;
    for (auto& city : BetRooms::cities()) ids.push_back(city.bet.id);
    return ids;
}
std::vector<int> friendsBetIds() {
    std::vector<int> ids;
    for (auto& bet : BetRooms::forFriends()) ids.push_back(bet.id);
    return ids;
}

struct BetRoomsTest : testing::Test {
    App app{{}};
    App::Enter in{app};
};

// Preferences say which bets each kind of match has. Another one, the bet table, has the properties of each
// bet. Bets are listed in the order of this table.
TEST_F(BetRoomsTest, BetsDependOnTheChosenKindOfMatch) {
    const int Singapore = 1, noCity = -1;
    Prefs::BetsCityActive = R"({"6":"India","7":"Singapore","9":"France","18":"London","11":"USA"})";
    EXPECT_THAT(cityBetIds(), ElementsAre(6, 7, 9, 11)) << "bet 18 isn't in the bet table";
    EXPECT_EQ(BetRooms::cityOf(7), Singapore);
    EXPECT_EQ(BetRooms::cityOf(8), noCity);

    matchByHand().GameVsType = GameVSTypeEnum::VS2;
    matchByHand().GameMode = GameModeEnum::DISCPOOL;
    Prefs::BetsCityActiveDiscpool2VS2 = R"({"12":"usa","4":"Atlantis","1":"India"})";
    Prefs::Bets_Private_Discpool_Active_2VS2 = "6,1,99";
    EXPECT_THAT(cityBetIds(), ElementsAre(1, 12)) << "there is no city with the name Atlantis";
    EXPECT_THAT(friendsBetIds(), ElementsAre(1, 6)) << "bet 99 isn't in the bet table";

    Prefs::Bets = "["; // unreadable
    EXPECT_THAT(cityBetIds(), ElementsAre()) << "without a bet table";
}

TEST_F(BetRoomsTest, SuggestedCityCostsAtMostAThirdOfTheCoins) {
    const int none = -1;
    const struct {
        long long coins;
        int suggestedFee;
    } cases[] = {
        {.coins = 14'999, .suggestedFee = none}, // the lowest fee is 5,000
        {.coins = 30'000, .suggestedFee = 10'000},
        {.coins = 150'000, .suggestedFee = 50'000},
    };
    const auto cities = BetRooms::cities();
    for (auto [coins, suggestedFee] : cases) {
        onlineStats().totalCoins = coins;
        auto suggestion = BetRooms::suggestedCity(cities);
        EXPECT_EQ(suggestion ? cities[*suggestion].bet.fee : none, suggestedFee) << coins;
    }
}

// In a room of two teams, team A has the slots 0 and 2, and team B has the slots 1 and 3.
TEST(Room, NewPlayerGetsTheFirstFreeSlotOfTheirTeam) {
    const int noSlot = -1;
    Room room;
    room.uids = {"creator", "", "", ""};
    EXPECT_EQ(room.freeSlot(Room::Teams), 1);
    EXPECT_EQ(room.freeSlot(Room::Teams, 'A'), 2);

    room.uids[1] = "opponent";
    EXPECT_EQ(room.freeSlot(Room::Duel), noSlot) << "only two players";
    EXPECT_EQ(room.freeSlot(Room::Teams, 'B'), 3);
    room.uids[2] = "partner";
    EXPECT_EQ(room.freeSlot(Room::Teams, 'A'), 3) << "team A is full, so the player joins team B";
    room.uids[3] = "opponent2";
    EXPECT_EQ(room.freeSlot(Room::Teams, 'A'), noSlot);

    EXPECT_EQ(room.slotOf("partner"), 2);
    EXPECT_EQ(room.slotOf(""), noSlot);
}

} // namespace
