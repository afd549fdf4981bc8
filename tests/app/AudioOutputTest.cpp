#include "app/AudioOutput.h"
#include "NullSinks.h"
#include "WaitFor.h"
#include "platform/App.h"

#include <QElapsedTimer>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <fstream>

namespace {

// This test must pass on computers with and without loudspeakers.
TEST(AudioOutput, PlaysAFileToItsEnd) {
    QTemporaryDir folder;
    std::string sound = "RIFF    WAVEfmt \x10" + std::string(3, '\0') +
                        std::string("\1\0\1\0\x40\x1f\0\0\0\0\0\0\2\0\x10\0", 16);
    sound += "data" + std::string("\x40\x1f\0\0", 4) + std::string(8000, '\0'); // half a second of silence
    for (const char* take : {"/knock.1.wav", "/knock.2.wav"})
        std::ofstream(folder.path().toStdString() + take, std::ios::binary) << sound;

    App game{{}};
    App::Enter in{game};
    auto& audio = game.make<AudioOutput>(folder.path().toStdString());
    audio.playOnce(AudioSource::Match, "unknown", 1);
    EXPECT_FALSE(audio.isPlaying(AudioSource::Match));
    QElapsedTimer lasted;
    lasted.start();
    audio.playOnce(AudioSource::Match, "knock", 1);
    audio.start(AudioSource::Loops, "knock", {.loop = true});
    waitFor([&] { return !audio.isPlaying(AudioSource::Match); });
    // The sound lasts 500 ms, but can seem shorter, because the audio device reads data ahead of time.
    EXPECT_GT(lasted.elapsed(), 200);
    EXPECT_TRUE(audio.isPlaying(AudioSource::Loops));
}

/// Runs the program `pactl`, and returns its output.
QByteArray pactl(const QStringList& words) {
    QProcess program;
    program.start("pactl", words);
    return program.waitForFinished() ? program.readAll() : QByteArray();
}

TEST(AudioOutput, StopsDuringAPauseAndThenFindsTheCurrentDevice) {
    if (!NullSinks::canBe()) GTEST_SKIP() << "there is no pulseaudio";
    if (!NullSinks::areHere()) return NullSinks().runTest();
    auto isHeardOn = [](const char* sink) {
        for (auto& line : pactl({"list", "short", "sinks"}).split('\n'))
            if (line.contains(sink) && line.contains("RUNNING")) return true;
        return false;
    };
    App game{{}};
    App::Enter in{game};
    game.make<AudioOutput>("no sounds");
    waitFor([&] { return isHeardOn("loudspeaker"); });
    game.pause(true);
    waitFor([&] { return !isHeardOn("loudspeaker"); });
    pactl({"load-module", "module-null-sink", "sink_name=headphones", "rate=48000"});
    pactl({"set-default-sink", "headphones"});
    game.pause(false);
    waitFor([&] { return isHeardOn("headphones"); });
    QProcess server;
    NullSinks::restart(server);
    // Blocks the main thread, so that Qt can't update its list of audio devices. The game must find the
    // loudspeaker although the list still has the headphones, which no longer exist.
    QThread::sleep(5);
    waitFor([&] { return isHeardOn("loudspeaker"); });
}

} // namespace
