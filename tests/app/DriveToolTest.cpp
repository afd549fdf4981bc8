#include "DriveTool.h"

#include <QImage>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

// The preference "SearchTime" stands for all data that the game stores.
TEST(DriveTool, AnsweredCommandsSurviveAKill) {
    QTemporaryDir data;
    int searchTime = 38; // the default value
    for (int starts = 0; starts < 5; ++starts) {
        DriveTool tool({"--data", data.path()});
        ASSERT_EQ(tool.run("pref SearchTime")["value"], searchTime);
        tool.run("pref SearchTime " + QByteArray::number(++searchTime));
    } // `tool` kills the program here
}

// Two programs would overwrite each other's data.
TEST(DriveTool, SecondGameWithTheSameFolderIsRejected) {
    QTemporaryDir data;
    DriveTool first({"--data", data.path()});
    first.run("pref SearchTime 7");
    DriveTool second({"--data", data.path()});
    ASSERT_EQ(second.run("pref SearchTime 8"), "no answer");
    EXPECT_EQ(second.exitCode(), 1);
    EXPECT_EQ(first.run("pref SearchTime")["value"], 7);
}

TEST(DriveTool, StartsLikeTheGameUnlessToldOtherwise) {
    DriveTool newPlayer({});
    EXPECT_EQ(newPlayer.run("screens")["scene"], "StartupScene");
    newPlayer.createAccount();
    EXPECT_EQ(newPlayer.run("screens")["scene"], "Tutorial");

    // These preferences belong to a player who has already chosen a language and finished the tutorial. So
    // the game starts with the login screen.
    DriveTool knownPlayer({});
    knownPlayer.runAll({"pref FirstInstall 0", "pref canShowTutorial false", "step 1"});
    EXPECT_EQ(knownPlayer.run("press GuestButton")["ok"], true);
    EXPECT_EQ(knownPlayer.run("step 1e18")["ok"], false) << "a step can't be longer than an hour";
}

TEST(DriveTool, ContinuesAfterInvalidText) {
    DriveTool tool({});
    EXPECT_EQ(tool.run("press \xff")["ok"], false) << "this byte isn't valid UTF-8";
    EXPECT_EQ(tool.run("step 1")["ok"], true);
    tool.program.closeWriteChannel(); // the program ends with its input
    EXPECT_EQ(tool.exitCode(), 0);
}

TEST(DriveTool, RefusesAMistypedOption) {
    constexpr int InvalidOption = 2;
    for (auto options :
         {QStringList{"--seed", "x"}, {"--size", "540"}, {"--clock", "noon"}, {"--language", "klingon"}})
        EXPECT_EQ(DriveTool(options).exitCode(), InvalidOption) << options.join(' ').toStdString();
}

// The program can run several games. The command "game" selects one of them, and "shot" saves its screenshot.
TEST(DriveTool, DrawsTheSelectedGame) {
    QTemporaryDir folder;
    DriveTool tool({"--size", "270x480"});
    tool.runAll({"open Game_Local GameType=LOCAL GameMode=BW", "game 2", "open Tutorial", "step 5"});

    auto brightnessOfTheBoard = [&](const QByteArray& game) { // from 0 to 255
        tool.run("game " + game);
        EXPECT_EQ(tool.run("shot " + folder.filePath("shot.png").toUtf8())["ok"], true);
        const QPoint onTheBoard(135, 360);
        return QImage(folder.filePath("shot.png")).pixelColor(onTheBoard).value();
    };
    EXPECT_GT(brightnessOfTheBoard("1"), 150);
    EXPECT_LT(brightnessOfTheBoard("2"), 100) << "the tutorial's first message dims the board";
    EXPECT_GT(brightnessOfTheBoard("1"), 150);
}

// On a phone, neighbouring keys are only a few logical pixels apart. Quick taps on two of them must press
// both.
TEST(DriveTool, QuickFingersTypeARoomsNumberOnAPhone) {
    qputenv("QT_SCALE_FACTOR", "3"); // three pixels for each logical pixel, as on a phone
    DriveTool tool({"--size", "360x640"});
    qunsetenv("QT_SCALE_FACTOR");

    // Open the home screen without the tutorials, and close the popups that greet the player.
    tool.runAll({"pref FirstInstall 0", "pref canShowTutorial false", "pref canShowTutorial2 false", "step 1",
                 "press GuestButton", "step 4"});
    while (tool.run("screens")["screens"].size() > 1) tool.runAll({"back", "step 1"});
    // Open the popup with a keypad for the number of a friend's room.
    for (auto* button : {"PrivateMatchBtn", "ChooseModePopUp.panel1.CarromBWBtn", "PrivateRoom.joinBtn"}) {
        EXPECT_EQ(tool.run(QByteArray("press ") + button)["ok"], true) << button;
        tool.run("step 2");
    }

    const std::string roomNumber = "14789632";
    auto touch = [&](const char* phase, char digit, const char* thumb) {
        auto key = tool.run(QByteArray("where JoinRoom.keypad.") + digit);
        tool.run(QByteArray("finger ") + phase + " " + QByteArray::number(key["x"].get<double>()) + " " +
                 QByteArray::number(key["y"].get<double>()) + " " + thumb);
        tool.run("step 0.05");
    };
    for (size_t i = 0; i < roomNumber.size(); i += 2) {
        touch("down", roomNumber[i], "1");
        touch("down", roomNumber[i + 1], "2"); // before the first thumb is lifted
        touch("up", roomNumber[i + 1], "2");
        touch("up", roomNumber[i], "1");
    }
    EXPECT_EQ(tool.run("get JoinRoom.roomIdField")["text"], roomNumber);
}

} // namespace
