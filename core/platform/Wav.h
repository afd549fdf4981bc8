#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

/// A recorded sound: samples of one or two channels, interleaved.
struct Recording {
    int channels = 1;
    int rate = 44100;
    std::vector<int16_t> samples;

    size_t frames() const { return samples.size() / size_t(channels); }
};

/// Reads the bytes of a WAV file: 16-bit samples, or IMA ADPCM, which takes a quarter of the room.
/// Anything else, damaged files included, gives nothing.
std::optional<Recording> readWav(std::string_view bytes);

/// Follows one channel of IMA ADPCM: each code of four bits moves it to the next sample.
struct AdpcmChannel {
    int sample = 0;
    int pace = 0; ///< 0 to 88: how far a code moves

    int next(int code);
};
