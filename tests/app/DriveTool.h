#pragma once

#include "platform/Json.h"

#include <QCoreApplication>
#include <QProcess>

inline constexpr int Forever = -1;

/// Runs the program `carrom-drive`, which controls a game by text commands. The destructor kills the program.
struct DriveTool {
    explicit DriveTool(const QStringList& options) {
        program.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        program.start(QCoreApplication::applicationDirPath() + "/carrom-drive", options);
    }
    ~DriveTool() {
        program.kill();
        program.waitForFinished(Forever);
    }
    /// Runs a command and returns its answer, or "no answer" if the program has ended.
    Json run(const QByteArray& command) {
        program.write(command + "\n");
        while (!program.canReadLine())
            if (!program.waitForReadyRead(Forever)) return "no answer";
        return Json::parse(program.readLine().toStdString());
    }
    void runAll(std::initializer_list<const char*> commands) {
        for (auto* command : commands) run(command);
    }
    /// Chooses a language on the first screen. The game then creates an account for the new player.
    void createAccount() { runAll({"step 0.1", "press En_Button", "step 1"}); }
    /// Waits until the program has ended. Returns its exit code, or -1 after a crash.
    int exitCode() {
        program.waitForFinished(Forever);
        return program.exitStatus() == QProcess::NormalExit ? program.exitCode() : -1;
    }

    QProcess program;
};
