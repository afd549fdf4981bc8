#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <span>
#include <string>

/// Plays a voice smoothly, although its frames arrive irregularly. The delay is as short as these frames
/// allow. Frames may be lost, repeated or reordered.
class JitterBuffer {
public:
    static constexpr double FrameMs = 20;
    /// Decodes a frame to sound. If `frame` is null, the frame was lost, and the decoder generates sound to
    /// replace it.
    using Decode = std::function<void(const std::string* frame, std::span<int16_t> to)>;

    explicit JitterBuffer(Decode decode) : decode(std::move(decode)) {}

    /// Adds a frame that has arrived. `now` is the current time in milliseconds.
    void addFrame(uint32_t number, std::string frame, double now);
    /// Writes the next 20 ms of sound to `to`.
    void play(double now, std::span<int16_t> to);

private:
    void playNext(std::span<int16_t> to);
    void restart(uint32_t number);

    const Decode decode;
    std::map<uint32_t, std::string> frames;
    std::array<uint32_t, 256> seenNumbers{}; ///< numbers of received frames, plus 1
    std::deque<double> delays; ///< delays of the latest frames: time of arrival minus time of recording
    double playDelay = 0;      ///< delay within which nearly all frames arrive
    uint32_t nextNumber = 0;
    bool isPlaying = false;
};
