/*
 * Checks the samples that a Mixer produces for clips on several sources. Sound advances only when
 * mix() is called, which play() does for a given number of frames, so the tests can start, stop or
 * pause at an exact frame. Most clips have constant samples, whose sum shows which of them are
 * playing.
 */
#include "platform/Mixer.h"

#include <gmock/gmock.h>

#include <cmath>
#include <thread>

using testing::ElementsAre;

namespace {

constexpr int Rate = 1000; // so one audio frame is one millisecond
constexpr AudioSource Hits = AudioSource::MatchHits, Match = AudioSource::Match, Music = AudioSource::Music;

struct MixerTest : testing::Test {
    Mixer mixer;

    /// Plays this many audio frames, and returns the samples of the left loudspeaker.
    std::vector<int> play(size_t frames) {
        // Left and right samples alternate, so a frame takes two elements and the left ones are at
        // even indices.
        std::vector<int16_t> leftAndRight(2 * frames);
        mixer.mix(leftAndRight.data(), frames, Rate);
        std::vector<int> left;
        for (size_t i = 0; i < frames; i++) left.push_back(leftAndRight[2 * i]);
        return left;
    }
};

struct Clip {
    Recording recording;
    // Points into this same object, so a copied Clip would still refer to the recording of the
    // original.
    Mixer::RecordingSlot slot = &recording;
    Clip(std::vector<int16_t> samples, int rate = Rate) {
        recording.rate = rate;
        recording.samples = std::move(samples);
    }
};

/// A clip whose samples all have the same value.
struct ConstantClip : Clip {
    ConstantClip(size_t frames, int sample, int rate = Rate)
        : Clip(std::vector<int16_t>(frames, int16_t(sample)), rate) {}
};

/// Returns the largest difference between neighbouring samples. Players hear a large one as a click.
int largestJump(const std::vector<int>& samples) {
    int largest = 0;
    for (size_t i = 1; i < samples.size(); i++)
        largest = std::max(largest, std::abs(samples[i] - samples[i - 1]));
    return largest;
}

TEST_F(MixerTest, AddsClipsThatPlayAtTheSameTime) {
    ConstantClip longClip(6, 1000), shortClip(3, 4000);
    mixer.start(Hits, longClip.slot, {});
    mixer.playOnce(Hits, shortClip.slot, 0.5f);
    mixer.playOnce(Match, shortClip.slot, 1);
    // 1000 + 2000 + 4000 = 7000 for the three frames of the short clip. Then the long one plays
    // alone until its sixth frame.
    const int all = 1000 + 4000 / 2 + 4000;
    EXPECT_THAT(play(8), ElementsAre(all, all, all, 1000, 1000, 1000, 0, 0));
    EXPECT_FALSE(mixer.isPlaying(Hits));
}

TEST_F(MixerTest, PlaysAtTheDevicesRateAndAtAnyPitch) {
    ConstantClip clip(4, 1000, Rate / 2); // lasts 8 frames, because the device has twice the clip's rate
    mixer.start(Hits, clip.slot, {});
    play(7);
    EXPECT_TRUE(mixer.isPlaying(Hits));
    play(2);
    EXPECT_FALSE(mixer.isPlaying(Hits));

    // At four times the pitch, the 8 frames shrink to 2.
    mixer.start(Hits, clip.slot, {.pitch = 4}); // lasts 2 frames
    play(3);
    EXPECT_FALSE(mixer.isPlaying(Hits));
}

TEST_F(MixerTest, LoopsWithoutASeam) {
    std::vector<int16_t> wave;
    // One full period in 40 samples, so the end fits the start. The steepest step is 9000 * 2π /
    // 40, about 1414, and at a pitch of 0.7 about 990.
    for (int i = 0; i < 40; i++) wave.push_back(int16_t(9000 * std::sin(2 * 3.14159265 * i / 40)));
    Clip clip(wave);
    mixer.start(Hits, clip.slot, {.loop = true, .pitch = 0.7f});
    play(20); // skips the fade-in
    EXPECT_LE(largestJump(play(400)), 1000) << "the steepest step of the wave itself is 990";
}

TEST_F(MixerTest, IsPlayingIsCorrectBeforeTheNextSamples) {
    ConstantClip clip(100, 1000);
    EXPECT_FALSE(mixer.isPlaying(Hits));
    mixer.playOnce(Hits, clip.slot, 1);
    EXPECT_TRUE(mixer.isPlaying(Hits));
    EXPECT_FALSE(mixer.isPlaying(Match));
    play(10);
    EXPECT_TRUE(mixer.isPlaying(Hits));

    // isPlaying() has to follow start and stop at once, although nothing has been mixed in
    // between.
    mixer.stop(Hits);
    EXPECT_FALSE(mixer.isPlaying(Hits));
    play(10);
    EXPECT_FALSE(mixer.isPlaying(Hits));
}

TEST_F(MixerTest, FadesOutWhenStopped) {
    ConstantClip clip(1000, 20000);
    mixer.start(Music, clip.slot, {});
    // Together with the clip above, this gives 20,000 + 10,000 = 30,000. With steps of at most
    // 200, the fade takes 150 frames or more, and 500 leave enough time for it.
    mixer.playOnce(Music, clip.slot, 0.5f);
    play(5);
    mixer.stop(Music);
    auto samples = play(500);
    EXPECT_LE(largestJump(samples), 200) << "without a fade, the jump would be 30,000";
    EXPECT_EQ(samples.back(), 0);
}

TEST_F(MixerTest, ResumesWhereItWasPaused) {
    std::vector<int16_t> numberedSamples; // each sample is 100 times its position
    for (int i = 0; i < 100; i++) numberedSamples.push_back(int16_t(i * 100));
    Clip clip(numberedSamples);
    mixer.start(Hits, clip.slot, {});
    play(20);
    mixer.pause(Hits);
    // The position must not advance during these 300 frames, apart from the short fade-out. The
    // clip has only 100 samples and would otherwise have ended.
    play(300);
    EXPECT_FALSE(mixer.isPlaying(Hits));
    mixer.resume(Hits);
    EXPECT_TRUE(mixer.isPlaying(Hits));
    play(10); // skips the fade-in after the pause
    int position = play(1)[0] / 100;
    EXPECT_GE(position, 30);
    EXPECT_LE(position, 40) << "20 frames before the pause, a few while it faded out, and 10 after it";

    play(100);
    EXPECT_FALSE(mixer.isPlaying(Hits));
    mixer.resume(Hits);
    EXPECT_THAT(play(3), ElementsAre(0, 100, 200)) << "a clip that has ended plays again";
}

TEST_F(MixerTest, OnlyMainClipsWaitLongForTheirRecording) {
    ConstantClip clip(50, 1000);
    Mixer::RecordingSlot mainClip = nullptr, hit = nullptr; // both files are still being loaded
    mixer.start(Match, mainClip, {});
    mixer.playOnce(Hits, hit, 1);
    play(300);
    EXPECT_TRUE(mixer.isPlaying(Match));
    EXPECT_FALSE(mixer.isPlaying(Hits)) << "so long after the hit, its sound would confuse players";

    // Fills the slots only after the clips were started. The mixer looks at a slot again while it
    // waits, so the slot must exist as long as its clip may play.
    mainClip = &clip.recording, hit = &clip.recording;
    // If the hit played too, the sum would be 2000.
    EXPECT_EQ(play(1)[0], 1000) << "only the main clip plays";
}

TEST_F(MixerTest, KeepsTheMusicIfTooManyClipsPlay) {
    ConstantClip music(10000, 100), hit(9000, 100);
    mixer.start(Music, music.slot, {});
    // The music is the oldest clip here, and must not be the one that gives way to newer ones.
    for (int i = 0; i < 500; i++) mixer.playOnce(Hits, hit.slot, 1);
    play(10);
    EXPECT_TRUE(mixer.isPlaying(Music));
    mixer.stop(Hits);
    play(10);
    EXPECT_EQ(play(1)[0], 100) << "only the music still plays";
}

TEST_F(MixerTest, CanBeCalledWhileAnotherThreadMixes) {
    ConstantClip clip(20, 100);
    // Declared before the thread, whose destructor waits for it to end, so the flag exists as long
    // as the thread reads it.
    std::atomic<bool> isDone = false;
    std::jthread audioThread([&] {
        std::vector<int16_t> leftAndRight(64);
        while (!isDone) mixer.mix(leftAndRight.data(), 32, Rate);
    });
    for (int i = 0; i < 20000; i++) {
        mixer.start(Hits, clip.slot, {.loop = true});
        // The answer must match the last call on this thread, whatever the audio thread is mixing
        // at that moment.
        ASSERT_TRUE(mixer.isPlaying(Hits));
        mixer.stop(Hits);
        ASSERT_FALSE(mixer.isPlaying(Hits));
    }
    isDone = true;
}

} // namespace
