#include "drive/Driver.h"

#include "Game.h"
#include "match/computer/ComputerPrefs.h"
#include "platform/Scenes.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/session/ChosenMatch.h"

#include <gtest/gtest.h>

TEST(Driver, OpensASceneWithSessionAndPreferencesOrChangesNothing) {
    App game{{}};
    App::Enter in(game);
    installGame(game);
    game.scenes().add("Board", [](Object&) {});
    Driver driver(game);

    EXPECT_EQ(driver.run("open Board GameType=COMPUTER AITier=HARD GameMode=FREESTYLE TabNumber=x")["ok"],
              false);
    EXPECT_EQ(chosenMatch().GameType, GameTypeEnum::MULTIPLAYER);
    EXPECT_EQ(Prefs::AITier, AITier::MEDIUM);
    EXPECT_EQ(game.scenes().active(), "");

    game.scenes().load("Board"); // still being loaded
    EXPECT_EQ(driver.run("open Board GameType=COMPUTER AITier=HARD")["ok"], false);
    EXPECT_EQ(chosenMatch().GameType, GameTypeEnum::MULTIPLAYER);
    EXPECT_EQ(Prefs::AITier, AITier::MEDIUM);
    driver.step(1);

    EXPECT_EQ(driver.run("open Board GameType=COMPUTER AITier=HARD GameMode=FREESTYLE")["ok"], true);
    EXPECT_TRUE(chosenMatch().IsComputerType() && chosenMatch().IsFreeStyle());
    EXPECT_EQ(Prefs::AITier, AITier::HARD);
    EXPECT_EQ(game.scenes().active(), "Board");
}

TEST(Driver, KeepsTextsUnchanged) {
    App game{{}};
    App::Enter in(game);
    game.scenes().add("Board", [](Object&) {});
    Driver driver(game);
    struct {
        const char *value, *stored;
    } cases[] = {
        {R"({"n":"Asha K","p":"2"})", R"({"n":"Asha K","p":"2"})"},
        {"  two  words ", "two  words"},
        {R"("quoted words")", "quoted words"},
        {R"("")", ""},
        {R"(5" wide)", R"(5" wide)"},
    };
    for (auto& c : cases) {
        EXPECT_EQ(driver.run(std::string("pref PlayerInfo ") + c.value)["value"], c.stored);
        EXPECT_EQ(Prefs::PlayerInfo.get(), c.stored);
    }
    driver.run(R"(open Board RoomId="my room" PlayerInfo={"n":"Asha"} OldRoom="")");
    EXPECT_EQ(chosenMatch().RoomId, "my room");
    EXPECT_EQ(Prefs::PlayerInfo.get(), R"({"n":"Asha"})");
    EXPECT_EQ(game.scenes().active(), "Board");
    EXPECT_EQ(driver.run("step 1 1")["ok"], false);
    EXPECT_EQ(driver.run("match now")["ok"], false);
}

TEST(Driver, LetsTheComputerPlayForLocalPlayers) {
    App game{{}};
    App::Enter in(game);
    installGame(game);
    Driver driver(game);
    auto match = [&](const char* what) { return driver.run("match")[what]; };

    driver.run("auto EASY");
    driver.run("open Game_Local GameType=LOCAL GameMode=BW");
    auto start = match("tokens");

    // If automatic play is switched off while the computer is thinking, the computer must not shoot.
    driver.step(3);
    EXPECT_EQ(driver.run("auto nobody")["ok"], false);
    EXPECT_EQ(driver.run("auto off")["ok"], true);
    driver.step(10);
    EXPECT_EQ(match("tokens"), start);
    EXPECT_EQ(driver.run("shoot 0 90 0.3")["fired"], true);
    driver.step(5);
    EXPECT_EQ(match("turn"), 2);
    EXPECT_EQ(match("tokens"), start);

    driver.run("auto EASY");
    driver.step(10);
    EXPECT_NE(match("tokens"), start) << "the computer hasn't shot";
}

TEST(Driver, AMatchMayEndWhileItsShotIsAimed) {
    App game{{}};
    App::Enter in(game);
    installGame(game);
    game.scenes().add("Elsewhere", [](Object&) {});
    Driver driver(game);
    driver.run("open Game_Local GameType=LOCAL GameMode=BW");
    driver.step(2);
    driver.beforeFrame = [&] { game.scenes().load("Elsewhere"); };
    EXPECT_EQ(driver.run("shoot 0 0 1")["error"], "the match has ended meanwhile");
    EXPECT_EQ(game.scenes().active(), "Elsewhere");
}
