#include "app/AudioOutput.h"
#include "NullSinks.h"
#include "WaitFor.h"
#include "platform/App.h"

#include <QElapsedTimer>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <fstream>

namespace {

// On a machine with loudspeakers or without, as those that run the tests.
TEST(AudioOutput, PlaysFilesForAsLongAsTheyLast) {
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
    // A busy machine only makes it longer. The loudspeakers take their share ahead of time.
    EXPECT_GT(lasted.elapsed(), 200);
    EXPECT_TRUE(audio.isPlaying(AudioSource::Loops));
}

TEST(AudioOutput, LeavesTheLoudspeakerAloneInAPocketAndFindsItAgainAlsoOnANewSoundServer) {
    if (!NullSinks::canBe()) GTEST_SKIP() << "there is no pulseaudio";
    if (!NullSinks::areHere()) return NullSinks().runTest();
    auto isHeard = [] {
        QProcess streams;
        streams.start("pactl", {"list", "short", "sink-inputs"});
        return streams.waitForFinished() && !streams.readAll().isEmpty();
    };
    App game{{}};
    App::Enter in{game};
    game.make<AudioOutput>("no sounds");
    waitFor(isHeard);
    game.pause(true);
    waitFor([&] { return !isHeard(); });
    game.pause(false);
    waitFor(isHeard);
    QProcess server;
    NullSinks::restart(server);
    waitFor(isHeard);
}

} // namespace
