#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

/// Takes out of the microphone's sound what the loudspeaker plays, and noise. The only file that knows the
/// library which does it.
class EchoCanceller {
public:
    static constexpr int Rate = 48000; ///< of what it gives
    static constexpr int PartMs = 10;

    EchoCanceller();
    ~EchoCanceller();

    /// What is about to be played, left and right in turn, and milliseconds until it is heard.
    void play(std::span<const int16_t> samples, int rate, double ahead);
    /// Gives 10 ms of the microphone as it should be heard.
    std::span<const int16_t> clean(std::span<const int16_t> heard);
    /// How many samples those are at the microphone's rate.
    static size_t partOf(int rate) { return size_t(rate / (1000 / PartMs)); }

private:
    struct Library;

    const std::unique_ptr<Library> library;
    std::vector<float> played; ///< of a part that isn't full yet
    int playedRate = 0;
    double delay = 0;
    std::vector<float> in;
    std::vector<int16_t> out;
};
