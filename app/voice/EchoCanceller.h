#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

/// Removes noise and the sound of the loudspeaker from the microphone's recording. Uses the WebRTC library.
class EchoCanceller {
public:
    static constexpr int Rate = 48000; ///< sample rate of the cleaned sound
    static constexpr int ChunkMs = 10;

    EchoCanceller();
    ~EchoCanceller();

    /// Analyses sound that the loudspeaker will play in `latency` milliseconds. Call this with all sound.
    /// Left and right samples alternate.
    void addPlayed(std::span<const int16_t> samples, int rate, double latency);
    /// Removes echo and noise from 10 ms of the microphone's sound.
    std::span<const int16_t> clean(std::span<const int16_t> recorded);
    /// Returns the number of samples in 10 ms at this sample rate. `clean` needs exactly that many.
    static size_t chunkSize(int rate) { return size_t(rate / (1000 / ChunkMs)); }

private:
    struct Library;

    const std::unique_ptr<Library> library;
    std::vector<float> played; ///< samples that don't fill a part of 10 ms yet
    int playedRate = 0;
    double delay = 0;
    std::vector<float> input;
    std::vector<int16_t> output;
};
