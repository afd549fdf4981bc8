#include "app/AudioOutput.h"
#include "NullSinks.h"
#include "WaitFor.h"
#include "platform/App.h"

#include <QElapsedTimer>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <fstream>

namespace {

/// A folder with the clip "knock", which lasts half a second.
struct Sounds : QTemporaryDir {
    Sounds() {
        // A WAV file with silence: 8,000 bytes at 8,000 samples a second, with 2 bytes each.
        std::string wav = "RIFF    WAVEfmt \x10" + std::string(3, '\0') +
                          std::string("\1\0\1\0\x40\x1f\0\0\0\0\0\0\2\0\x10\0", 16);
        wav += "data" + std::string("\x40\x1f\0\0", 4) + std::string(8000, '\0');
        for (const char* variant : {"/knock.1.wav", "/knock.2.wav"})
            std::ofstream(path().toStdString() + variant, std::ios::binary) << wav;
    }
};

// This test must pass on computers with and without loudspeakers.
TEST(AudioOutput, PlaysAFileToItsEnd) {
    Sounds folder;
    App game{{}};
    App::Enter in{game};
    auto& audio = game.make<AudioOutput>(folder.path().toStdString());
    audio.playOnce(AudioSource::Match, "unknown", 1);
    EXPECT_FALSE(audio.isPlaying(AudioSource::Match));

    QElapsedTimer timer;
    timer.start();
    audio.playOnce(AudioSource::Match, "knock", 1);
    audio.start(AudioSource::Loops, "knock", {.loop = true});
    waitFor([&] { return !audio.isPlaying(AudioSource::Match); });
    // The sound lasts 500 ms, but can seem shorter, because the audio device reads data ahead of time.
    EXPECT_GT(timer.elapsed(), 200);
    EXPECT_TRUE(audio.isPlaying(AudioSource::Loops)) << "a loop doesn't end";
}

/// Runs the program `pactl`, which controls the sound server. Returns its output.
QByteArray pactl(const QStringList& arguments) {
    QProcess program;
    program.start("pactl", arguments);
    return program.waitForFinished() ? program.readAll() : QByteArray();
}

/// Returns whether the game plays to this device.
bool isInUse(const char* device) {
    for (auto& line : pactl({"list", "short", "sinks"}).split('\n'))
        if (line.contains(device) && line.contains("RUNNING")) return true;
    return false;
}

TEST(AudioOutput, CanPauseAfterTheSoundServerHasEndedTheStream) {
    if (!NullSinks::areInstalled()) GTEST_SKIP() << "there is no pulseaudio";
    if (!NullSinks::areActive()) return NullSinks().runTest(); // runs this test again with simulated devices
    App game{{}};
    App::Enter in{game};
    Sounds folder;
    auto& audio = game.make<AudioOutput>(folder.path().toStdString());
    waitFor([] { return isInUse("loudspeaker"); });
    pactl({"unload-module", "module-null-sink"}); // all devices, so the stream can't be moved to another one
    game.pause(true);
    game.pause(false);
    audio.playOnce(AudioSource::Match, "knock", 1);
    waitFor([&] { return !audio.isPlaying(AudioSource::Match); });
}

// During a pause, the loudspeaker can go to sleep, which saves power. Meanwhile, the player may have plugged
// in headphones, or removed them.
TEST(AudioOutput, StopsDuringAPauseAndThenFindsTheCurrentDevice) {
    if (!NullSinks::areInstalled()) GTEST_SKIP() << "there is no pulseaudio";
    if (!NullSinks::areActive()) return NullSinks().runTest(); // runs this test again with simulated devices
    App game{{}};
    App::Enter in{game};
    game.make<AudioOutput>("no sounds");
    waitFor([] { return isInUse("loudspeaker"); });
    game.pause(true);
    waitFor([] { return !isInUse("loudspeaker"); });

    pactl({"load-module", "module-null-sink", "sink_name=headphones", "rate=48000"});
    pactl({"set-default-sink", "headphones"});
    game.pause(false);
    waitFor([] { return isInUse("headphones"); });

    // The sound server is restarted, and now has only the loudspeaker.
    QProcess newServer;
    NullSinks::restart(newServer);
    // Blocks the main thread, so that Qt can't update its list of audio devices. The game must find the
    // loudspeaker although the list still has the headphones, which no longer exist.
    QThread::sleep(5);
    waitFor([] { return isInUse("loudspeaker"); });
}

} // namespace
