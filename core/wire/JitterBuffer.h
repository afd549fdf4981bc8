#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <span>
#include <string>

/// Plays a voice at the pace at which it was said, as late as its frames make necessary and no later. They
/// may be lost, doubled and out of order.
class JitterBuffer {
public:
    static constexpr double FrameMs = 20;
    /// Turns a frame into sound. Null: it is lost, and something has to be made up.
    using Decode = std::function<void(const std::string* frame, std::span<int16_t> to)>;

    explicit JitterBuffer(Decode decode) : decode(std::move(decode)) {}

    /// `now` counts milliseconds.
    void arrive(uint32_t number, std::string frame, double now);
    /// The next 20 ms.
    void play(double now, std::span<int16_t> to);

private:
    void take(std::span<int16_t> to);
    void restart(uint32_t number);

    const Decode decode;
    std::map<uint32_t, std::string> waiting;
    std::array<uint32_t, 256> seen{}; ///< numbers, counted from 1
    std::deque<double> ways;          ///< of the latest frames: when each came, less when it was said
    double way = 0;                   ///< that nearly all of them keep to
    uint32_t next = 0;
    bool isPlaying = false;
};
