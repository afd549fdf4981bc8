#pragma once

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QFile>
#include <QProcess>
#include <QStandardPaths>
#include <QTemporaryDir>

#include <csignal>
#include <cstdio>
#include <gtest/gtest.h>
#include <sys/prctl.h>

/// A sound server without hardware. What is played on its sink "mouth" comes from the machine's microphone,
/// and its source "ear" has what the machine's loudspeaker plays.
class NullSinks {
public:
    static bool canBe() { return !QStandardPaths::findExecutable("pulseaudio").isEmpty(); }
    /// Whether this program runs on one.
    static bool areHere() { return qEnvironmentVariableIsSet(Mark); }

    /// Runs the current test once more, in a process of its own on such a server. Sound and the time limits
    /// of a match don't wait for a busy machine, so it may be begun anew.
    void runTest() {
        constexpr int Tries = 3, Longest = 120'000;
        QFile script(folder.filePath("set-up"));
        ASSERT_TRUE(script.open(QFile::WriteOnly));
        // Qt leaves out the monitors of sinks. The door comes last: whoever comes in finds all in its place.
        script.write("load-module module-null-sink sink_name=loudspeaker rate=48000"
                     "\nload-module module-null-sink sink_name=mouth rate=48000"
                     "\nload-module module-remap-source source_name=microphone master=mouth.monitor"
                     "\nload-module module-remap-source source_name=ear master=loudspeaker.monitor"
                     "\nset-default-sink loudspeaker\nset-default-source microphone"
                     "\nload-module module-native-protocol-unix auth-anonymous=1 socket=" +
                     socket().toUtf8() + "\n");
        script.close();
        auto environment = QProcessEnvironment::systemEnvironment();
        environment.insert("HOME", folder.path());
        environment.insert("XDG_RUNTIME_DIR", folder.path());
        environment.insert("PULSE_SERVER", "unix:" + socket());
        environment.insert(Mark, "1");
        QProcess server, test;
        for (auto* process : {&server, &test}) {
            process->setProcessEnvironment(environment);
            process->setProcessChannelMode(QProcess::MergedChannels);
            process->setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
        }
        server.start("pulseaudio", {"-n", "--daemonize=no", "--use-pid-file=no", "--exit-idle-time=-1", "-F",
                                    script.fileName()});
        QDeadlineTimer end(Longest);
        while (server.state() != QProcess::NotRunning && !QFile::exists(socket()) && !end.hasExpired())
            server.waitForReadyRead(10);
        ASSERT_TRUE(QFile::exists(socket())) << server.readAll().toStdString();
        auto* info = testing::UnitTest::GetInstance()->current_test_info();
        bool isDone = false;
        std::string said;
        for (int tries = 0; tries < Tries && !isDone; ++tries) {
            test.start(QCoreApplication::applicationFilePath(),
                       {QString("--gtest_filter=%1.%2").arg(info->test_suite_name(), info->name())});
            bool hasEnded = test.waitForFinished(Longest);
            test.kill();
            test.waitForFinished(-1);
            isDone = hasEnded && test.exitStatus() == QProcess::NormalExit && test.exitCode() == 0;
            said += test.readAll().toStdString() + (hasEnded ? "" : "It never ended.\n");
        }
        std::fputs(said.c_str(), stdout);
        EXPECT_TRUE(isDone) << server.readAll().toStdString();
        server.kill();
        server.waitForFinished(-1);
    }

private:
    static constexpr const char* Mark = "CARROM_NULL_SINKS";
    QString socket() const { return folder.filePath("native"); }
    QTemporaryDir folder;
};
