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
    seenNumbers.fill(0);
    delays.clear();
    nextNumber = number;
    isPlaying = false;
}

void JitterBuffer::addFrame(uint32_t number, std::string frame, double now) {
    bool isNewStream =
        delays.empty() || number + LargestJump < nextNumber || number > nextNumber + LargestJump;
    if (isNewStream) restart(number);

    uint32_t& seenNumber = seenNumbers[number % seenNumbers.size()];
    bool isRepeated = seenNumber == number + 1; // stored plus 1, because 0 means that there is no number
    if (isRepeated) return;
    seenNumber = number + 1;

    // Set `playDelay` so that most frames arrive before they are played.
    delays.push_back(now - number * FrameMs); // time of arrival minus time of recording
    if (delays.size() > MostDelays) delays.pop_front();
    std::vector<double> sorted(delays.begin(), delays.end());
    auto latestPunctual = sorted.begin() + ptrdiff_t(double(sorted.size() - 1) * PunctualShare);
    std::ranges::nth_element(sorted, latestPunctual);
    playDelay = *latestPunctual + ExtraDelay;

    bool isInTime = number >= nextNumber;
    if (isInTime) frames[number] = std::move(frame);
}

void JitterBuffer::play(double now, std::span<int16_t> to) {
    double lateness = now - (nextNumber * FrameMs + playDelay);
    bool isWaitingForStart = delays.empty() || (!isPlaying && lateness < 0);
    if (isWaitingForStart) {
        std::ranges::fill(to, 0);
        return;
    }
    isPlaying = true;
    // It is too early for the next frame, so generated sound fills this time.
    if (lateness < -FrameMs / 4) return decode(/*frame=*/nullptr, to);
    playNext(to);
    // If playback is late, replace quiet frames by the next ones to catch up. If it is very late, replace
    // loud frames, too.
    while (lateness > 1.5 * FrameMs && !frames.empty()) {
        bool isVeryLate = lateness > 10 * FrameMs;
        if (!isVeryLate && !isQuiet(to)) break;
        playNext(to);
        lateness -= FrameMs;
    }
}

void JitterBuffer::playNext(std::span<int16_t> to) {
    auto frame = frames.extract(nextNumber);
    decode(frame ? &frame.mapped() : nullptr, to);
    ++nextNumber;
}
