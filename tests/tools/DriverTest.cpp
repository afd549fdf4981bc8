#include "drive/Driver.h"

#include "Game.h"
#include "match/computer/ComputerPrefs.h"
#include "platform/Scenes.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/session/ChosenMatch.h"

#include <gtest/gtest.h>

// The command "open" sets the chosen match and the preferences, and then opens a scene. If any part of the
// command fails, it must not change anything.
TEST(Driver, OpenCommandSetsValuesOrChangesNothing) {
    App game{{}};
    App::Enter in(game);
    installGame(game);
    game.scenes().add("Board", [](Object&) {});
    Driver driver(game);
    auto expectDefaultValues = [] {
        EXPECT_EQ(chosenMatch().GameType, GameTypeEnum::MULTIPLAYER);
        EXPECT_EQ(Prefs::AITier, AITier::MEDIUM);
    };

    EXPECT_EQ(driver.run("open Board GameType=COMPUTER AITier=HARD GameMode=FREESTYLE TabNumber=x")["ok"],
              false)
        << "TabNumber must be a number";
    expectDefaultValues();
    EXPECT_EQ(game.scenes().active(), "");

    game.scenes().load("Board");
    EXPECT_EQ(driver.run("open Board GameType=COMPUTER AITier=HARD")["ok"], false)
        << "another scene is still being loaded";
    expectDefaultValues();
    driver.step(1);

    EXPECT_EQ(driver.run("open Board GameType=COMPUTER AITier=HARD GameMode=FREESTYLE")["ok"], true);
    EXPECT_TRUE(chosenMatch().IsComputerType() && chosenMatch().IsFreeStyle());
    EXPECT_EQ(Prefs::AITier, AITier::HARD);
    EXPECT_EQ(game.scenes().active(), "Board");

    driver.run("open Board GameMode=BW");
    EXPECT_FALSE(chosenMatch().IsFreeStyle())
        << "a match with only default values also replaces the last one";
}

// Quotes around a text are optional. Blanks around a text are removed, and all other characters stay.
TEST(Driver, TextsAreStoredWithoutTheQuotesAroundThem) {
    App game{{}};
    App::Enter in(game);
    game.scenes().add("Board", [](Object&) {});
    Driver driver(game);
    struct {
        const char *written, *stored;
    } cases[] = {
        {R"({"n":"Asha K","p":"2"})", R"({"n":"Asha K","p":"2"})"},
        {"  two  words ", "two  words"},
        {R"("quoted words")", "quoted words"},
        {R"("")", ""},
        {R"(5" wide)", R"(5" wide)"},
    };
    for (auto& [written, stored] : cases) {
        EXPECT_EQ(driver.run(std::string("pref PlayerInfo ") + written)["value"], stored);
        EXPECT_EQ(Prefs::PlayerInfo.get(), stored);
    }

    driver.run(R"(open Board RoomId="my room" PlayerInfo={"n":"Asha"} OldRoom="")");
    EXPECT_EQ(chosenMatch().RoomId, "my room");
    EXPECT_EQ(Prefs::PlayerInfo.get(), R"({"n":"Asha"})");
    EXPECT_EQ(game.scenes().active(), "Board");

    for (auto* tooManyWords : {"step 1 1", "match now"})
        EXPECT_EQ(driver.run(tooManyWords)["ok"], false) << tooManyWords;
}

TEST(Driver, LetsTheComputerPlayForLocalPlayers) {
    App game{{}};
    App::Enter in(game);
    installGame(game);
    Driver driver(game);
    auto tokens = [&] { return driver.run("match")["tokens"]; }; // their positions

    driver.run("auto EASY"); // an easy computer player plays for the people
    driver.run("open Game_Local GameType=LOCAL GameMode=BW");
    const auto tokensAtStart = tokens();

    // If automatic play is switched off while the computer is thinking, the computer must not shoot.
    driver.step(3);
    EXPECT_EQ(driver.run("auto nobody")["ok"], false);
    EXPECT_EQ(driver.run("auto off")["ok"], true);
    driver.step(10);
    EXPECT_EQ(tokens(), tokensAtStart);

    // The striker starts in the middle of its line, and goes sideways (90 degrees), so it hits no token.
    EXPECT_EQ(driver.run("shoot 0 90 0.3")["fired"], true);
    driver.step(5);
    EXPECT_EQ(driver.run("match")["turn"], 2) << "the seat of the other player";
    EXPECT_EQ(tokens(), tokensAtStart);

    driver.run("auto EASY");
    driver.step(10);
    EXPECT_NE(tokens(), tokensAtStart) << "the computer hasn't shot";
}

TEST(Driver, ShotFailsIfTheMatchEndsWhileAiming) {
    App game{{}};
    App::Enter in(game);
    installGame(game);
    game.scenes().add("Elsewhere", [](Object&) {});
    Driver driver(game);
    driver.run("open Game_Local GameType=LOCAL GameMode=BW");
    driver.step(2);
    driver.beforeFrame = [&] { game.scenes().load("Elsewhere"); }; // aiming takes some frames
    EXPECT_EQ(driver.run("shoot 0 0 1")["error"], "the match has ended meanwhile");
    EXPECT_EQ(game.scenes().active(), "Elsewhere");
}
