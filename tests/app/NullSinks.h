#pragma once

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QDir>
#include <QFile>
#include <QProcess>
#include <QStandardPaths>
#include <QTemporaryDir>

#include <csignal>
#include <cstdio>
#include <gtest/gtest.h>
#include <sys/prctl.h>

/// A sound server without hardware. To speak into the microphone, play to the sink "mouth". To hear the
/// loudspeaker, record from the source "ear".
class NullSinks {
public:
    static bool areInstalled() { return !QStandardPaths::findExecutable("pulseaudio").isEmpty(); }
    /// True if this process runs on a sound server without hardware.
    static bool areActive() { return qEnvironmentVariableIsSet(ProcessId); }

    /// Runs the current test again in a new process, on a sound server without hardware. A failed test is
    /// repeated, because a busy computer can be too slow for sound.
    void runTest() {
        constexpr int Tries = 3;
        QFile script(folder.filePath(SetUp));
        ASSERT_TRUE(script.open(QFile::WriteOnly));
        // Qt doesn't list the monitor of a sink as an input device. So `module-remap-source` creates an input
        // device for each monitor.
        script.write("load-module module-null-sink sink_name=loudspeaker rate=48000"
                     "\nload-module module-null-sink sink_name=mouth rate=48000"
                     "\nload-module module-remap-source source_name=microphone master=mouth.monitor"
                     "\nload-module module-remap-source source_name=ear master=loudspeaker.monitor"
                     "\nset-default-sink loudspeaker\nset-default-source microphone"
                     "\nload-module module-native-protocol-unix auth-anonymous=1 socket=" +
                     folder.filePath(Socket).toUtf8() + "\n");
        script.close();
        auto environment = QProcessEnvironment::systemEnvironment();
        environment.insert("HOME", folder.path());
        environment.insert("XDG_RUNTIME_DIR", folder.path());
        environment.insert("PULSE_SERVER", "unix:" + folder.filePath(Socket));
        QProcess server, test;
        server.setProcessEnvironment(environment);
        test.setProcessChannelMode(QProcess::MergedChannels);
        endWithParent(test);
        auto* info = testing::UnitTest::GetInstance()->current_test_info();
        bool hasPassed = false;
        std::string output;
        for (int tries = 0; tries < Tries && !hasPassed; ++tries) {
            start(server, folder.path());
            if (testing::Test::HasFatalFailure()) return;
            environment.insert(ProcessId, QString::number(server.processId()));
            test.setProcessEnvironment(environment);
            test.start(QCoreApplication::applicationFilePath(),
                       {QString("--gtest_filter=%1.%2").arg(info->test_suite_name(), info->name())});
            bool hasEnded = test.waitForFinished(TimeoutMs);
            test.kill();
            test.waitForFinished(-1);
            hasPassed = hasEnded && test.exitStatus() == QProcess::NormalExit && test.exitCode() == 0;
            output += test.readAll().toStdString() + (hasEnded ? "" : "It never ended.\n");
            server.kill();
            server.waitForFinished(-1);
        }
        std::fputs(output.c_str(), stdout);
        EXPECT_TRUE(hasPassed) << server.readAll().toStdString();
    }
    /// Kills the sound server that the current test runs on, and starts another one.
    static void restart(QProcess& newServer) {
        kill(qEnvironmentVariableIntValue(ProcessId), SIGKILL);
        start(newServer, qEnvironmentVariable("HOME"));
    }

private:
    static constexpr const char *ProcessId = "CARROM_NULL_SINKS", *SetUp = "set-up", *Socket = "native";
    static constexpr int TimeoutMs = 120'000;

    static void endWithParent(QProcess& process) {
        process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
    }
    static void start(QProcess& server, const QDir& folder) {
        auto socket = folder.filePath(Socket);
        QFile::remove(socket);
        endWithParent(server);
        server.setProcessChannelMode(QProcess::MergedChannels);
        server.start("pulseaudio", {"-n", "--daemonize=no", "--use-pid-file=no", "--exit-idle-time=-1", "-F",
                                    folder.filePath(SetUp)});
        // The sound server creates its socket last, so all devices are ready once the socket exists.
        QDeadlineTimer end(TimeoutMs);
        while (server.state() != QProcess::NotRunning && !QFile::exists(socket) && !end.hasExpired())
            server.waitForReadyRead(10);
        ASSERT_TRUE(QFile::exists(socket)) << server.readAll().toStdString();
    }

    QTemporaryDir folder;
};
