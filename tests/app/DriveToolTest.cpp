#include "DriveTool.h"

#include <QImage>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

TEST(DriveTool, AnsweredCommandsSurviveAKill) {
    QTemporaryDir data;
    for (int life = 0; life < 5; ++life) {
        DriveTool tool({"--data", data.path()});
        ASSERT_EQ(tool.answer("pref SearchTime")["value"], 38 + life);
        tool.answer("pref SearchTime " + QByteArray::number(39 + life));
    }
}

TEST(DriveTool, SecondGameWithTheSameFolderIsRejected) {
    QTemporaryDir data;
    DriveTool first({"--data", data.path()});
    first.answer("pref SearchTime 7");
    DriveTool second({"--data", data.path()});
    ASSERT_EQ(second.answer("pref SearchTime 8"), "no answer");
    second.program.waitForFinished(Forever);
    EXPECT_EQ(second.program.exitCode(), 1);
    EXPECT_EQ(first.answer("pref SearchTime")["value"], 7);
}

TEST(DriveTool, StartsLikeTheGameUnlessToldOtherwise) {
    DriveTool fresh({});
    EXPECT_EQ(fresh.answer("screens")["scene"], "StartupScene");
    for (auto* command : {"step 0.1", "press En_Button", "step 1"}) fresh.answer(command);
    EXPECT_EQ(fresh.answer("screens")["scene"], "Tutorial");
    DriveTool known({});
    for (auto* command : {"pref FirstInstall 0", "pref canShowTutorial false", "step 1"})
        known.answer(command);
    EXPECT_EQ(known.answer("press GuestButton")["ok"], true);
    EXPECT_EQ(known.answer("step 1e18")["ok"], false);
}

TEST(DriveTool, ContinuesAfterInvalidText) {
    DriveTool tool({});
    EXPECT_EQ(tool.answer("press \xff")["ok"], false);
    EXPECT_EQ(tool.answer("step 1")["ok"], true);
    tool.program.closeWriteChannel();
    ASSERT_TRUE(tool.program.waitForFinished(Forever));
    EXPECT_EQ(tool.program.exitCode(), 0);
}

TEST(DriveTool, RefusesAMistypedOption) {
    for (auto options :
         {QStringList{"--seed", "x"}, {"--size", "540"}, {"--clock", "noon"}, {"--language", "klingon"}}) {
        DriveTool tool(options);
        ASSERT_TRUE(tool.program.waitForFinished(Forever));
        EXPECT_EQ(tool.program.exitCode(), 2) << options[0].toStdString();
    }
}

TEST(DriveTool, DrawsTheSelectedGame) {
    QTemporaryDir folder;
    DriveTool tool({"--size", "270x480"});
    auto brightnessOfTheBoard = [&](const QByteArray& game) {
        tool.answer("game " + game);
        EXPECT_EQ(tool.answer("shot " + folder.filePath("shot.png").toUtf8())["ok"], true);
        return QImage(folder.filePath("shot.png")).pixelColor(135, 360).value();
    };
    for (auto* command : {"open Game_Local GameType=LOCAL GameMode=BW", "game 2", "open Tutorial", "step 5"})
        tool.answer(command);
    EXPECT_GT(brightnessOfTheBoard("1"), 150);
    EXPECT_LT(brightnessOfTheBoard("2"), 100) << "the tutorial's first message dims the board";
    EXPECT_GT(brightnessOfTheBoard("1"), 150);
}

// On a phone, neighbouring keys are only a few logical pixels apart. Quick taps on two of them must press
// both.
TEST(DriveTool, QuickFingersTypeARoomsNumberOnAPhone) {
    qputenv("QT_SCALE_FACTOR", "3");
    DriveTool tool({"--size", "360x640"});
    qunsetenv("QT_SCALE_FACTOR");
    for (auto* command : {"pref FirstInstall 0", "pref canShowTutorial false", "pref canShowTutorial2 false",
                          "step 1", "press GuestButton", "step 4"})
        tool.answer(command);
    while (tool.answer("screens")["screens"].size() > 1) {
        tool.answer("back");
        tool.answer("step 1");
    }
    for (auto* button : {"PrivateMatchBtn", "ChooseModePopUp.panel1.CarromBWBtn", "PrivateRoom.joinBtn"}) {
        EXPECT_EQ(tool.answer(QByteArray("press ") + button)["ok"], true) << button;
        tool.answer("step 2");
    }
    const std::string number = "14789632";
    auto touch = [&](const char* phase, char digit, const char* thumb) {
        auto key = tool.answer(QByteArray("where JoinRoom.keypad.") + digit);
        tool.answer(QByteArray("finger ") + phase + " " + QByteArray::number(key["x"].get<double>()) + " " +
                    QByteArray::number(key["y"].get<double>()) + thumb);
        tool.answer("step 0.05");
    };
    for (size_t i = 0; i < number.size(); i += 2) { // the second thumb lifts first
        touch("down", number[i], " 1");
        touch("down", number[i + 1], " 2");
        touch("up", number[i + 1], " 2");
        touch("up", number[i], " 1");
    }
    EXPECT_EQ(tool.answer("get JoinRoom.roomIdField")["text"], number);
}

} // namespace
