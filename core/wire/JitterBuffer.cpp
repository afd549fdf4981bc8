#include "wire/JitterBuffer.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace {

constexpr size_t Remembered = 400;
constexpr double InTime = 0.95; ///< part of all frames that arrive before they are played
constexpr double Reserve = 5;   ///< milliseconds added to the delay
/// If the frame numbers jump by more than this, the speaker has started a new stream or was away. The buffer
/// then starts again.
constexpr uint32_t Farthest = 100;

bool isQuiet(std::span<const int16_t> sound) {
    return std::ranges::all_of(sound, [](int value) { return std::abs(value) < 300; });
}

} // namespace

void JitterBuffer::restart(uint32_t number) {
    waiting.clear();
    seen.fill(0);
    ways.clear();
    next = number;
    isPlaying = false;
}

void JitterBuffer::arrive(uint32_t number, std::string frame, double now) {
    if (ways.empty() || number + Farthest < next || number > next + Farthest) restart(number);
    if (std::exchange(seen[number % seen.size()], number + 1) == number + 1) return;
    ways.push_back(now - number * FrameMs);
    if (ways.size() > Remembered) ways.pop_front();
    std::vector<double> sorted(ways.begin(), ways.end());
    auto late = sorted.begin() + ptrdiff_t(double(sorted.size() - 1) * InTime);
    std::ranges::nth_element(sorted, late);
    way = *late + Reserve;
    if (number >= next) waiting[number] = std::move(frame);
}

void JitterBuffer::play(double now, std::span<int16_t> to) {
    double behind = now - (next * FrameMs + way);
    if (ways.empty() || (!isPlaying && behind < 0)) {
        std::ranges::fill(to, 0);
        return;
    }
    isPlaying = true;
    // It is too early for the next frame, so generated sound fills this time.
    if (behind < -FrameMs / 4) return decode(nullptr, to);
    take(to);
    // Playback is late, so skip quiet frames to catch up. If playback is very late, skip loud frames, too.
    for (; behind > 1.5 * FrameMs && (behind > 10 * FrameMs || isQuiet(to)) && !waiting.empty();
         behind -= FrameMs)
        take(to);
}

void JitterBuffer::take(std::span<int16_t> to) {
    auto frame = waiting.extract(next);
    decode(frame ? &frame.mapped() : nullptr, to);
    ++next;
}
