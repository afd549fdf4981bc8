#include "wire/JitterBuffer.h"

#include "platform/Random.h"

#include <gmock/gmock.h>

#include <vector>

namespace {

constexpr int FramesPerSecond = int(1000 / JitterBuffer::FrameMs);

/// Simulates a player who speaks, and a player who listens through a `JitterBuffer`. The speaker sends a
/// numbered frame every 20 ms, and is silent for 10 frames after each second.
struct VoiceCall {
    struct PlayedFrame {
        uint32_t number;
        double delay; ///< milliseconds since the frame was sent
    };

    JitterBuffer buffer{[this](const std::string* frame, auto sound) {
        std::ranges::fill(sound, int16_t(0));
        replacedFrames += !frame;
        if (!frame) return;
        auto number = uint32_t(std::stoul(*frame));
        played.push_back({number, now - number * JitterBuffer::FrameMs});
        bool isSpeaking = number % (FramesPerSecond + 10) < FramesPerSecond;
        if (isSpeaking) std::ranges::fill(sound, int16_t(5000));
    }};
    double now = 0;                             ///< in milliseconds
    std::multimap<double, uint32_t> sentFrames; ///< frames that haven't arrived yet, by their time of arrival
    std::vector<PlayedFrame> played;
    int replacedFrames = 0; ///< frames that were missing when they should have been played

    /// Sends a frame that arrives after `delay` milliseconds.
    void sendFrame(uint32_t number, double delay) {
        sentFrames.emplace(number * JitterBuffer::FrameMs + delay, number);
    }
    void listen(double seconds) {
        int16_t sound[4];
        for (double end = now + seconds * 1000; now < end; now += JitterBuffer::FrameMs) {
            while (!sentFrames.empty() && sentFrames.begin()->first <= now) {
                auto [arrival, number] = *sentFrames.begin();
                buffer.addFrame(number, std::to_string(number), arrival);
                sentFrames.erase(sentFrames.begin());
            }
            buffer.play(now, sound);
        }
    }
    /// Returns the longest delay of the last `count` frames that were played.
    double longestDelay(size_t count) const {
        double longest = 0;
        for (size_t i = played.size() - count; i < played.size(); ++i)
            longest = std::max(longest, played[i].delay);
        return longest;
    }
};

constexpr double NetworkDelay = 40; ///< of frames that aren't delayed further, in milliseconds

TEST(JitterBuffer, PlaysInOrderAndNoLaterThanNeeded) {
    const struct {
        const char* name;
        double lost, repeated; ///< shares of all frames
        double jitter;         ///< the greatest additional delay in milliseconds
        double maxDelay;       ///< `NetworkDelay`, the jitter, and up to 30 ms in the buffer
        double maxMissing;     ///< share of the frames that are lost, or arrive too late
    } cases[] = {
        {.name = "good", .maxDelay = 65, .maxMissing = 0},
        {.name = "loses frames", .lost = 0.05, .maxDelay = 65, .maxMissing = 0.07},
        {.name = "repeats frames", .repeated = 0.5, .jitter = 10, .maxDelay = 75, .maxMissing = 0.04},
        {.name = "reorders frames", .repeated = 0.1, .jitter = 100, .maxDelay = 170, .maxMissing = 0.07},
        {.name = "bad", .lost = 0.05, .repeated = 0.1, .jitter = 100, .maxDelay = 170, .maxMissing = 0.12},
    };
    constexpr uint32_t Frames = 3000;
    for (auto& c : cases) {
        SCOPED_TRACE(c.name);
        VoiceCall call;
        Random random(3);
        for (uint32_t number = 0; number < Frames; ++number)
            for (int copies = 1 + (random.uniform() < c.repeated); copies > 0; --copies)
                if (random.uniform() >= c.lost)
                    call.sendFrame(number, NetworkDelay + c.jitter * random.uniform());
        call.listen(double(Frames) / FramesPerSecond);

        EXPECT_TRUE(std::ranges::is_sorted(call.played, std::less_equal(), &VoiceCall::PlayedFrame::number))
            << "each frame is played once, and in order";
        EXPECT_LE(call.longestDelay(2000), c.maxDelay);
        EXPECT_LE(call.replacedFrames, Frames * c.maxMissing);
        EXPECT_GE(call.played.size(), Frames * (0.99 - c.maxMissing));
    }
}

// After 10 seconds, the network stops for half a second. Then all frames of this time arrive together.
TEST(JitterBuffer, CatchesUpInPausesAfterAStall) {
    VoiceCall call;
    constexpr uint32_t StallBegin = 500, StallEnd = 525;
    for (uint32_t number = 0; number < 3000; ++number) {
        bool isStalled = number >= StallBegin && number < StallEnd;
        call.sendFrame(number, NetworkDelay + (isStalled ? (StallEnd - number) * JitterBuffer::FrameMs : 0));
    }
    call.listen(12);
    EXPECT_GT(call.longestDelay(50), 100) << "the buffer is prepared for another stall";
    call.listen(45);
    EXPECT_LE(call.longestDelay(500), 90) << "the buffer has shortened the pauses between the words";
}

TEST(JitterBuffer, ContinuesAfterARestartOrALongPause) {
    VoiceCall call;
    for (uint32_t number = 0; number < 200; ++number) call.sendFrame(number, NetworkDelay);
    call.listen(5);

    // The speaker's app has restarted, so the numbers begin at 0 again.
    for (uint32_t number : {0u, 1u, 2u})
        call.buffer.addFrame(number, std::to_string(number), call.now + number * JitterBuffer::FrameMs);
    call.listen(0.2);
    EXPECT_EQ(call.played.back().number, 2);

    // The speaker was silent for half an hour.
    for (uint32_t number : {90'000u, 90'001u, 90'002u})
        call.buffer.addFrame(number, std::to_string(number), call.now);
    call.listen(0.2);
    EXPECT_EQ(call.played.back().number, 90'002);
    EXPECT_LT(call.replacedFrames, 100) << "the half hour isn't filled with 90,000 replaced frames";
}

} // namespace
