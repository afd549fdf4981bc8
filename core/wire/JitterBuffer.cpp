#include "wire/JitterBuffer.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace {

constexpr size_t MostDelays = 400;
constexpr double PunctualShare = 0.95; ///< part of all frames that arrive before they are played
constexpr double ExtraDelay = 5;       ///< milliseconds added to the delay
/// If the frame numbers jump by more than this, the speaker has started a new stream or was away. The buffer
/// then starts again.
constexpr uint32_t LargestJump = 100;

bool isQuiet(std::span<const int16_t> sound) {
    return std::ranges::all_of(sound, [](int value) { return std::abs(value) < 300; });
}

} // namespace

void JitterBuffer::restart(uint32_t number) {
    frames.clear();
    seen.fill(0);
    delays.clear();
    next = number;
    isPlaying = false;
}

void JitterBuffer::addFrame(uint32_t number, std::string frame, double now) {
    if (delays.empty() || number + LargestJump < next || number > next + LargestJump) restart(number);
    if (std::exchange(seen[number % seen.size()], number + 1) == number + 1) return;
    delays.push_back(now - number * FrameMs);
    if (delays.size() > MostDelays) delays.pop_front();
    std::vector<double> sorted(delays.begin(), delays.end());
    auto latest = sorted.begin() + ptrdiff_t(double(sorted.size() - 1) * PunctualShare);
    std::ranges::nth_element(sorted, latest);
    playDelay = *latest + ExtraDelay;
    if (number >= next) frames[number] = std::move(frame);
}

void JitterBuffer::play(double now, std::span<int16_t> to) {
    double lateness = now - (next * FrameMs + playDelay);
    if (delays.empty() || (!isPlaying && lateness < 0)) {
        std::ranges::fill(to, 0);
        return;
    }
    isPlaying = true;
    // It is too early for the next frame, so generated sound fills this time.
    if (lateness < -FrameMs / 4) return decode(nullptr, to);
    playNext(to);
    // Playback is late, so skip quiet frames to catch up. If playback is very late, skip loud frames, too.
    for (; lateness > 1.5 * FrameMs && (lateness > 10 * FrameMs || isQuiet(to)) && !frames.empty();
         lateness -= FrameMs)
        playNext(to);
}

void JitterBuffer::playNext(std::span<int16_t> to) {
    auto frame = frames.extract(next);
    decode(frame ? &frame.mapped() : nullptr, to);
    ++next;
}
