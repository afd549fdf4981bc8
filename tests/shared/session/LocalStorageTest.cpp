#include "shared/session/LocalStorage.h"

#include "platform/PreferenceStore.h"
#include "shared/prefs/AccountPrefs.h"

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
    match.set_l_from_NODE_P(3);
    match.setLastGameCoinsValue(100000);
    match.set_Oppenent_UserId("ravi", "k");
    match.setD15EventLogged(1);
    EXPECT_EQ(store.getText("PSnode"), "{}");
    EXPECT_EQ(store.getText("lastGameId"), "game");
    EXPECT_EQ(store.getInt("lastServerId"), 4);
    EXPECT_EQ(store.getText("pk"), "j");
    EXPECT_EQ(store.getInt("C_from_NODE_M"), 1);
    EXPECT_EQ(store.getInt("C_from_NODE_T"), 2);
    EXPECT_EQ(store.getInt("l_from_NODE_P"), 3);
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

TEST_F(LocalStorageTest, SigningOutForgetsThePlayerButNotTheDevice) {
    Prefs::PlayerInfo = "{}";
    match.setLastGameId("game");
    match.setLastServerId(4);
    match.setPlayerKey("j");
    match.set_Me_StrikerID(12);
    match.clearAuthData();
    EXPECT_EQ(Prefs::PlayerInfo.get(), "");
    EXPECT_EQ(match.getLastGameId(), "");
    EXPECT_EQ(match.getLastServerId(), 0);
    EXPECT_EQ(match.getPlayerKey(), "j");
    EXPECT_EQ(match.get_Me_StrikerID(), 12);
}

TEST_F(LocalStorageTest, ASimulatedMatchIsForgottenOnBothSides) {
    match.fakeBetId = 5;
    match.setLastFakeBetId(5);
    match.clearLastFakeBetId();
    EXPECT_EQ(match.fakeBetId, -1);
    EXPECT_EQ(match.getLastFakeBetId(), -1);
}

} // namespace
