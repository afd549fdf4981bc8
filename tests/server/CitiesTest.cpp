#include "records/ChestSlotConfig.h"
#include "server/Players.h"
#include "server/numbers/CitiesData.h"
#include "server/numbers/RewardsData.h"
#include "server/rewards/Chests.h"

#include <fstream>

using testing::AllOf, testing::HasSubstr;

namespace {

/// Fixture with Cairo, a city that the game doesn't have yet.
struct ANewCity : Players {
    std::vector<BetRoomItem> drawn{std::begin(BetRoomItemList::BetRoomItems),
                                   std::end(BetRoomItemList::BetRoomItems)};
    const std::string place = std::to_string(drawn.size());

    ANewCity() { drawn.push_back({"Cairo", "#b08030", "#504010"}); }

    /// Reads the server's data, with this row added to cities.json.
    ServerData with(const std::string& row) {
        ScratchFolder folder;
        std::filesystem::copy("server/data", folder.path, std::filesystem::copy_options::recursive);
        auto all = Json::parse(std::ifstream("server/data/cities.json"));
        all["cities"].push_back(Json::parse(row));
        std::ofstream(folder.path / "cities.json") << all;
        return ServerData::read(folder.path, drawn);
    }
};

TEST_F(ANewCity, GivesItsChestInEachKindOfMatch) {
    *data = with(R"({"name": "Cairo", "bet": 8, "chests": "e"})"); // a bet between France's and London's
    auto winner = player();
    for (auto variant : {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL})
        for (int seats : {2, 4}) {
            setServerValue("system/chests/" + winner.uid, {});
            server->change([&](Change& change) {
                EXPECT_EQ(Chests::win(change, winner.uid, {.seats = seats, .variant = variant, .betId = 8}),
                          "e");
            });
            auto chest = read<ChestSlotConfig>("system/chests/" + winner.uid + "/chests/0");
            EXPECT_EQ(chest.betCountryname, place);
            EXPECT_EQ(chest.rewards.pieces.size(), size_t(data->rewards->chests["e"].assetCount));
        }

    // Games must get the new city with their configuration.
    EXPECT_THAT(*data->configuration.find("bet_discpool2vs2"), HasSubstr(R"("8":"Cairo")"));
    auto reply = call(winner, "assetStoreRelateFunctions-getAssetsConfigData", Json::object());
    EXPECT_EQ(reply["betData"][place]["c"], "e");
    EXPECT_EQ(reply["data"]["6"]["b"], "0,1,2,3,4," + place) << "India+";
    EXPECT_EQ(reply["data"]["12"]["b"], "3,4") << "London+";
}

TEST_F(ANewCity, IsRejectedUntilItIsComplete) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"name": "Kairo", "bet": 8, "chests": "e"})", "no game can draw \"Kairo\""},
        {R"({"name": "Cairo", "chests": "e"})", "Cairo has no bet"},
        {R"({"name": "Cairo", "bet": 99, "chests": "e"})", "Cairo has no bet"},
        {R"({"name": "Cairo", "bet": 9, "chests": "e"})", "Cairo is there twice, or has the bet of another"},
        {R"({"name": "London", "bet": 8, "chests": "e"})", "London is there twice"},
        {R"({"name": "Cairo", "bet": 8})", "Cairo gives no chests"},
        {R"({"name": "Cairo", "bet": 8, "chests": "e,x"})", "no chest \"x\" for Cairo"},
        {R"({"name": "Cairo", "bet": 1, "chests": "e"})", "Cairo's chests have no pieces"}, // cheapest bet
    };
    for (auto [row, problem] : cases)
        EXPECT_THAT([&] { with(row); }, testing::ThrowsMessage<std::runtime_error>(HasSubstr(problem)))
            << row;
}

/// Texts, pictures and sounds are found by the name of their city, so each city must have its own.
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
