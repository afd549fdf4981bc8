#pragma once

#include "platform/Json.h"

#include <QCoreApplication>
#include <QProcess>

inline constexpr int Forever = -1;

/// Runs the program `carrom-drive` as a developer does at the keyboard.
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
