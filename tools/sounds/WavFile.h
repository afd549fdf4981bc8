#pragma once

#include "Waves.h"

#include <filesystem>

struct WavFormat {
    int channels; ///< with one channel, the file has only the left channel of the sound
    /// Short clips have samples of 16 bits. `Adpcm` compresses long clips to a quarter of this size.
    enum Encoding { Uncompressed, Adpcm } encoding;
    double sampleRate = SampleRate;
};

/// Writes a WAV file and returns its size.
size_t writeWav(const std::filesystem::path& file, const Sound& sound, const WavFormat& format);
