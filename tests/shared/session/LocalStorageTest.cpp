#include "shared/session/LocalStorage.h"

#include "platform/PreferenceStore.h"

#include <gtest/gtest.h>

namespace {

struct LocalStorageTest : testing::Test {
    App game{App::Options{}};
    App::Enter in{game};
    LocalStorage& storage = localStorage();
    PreferenceStore& store = game.preferences();
};

// Players' devices have stored values with these keys, so the keys must never change.
TEST_F(LocalStorageTest, StoredValuesKeepTheirKeys) {
    storage.setPsNodeData("{}"); // the record of the running match
    storage.setLastGameId("game");
    storage.setLastServerId(4);
    storage.setPlayerKey("j");    // the player's seat
    storage.set_C_from_NODE_M(1); // the turn counter, which is stored twice
    storage.set_C_from_NODE_T(2);
    storage.setLastGameCoinsValue(100000); // the entry fee
    storage.set_Oppenent_UserId("ravi", "k");
    storage.setD15EventLogged(1); // the event for the player's 15th day was sent

    EXPECT_EQ(store.getText("PSnode"), "{}");
    EXPECT_EQ(store.getText("lastGameId"), "game");
    EXPECT_EQ(store.getInt("lastServerId"), 4);
    EXPECT_EQ(store.getText("pk"), "j");
    EXPECT_EQ(store.getInt("C_from_NODE_M"), 1);
    EXPECT_EQ(store.getInt("C_from_NODE_T"), 2);
    EXPECT_EQ(store.getFloat("LastGameCoinsValue"), 100000);
    EXPECT_EQ(store.getText("opponet_idk"), "ravi");
    EXPECT_EQ(store.getInt("DAY15"), 1);

    EXPECT_EQ(storage.isDay15EvetLogged(), 1);
    EXPECT_EQ(storage.get_Oppenent_UserId("j"), "") << "only the opponent at seat k is stored";
}

TEST_F(LocalStorageTest, FirstStrikerIsUsedIfNoneIsChosen) {
    const int firstStriker = 1, none = 0;
    EXPECT_EQ(storage.get_Me_StrikerID(), firstStriker);
    storage.set_Me_StrikerID(none);
    EXPECT_EQ(storage.get_Me_StrikerID(), firstStriker);
    for (int striker : {-3, 12}) {
        storage.set_Me_StrikerID(striker);
        EXPECT_EQ(storage.get_Me_StrikerID(), striker);
    }
}

} // namespace
