#include "shared/session/LocalStorage.h"

#include "platform/PreferenceStore.h"

#include <gtest/gtest.h>

namespace {

struct LocalStorageTest : testing::Test {
    App game{App::Options{}};
    App::Enter in{game};
    LocalStorage& match = localStorage();
    PreferenceStore& store = game.preferences();
};

TEST_F(LocalStorageTest, StoredValuesKeepTheirKeys) {
    match.setPsNodeData("{}");
    match.setLastGameId("game");
    match.setLastServerId(4);
    match.setPlayerKey("j");
    match.set_C_from_NODE_M(1);
    match.set_C_from_NODE_T(2);
    match.setLastGameCoinsValue(100000);
    match.set_Oppenent_UserId("ravi", "k");
    match.setD15EventLogged(1);
    EXPECT_EQ(store.getText("PSnode"), "{}");
    EXPECT_EQ(store.getText("lastGameId"), "game");
    EXPECT_EQ(store.getInt("lastServerId"), 4);
    EXPECT_EQ(store.getText("pk"), "j");
    EXPECT_EQ(store.getInt("C_from_NODE_M"), 1);
    EXPECT_EQ(store.getInt("C_from_NODE_T"), 2);
    EXPECT_EQ(store.getFloat("LastGameCoinsValue"), 100000);
    EXPECT_EQ(store.getText("opponet_idk"), "ravi");
    EXPECT_EQ(store.getInt("DAY15"), 1);
    EXPECT_EQ(match.isDay15EvetLogged(), 1);
    EXPECT_EQ(match.get_Oppenent_UserId("j"), "");
}

TEST_F(LocalStorageTest, AStrikerIsAlwaysChosen) {
    EXPECT_EQ(match.get_Me_StrikerID(), 1);
    for (auto [stored, read] : {std::pair(0, 1), {-3, -3}, {12, 12}}) {
        match.set_Me_StrikerID(stored);
        EXPECT_EQ(match.get_Me_StrikerID(), read);
    }
}

} // namespace
