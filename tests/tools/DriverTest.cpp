#include "drive/Driver.h"

#include "platform/Scenes.h"
#include "shared/Prefs.h"
#include "shared/UserPrefs.h"

#include <gtest/gtest.h>

TEST(Driver, OpensASceneWithSessionAndPreferencesOrChangesNothing) {
    App game{{}};
    App::Enter in(game);
    game.scenes().add("Board", [](Object&) {});
    Driver driver(game);

    EXPECT_EQ(driver.run("open Board GameType=COMPUTER AITier=HARD GameMode=FREESTYLE TabNumber=x")["ok"],
              false);
    EXPECT_EQ(userPrefs().GameType, GameTypeEnum::MULTIPLAYER);
    EXPECT_EQ(Prefs::AITier, AITier::MEDIUM);
    EXPECT_EQ(game.scenes().active(), "");

    EXPECT_EQ(driver.run("open Board GameType=COMPUTER AITier=HARD GameMode=FREESTYLE")["ok"], true);
    EXPECT_TRUE(userPrefs().IsComputerType() && userPrefs().IsFreeStyle());
    EXPECT_EQ(Prefs::AITier, AITier::HARD);
    EXPECT_EQ(game.scenes().active(), "Board");
}
