#include "app/AudioOutput.h"
#include "platform/App.h"

#include <QTemporaryDir>
#include <QtTest/QTest>

#include <gtest/gtest.h>

#include <fstream>

namespace {

// On a machine with loudspeakers or without, as those that run the tests.
TEST(AudioOutput, PlaysFilesForAsLongAsTheyLast) {
    QTemporaryDir folder;
    std::string sound = "RIFF    WAVEfmt \x10" + std::string(3, '\0') +
                        std::string("\1\0\1\0\x40\x1f\0\0\0\0\0\0\2\0\x10\0", 16);
    sound +=
        "data" + std::string("\x40\x06\0\0", 4) + std::string(1600, '\0'); // a tenth of a second of silence
    for (const char* take : {"/knock.1.wav", "/knock.2.wav"})
        std::ofstream(folder.path().toStdString() + take, std::ios::binary) << sound;

    App game{{}};
    App::Enter in{game};
    auto& audio = game.make<AudioOutput>(folder.path().toStdString());
    audio.playOnce(AudioSource::Match, "unknown", 1);
    EXPECT_FALSE(audio.isPlaying(AudioSource::Match));
    audio.playOnce(AudioSource::Match, "knock", 1);
    audio.start(AudioSource::Loops, "knock", {.loop = true});
    EXPECT_TRUE(audio.isPlaying(AudioSource::Match));
    EXPECT_TRUE(QTest::qWaitFor([&] { return !audio.isPlaying(AudioSource::Match); }, 5000));
    EXPECT_TRUE(audio.isPlaying(AudioSource::Loops));
}

} // namespace
