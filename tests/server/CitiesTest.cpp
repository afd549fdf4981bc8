#include "records/ChestSlotConfig.h"
#include "server/ChangedData.h"
#include "server/Players.h"
#include "server/numbers/CitiesData.h"
#include "server/numbers/RewardsData.h"
#include "server/rewards/Chests.h"

#include <fstream>

using testing::HasSubstr;

namespace {

/// Fixture with Cairo, a city that the game doesn't have yet. Each city has its own bet, the fee for a match,
/// and the kinds of chests that winners get there. A kind is written as one or two letters, such as "e".
struct ANewCity : Players {
    /// The cities that the game can draw, from India to Cairo.
    std::vector<BetRoomItem> cities{std::begin(BetRoomItemList::BetRoomItems),
                                    std::end(BetRoomItemList::BetRoomItems)};
    /// The server's records name a city by its position in this list. Cairo is the last one.
    const std::string cairo = std::to_string(cities.size());

    ANewCity() { cities.push_back({"Cairo", "#b08030", "#504010"}); }

    /// Reads the server's data, with this row added to cities.json. `bet` is the id of the city's bet, and
    /// `chests` has the kinds of its chests.
    ServerData readDataWithCity(const std::string& row) {
        auto changed = readDataFile("cities.json");
        changed["cities"].push_back(Json::parse(row));
        return readDataWith("cities.json", changed.dump(), cities);
    }
};

TEST_F(ANewCity, GivesItsChestInEachKindOfMatch) {
    constexpr int CairosBet = 8; // between the bets of France and London
    *data = readDataWithCity(R"({"name": "Cairo", "bet": 8, "chests": "e"})");
    auto winner = newPlayer();
    auto chests = "system/chests/" + winner.uid;
    for (auto variant : {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL})
        for (int seats : {2, 4}) {
            setServerValue(chests, {});
            server->change([&](Change& change) {
                MatchKind kind{.seats = seats, .variant = variant, .betId = CairosBet};
                EXPECT_EQ(Chests::win(change, winner.uid, kind), "e") << "the only kind in Cairo";
            });
            auto chest = read<ChestSlotConfig>(chests + "/chests/0");
            EXPECT_EQ(chest.betCountryname, cairo);
            EXPECT_EQ(chest.rewards.pieces.size(), size_t(data->rewards->chests["e"].assetCount));
        }

    // Games must get the new city with their configuration.
    EXPECT_THAT(*data->configuration.find("bet_discpool2vs2"), HasSubstr(R"("8":"Cairo")"));
    auto reply = call(winner, "assetStoreRelateFunctions-getAssetsConfigData", Json::object());
    EXPECT_EQ(reply["betData"][cairo]["c"], "e");
    // An item that can be won in several cities is also won in each new city with a higher fee. The cities
    // are named by their numbers, from India (0) to USA (4).
    auto citiesOf = [&](int item) { return reply["data"][std::to_string(item)]["b"]; };
    constexpr int Rangoli = 6, Vega = 12;
    EXPECT_EQ(citiesOf(Rangoli), "0,1,2,3,4," + cairo) << "Cairo's fee is higher than India's";
    EXPECT_EQ(citiesOf(Vega), "3,4") << "Cairo's fee is lower than London's";
}

// Each case adds a row to cities.json, the list of cities where players can play.
TEST_F(ANewCity, IsRejectedUntilItIsComplete) {
    const struct {
        const char *row, *problem;
    } cases[] = {
        {R"({"name": "Kairo", "bet": 8, "chests": "e"})", "no game can draw \"Kairo\""},
        {R"({"name": "Cairo", "chests": "e"})", "Cairo has no bet"},
        {R"({"name": "Cairo", "bet": 99, "chests": "e"})", "Cairo has no bet"},
        {R"({"name": "Cairo", "bet": 9, "chests": "e"})", "Cairo is there twice, or has the bet of another"},
        {R"({"name": "London", "bet": 8, "chests": "e"})", "London is there twice"},
        {R"({"name": "Cairo", "bet": 8})", "Cairo gives no chests"},
        {R"({"name": "Cairo", "bet": 8, "chests": "e,x"})", "no chest \"x\" for Cairo"},
        {R"({"name": "Cairo", "bet": 1, "chests": "e"})", "Cairo's chests have no pieces"}, // cheapest bet
    };
    for (auto& [row, problem] : cases)
        EXPECT_THAT([&] { readDataWithCity(row); },
                    testing::ThrowsMessage<std::runtime_error>(HasSubstr(problem)))
            << row;
}

// Texts, pictures and sounds are found by the name of their city, so each city must have its own.
TEST(Cities, HaveTheirTextsPicturesTunesAndRows) {
    auto data = ServerData::read("server/data");
    auto texts = Json::parse(std::ifstream("assets/texts/en.json"));
    for (auto& city : BetRoomItemList::BetRoomItems) {
        EXPECT_TRUE(data.findCity(city.itemName)) << "no row in cities.json for " << city.itemName;
        for (auto& term :
             {city.GetCityTerm(), city.GetAboutTerm(), city.GetChestsTerm(false), city.GetChestsTerm(true)})
            EXPECT_TRUE(texts.contains(term)) << term;
        for (auto& file :
             {"art/cities/" + city.fileName() + ".jpg", "art/cities/" + city.fileName() + "-mark.png",
              "art/back/felt-" + city.fileName() + ".jpg", "sounds/bet-city-" + city.fileName() + ".wav"})
            EXPECT_TRUE(std::filesystem::exists("assets/" + file)) << file;
    }
}

} // namespace
