#include "platform/Mixer.h"

#include <gmock/gmock.h>

#include <cmath>
#include <thread>

using testing::ElementsAre;

namespace {

constexpr int Rate = 1000; // one frame is one millisecond
constexpr AudioSource Hits = AudioSource::MatchHits, Else = AudioSource::Match;

struct MixerTest : testing::Test {
    Mixer mixer;

    /// Mixes this many audio frames, and returns the samples of the left loudspeaker.
    std::vector<int> heard(size_t frames) {
        std::vector<int16_t> both(2 * frames);
        mixer.mix(both.data(), frames, Rate);
        std::vector<int> left;
        for (size_t i = 0; i < frames; i++) left.push_back(both[2 * i]);
        return left;
    }
};

/// A sound clip whose samples all have the same value.
struct Tone {
    Recording recording;
    Mixer::RecordingSlot take = &recording;
    Tone(size_t frames, int level, int rate = Rate) {
        recording.rate = rate;
        recording.samples.assign(frames, int16_t(level));
    }
};

TEST_F(MixerTest, AddsClipsThatPlayAtTheSameTime) {
    Tone low(6, 1000), high(3, 4000);
    mixer.start(Hits, low.take, {});
    mixer.playOnce(Hits, high.take, 0.5f);
    mixer.playOnce(Else, high.take, 1);
    EXPECT_THAT(heard(8), ElementsAre(7000, 7000, 7000, 1000, 1000, 1000, 0, 0));
    EXPECT_FALSE(mixer.isPlaying(Hits));
}

TEST_F(MixerTest, PlaysAtTheDevicesRateAndAtAnyPitch) {
    Tone half(4, 1000, Rate / 2);
    mixer.start(Hits, half.take, {});
    heard(7);
    EXPECT_TRUE(mixer.isPlaying(Hits)) << "a recording with half the rate lasts twice as many frames";
    heard(2);
    EXPECT_FALSE(mixer.isPlaying(Hits));
    mixer.start(Hits, half.take, {.pitch = 4});
    heard(3);
    EXPECT_FALSE(mixer.isPlaying(Hits));
}

TEST_F(MixerTest, LoopsWithoutASeam) {
    Recording wave;
    wave.rate = Rate;
    for (int i = 0; i < 40; i++) wave.samples.push_back(int16_t(9000 * std::sin(2 * 3.14159265 * i / 40)));
    Mixer::RecordingSlot take = &wave;
    mixer.start(Hits, take, {.loop = true, .pitch = 0.7f});
    heard(20); // skips the fade-in
    auto left = heard(400);
    for (size_t i = 1; i < left.size(); i++)
        ASSERT_LE(std::abs(left[i] - left[i - 1]), 1000)
            << "at " << i; // the steepest step of this wave is 990
}

TEST_F(MixerTest, IsPlayingIsCorrectAtOnce) {
    Tone tone(100, 1000);
    EXPECT_FALSE(mixer.isPlaying(Hits));
    mixer.playOnce(Hits, tone.take, 1);
    EXPECT_TRUE(mixer.isPlaying(Hits));
    EXPECT_FALSE(mixer.isPlaying(Else));
    heard(10);
    EXPECT_TRUE(mixer.isPlaying(Hits));
    mixer.stop(Hits);
    EXPECT_FALSE(mixer.isPlaying(Hits));
    heard(10);
    EXPECT_FALSE(mixer.isPlaying(Hits));
}

TEST_F(MixerTest, FadesOutWhenStopped) {
    Tone tone(1000, 20000);
    mixer.start(AudioSource::Music, tone.take, {});
    mixer.playOnce(AudioSource::Music, tone.take, 0.5f);
    heard(5);
    mixer.stop(AudioSource::Music);
    auto left = heard(500);
    for (size_t i = 1; i < left.size(); i++) ASSERT_LE(std::abs(left[i] - left[i - 1]), 200);
    EXPECT_EQ(left.back(), 0);
}

TEST_F(MixerTest, ResumesWhereItWasPaused) {
    Recording steps;
    steps.rate = Rate;
    for (int i = 0; i < 100; i++) steps.samples.push_back(int16_t(i * 100));
    Mixer::RecordingSlot take = &steps;
    mixer.start(Hits, take, {});
    heard(20);
    mixer.pause(Hits);
    heard(300);
    EXPECT_FALSE(mixer.isPlaying(Hits));
    mixer.resume(Hits);
    EXPECT_TRUE(mixer.isPlaying(Hits));
    heard(10); // skips the fade-in after the pause
    int at = heard(1)[0] / 100;
    EXPECT_GE(at, 30);
    EXPECT_LE(at, 40) << "20 frames before the pause, a few while it faded out, and 10 after it";

    heard(100);
    EXPECT_FALSE(mixer.isPlaying(Hits));
    mixer.resume(Hits);
    EXPECT_THAT(heard(3), ElementsAre(0, 100, 200)) << "a clip that has ended plays again";
}

TEST_F(MixerTest, WaitsForARecordingButNotLong) {
    Tone tone(50, 1000);
    Mixer::RecordingSlot music = nullptr, hit = nullptr;
    mixer.start(Else, music, {});
    mixer.playOnce(Hits, hit, 1);
    heard(300);
    EXPECT_TRUE(mixer.isPlaying(Else));
    EXPECT_FALSE(mixer.isPlaying(Hits)) << "a hit heard so late would belong to nothing";
    music = &tone.recording, hit = &tone.recording;
    EXPECT_EQ(heard(1)[0], 1000);
}

TEST_F(MixerTest, KeepsTheMusicIfTooManyClipsPlay) {
    Tone music(10000, 100), hit(9000, 100);
    mixer.start(AudioSource::Music, music.take, {});
    for (int i = 0; i < 500; i++) mixer.playOnce(Hits, hit.take, 1);
    heard(10);
    EXPECT_TRUE(mixer.isPlaying(AudioSource::Music));
    mixer.stop(Hits);
    heard(10);
    EXPECT_EQ(heard(1)[0], 100);
}

TEST_F(MixerTest, CanBeCalledWhileAnotherThreadMixes) {
    Tone tone(20, 100);
    std::atomic<bool> done = false;
    std::jthread machine([&] {
        std::vector<int16_t> both(64);
        while (!done) mixer.mix(both.data(), 32, Rate);
    });
    for (int i = 0; i < 20000; i++) {
        mixer.start(Hits, tone.take, {.loop = true});
        ASSERT_TRUE(mixer.isPlaying(Hits));
        mixer.stop(Hits);
        ASSERT_FALSE(mixer.isPlaying(Hits));
    }
    done = true;
}

} // namespace
