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

std::vector<int> idsOf(const auto& rooms, auto bet) {
    std::vector<int> ids;
    for (auto& room : rooms) ids.push_back(bet(room).id);
    return ids;
}
std::vector<int> cityIds() {
    return idsOf(
        BetRooms::cities(), [](auto& city) -> auto& { return city.bet; });
}
std::vector<int> friendIds() {
    return idsOf(
        BetRooms::forFriends(), [](auto& bet) -> auto& { return bet; });
}

struct BetRoomsTest : testing::Test {
    App app{{}};
    App::Enter in{app};
};

TEST_F(BetRoomsTest, BetsDependOnTheChosenKindOfMatch) {
    EXPECT_THAT(cityIds(), ElementsAre(6, 7, 9, 11)); // London's bet isn't in the table
    EXPECT_EQ(BetRooms::cityOf(7), 1);
    EXPECT_EQ(BetRooms::cityOf(8), -1);
    matchByHand().GameVsType = GameVSTypeEnum::VS2;
    matchByHand().GameMode = GameModeEnum::DISCPOOL;
    Prefs::BetsCityActiveDiscpool2VS2 = R"({"12":"usa","4":"Atlantis","1":"India"})";
    Prefs::Bets_Private_Discpool_Active_2VS2 = "6,1,99";
    EXPECT_THAT(cityIds(), ElementsAre(1, 12));
    EXPECT_THAT(friendIds(), ElementsAre(1, 6));
    Prefs::Bets = "[";
    EXPECT_THAT(cityIds(), ElementsAre());
}

TEST_F(BetRoomsTest, SuggestedCityCostsAtMostAThirdOfTheCoins) {
    const std::pair<long long, int> cases[] = {{14'999, -1}, {30'000, 1}, {150'000, 3}};
    for (auto [coins, place] : cases) {
        onlineStats().totalCoins = coins;
        auto suited = BetRooms::suggestedCity(BetRooms::cities());
        EXPECT_EQ(suited ? int(*suited) : -1, place) << coins;
    }
}

TEST(Room, NewPlayerGetsTheFirstFreeSlotOfTheirSide) {
    Room room;
    room.uids = {"me", "", "", ""};
    EXPECT_EQ(room.freeSlot(Room::Teams), 1);
    EXPECT_EQ(room.freeSlot(Room::Teams, 'A'), 2);
    room.uids[1] = "b";
    EXPECT_EQ(room.freeSlot(Room::Duel), -1);
    EXPECT_EQ(room.freeSlot(Room::Teams, 'B'), 3);
    room.uids[2] = "a";
    EXPECT_EQ(room.freeSlot(Room::Teams, 'A'), 3) << "side A is full";
    room.uids[3] = "c";
    EXPECT_EQ(room.freeSlot(Room::Teams, 'A'), -1);
    EXPECT_EQ(room.slotOf("a"), 2);
    EXPECT_EQ(room.slotOf(""), -1);
}

} // namespace
