#include "wire/JitterBuffer.h"

#include "platform/Random.h"

#include <gmock/gmock.h>

#include <vector>

namespace {

/// Simulates a voice that sends a numbered frame every 20 ms, with a pause after each second. Records what
/// the buffer plays.
struct Talk {
    struct Played {
        uint32_t number;
        double delay; ///< milliseconds since the frame was sent
    };

    JitterBuffer buffer{[this](auto* frame, auto to) {
        std::ranges::fill(to, int16_t(0));
        madeUp += !frame;
        if (!frame) return;
        auto number = uint32_t(std::stoul(*frame));
        played.push_back({number, now - number * JitterBuffer::FrameMs});
        if (number % 60 < 50) std::ranges::fill(to, int16_t(5000));
    }};
    double now = 0;
    std::multimap<double, uint32_t> onTheirWay;
    std::vector<Played> played;
    int madeUp = 0;

    void say(uint32_t number, double delay) {
        onTheirWay.emplace(number * JitterBuffer::FrameMs + delay, number);
    }
    void run(double seconds) {
        int16_t sound[4];
        for (double end = now + seconds * 1000; now < end; now += JitterBuffer::FrameMs) {
            while (!onTheirWay.empty() && onTheirWay.begin()->first <= now) {
                auto [at, number] = *onTheirWay.begin();
                buffer.addFrame(number, std::to_string(number), at);
                onTheirWay.erase(onTheirWay.begin());
            }
            buffer.play(now, sound);
        }
    }
    double latest(size_t count) const {
        double latest = 0;
        for (size_t i = played.size() - count; i < played.size(); ++i)
            latest = std::max(latest, played[i].delay);
        return latest;
    }
};

TEST(JitterBuffer, PlaysInOrderAndNoLaterThanNeeded) {
    struct Case {
        const char* name;
        double lost, doubled, jitter; ///< the jitter is added to a delay of 40 ms
        double mostDelay, mostMadeUp;
    };
    constexpr uint32_t Frames = 3000;
    for (auto& [name, lost, doubled, jitter, mostDelay, mostMadeUp] :
         {Case{"steady", 0, 0, 0, 65, 0}, Case{"lossy", 0.05, 0, 0, 65, 0.07},
          Case{"doubled", 0, 0.5, 10, 75, 0.04}, Case{"disordered", 0, 0.1, 100, 170, 0.07},
          Case{"bad", 0.05, 0.1, 100, 170, 0.12}}) {
        SCOPED_TRACE(name);
        Talk talk;
        Random random(3);
        for (uint32_t n = 0; n < Frames; ++n) {
            for (int copies = 1 + (random.uniform() < doubled); copies > 0; --copies)
                if (random.uniform() >= lost) talk.say(n, 40 + jitter * random.uniform());
        }
        talk.run(Frames * 0.02);
        EXPECT_TRUE(std::ranges::is_sorted(talk.played, std::less_equal(), &Talk::Played::number))
            << "each once, and in order";
        EXPECT_LE(talk.latest(2000), mostDelay);
        EXPECT_LE(talk.madeUp, Frames * mostMadeUp);
        EXPECT_GE(talk.played.size(), Frames * (0.99 - mostMadeUp));
    }
}

TEST(JitterBuffer, CatchesUpInPausesAfterAStall) {
    Talk talk;
    for (uint32_t n = 0; n < 3000; ++n) talk.say(n, n >= 500 && n < 525 ? 40 + (525 - n) * 20 : 40);
    talk.run(12);
    EXPECT_GT(talk.latest(50), 100) << "the buffer expects another stall";
    talk.run(45);
    EXPECT_LE(talk.latest(500), 90);
}

TEST(JitterBuffer, ContinuesAfterARestartOrALongPause) {
    Talk talk;
    for (uint32_t n = 0; n < 200; ++n) talk.say(n, 40);
    talk.run(5);
    for (uint32_t n : {0u, 1u, 2u}) talk.buffer.addFrame(n, std::to_string(n), talk.now + n * 20);
    talk.run(0.2);
    EXPECT_EQ(talk.played.back().number, 2);
    for (uint32_t n : {90'000u, 90'001u, 90'002u}) talk.buffer.addFrame(n, std::to_string(n), talk.now);
    talk.run(0.2);
    EXPECT_EQ(talk.played.back().number, 90'002);
    EXPECT_LT(talk.madeUp, 100);
}

} // namespace
