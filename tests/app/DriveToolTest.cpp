#include "platform/Json.h"

#include <QCoreApplication>
#include <QProcess>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

constexpr int Forever = -1;

/// The program `carrom-drive` as a person at the keyboard meets it.
struct DriveTool {
    explicit DriveTool(const QStringList& options) {
        program.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        program.start(QCoreApplication::applicationDirPath() + "/carrom-drive", options);
    }
    ~DriveTool() {
        program.kill();
        program.waitForFinished(Forever);
    }
    Json answer(const QByteArray& command) {
        program.write(command + "\n");
        while (!program.canReadLine())
            if (!program.waitForReadyRead(Forever)) return "no answer";
        return Json::parse(program.readLine().toStdString());
    }
    QProcess program;
};

TEST(DriveTool, WhatItAnsweredSurvivesItsKilling) {
    QTemporaryDir data;
    for (int life = 0; life < 5; ++life) {
        DriveTool tool({"--data", data.path()});
        ASSERT_EQ(tool.answer("pref SearchTime")["value"], 38 + life);
        tool.answer("pref SearchTime " + QByteArray::number(39 + life));
    }
}

TEST(DriveTool, OneFolderHasOneGame) {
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
    EXPECT_EQ(DriveTool({}).answer("screens")["scene"], "Tutorial");
    DriveTool known({});
    known.answer("pref canShowTutorial false");
    EXPECT_EQ(known.answer("screens")["scene"], "MainMenu_NewUI");
    EXPECT_EQ(known.answer("step 1e18")["ok"], false);
}

TEST(DriveTool, GoesOnAfterBytesThatAreNoText) {
    DriveTool tool({});
    EXPECT_EQ(tool.answer("press \xff")["ok"], false);
    EXPECT_EQ(tool.answer("step 1")["ok"], true);
    tool.program.closeWriteChannel();
    ASSERT_TRUE(tool.program.waitForFinished(Forever));
    EXPECT_EQ(tool.program.exitCode(), 0);
}

TEST(DriveTool, RefusesAMistypedOption) {
    for (auto options : {QStringList{"--seed", "x"}, {"--size", "540"}, {"--clock", "noon"}}) {
        DriveTool tool(options);
        ASSERT_TRUE(tool.program.waitForFinished(Forever));
        EXPECT_EQ(tool.program.exitCode(), 2) << options[0].toStdString();
    }
}

} // namespace
