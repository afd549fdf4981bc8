#include "platform/Json.h"

#include <QCoreApplication>
#include <QProcess>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

/// The program `carrom-drive` as a person at the keyboard meets it.
struct DriveTool {
    explicit DriveTool(const QStringList& options) {
        program.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        program.start(QCoreApplication::applicationDirPath() + "/carrom-drive", options);
    }
    ~DriveTool() {
        program.kill();
        program.waitForFinished();
    }
    Json answer(const QByteArray& command) {
        program.write(command + "\n");
        while (!program.canReadLine())
            if (!program.waitForReadyRead()) return "no answer";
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

TEST(DriveTool, GoesOnAfterBytesThatAreNoText) {
    DriveTool tool({});
    EXPECT_EQ(tool.answer("press \xff")["ok"], false);
    EXPECT_EQ(tool.answer("step 1")["ok"], true);
    tool.program.closeWriteChannel();
    ASSERT_TRUE(tool.program.waitForFinished());
    EXPECT_EQ(tool.program.exitCode(), 0);
}

TEST(DriveTool, RefusesAMistypedOption) {
    for (auto options : {QStringList{"--seed", "x"}, {"--size", "540"}, {"--clock", "noon"}}) {
        DriveTool tool(options);
        ASSERT_TRUE(tool.program.waitForFinished());
        EXPECT_EQ(tool.program.exitCode(), 2) << options[0].toStdString();
    }
}

} // namespace
