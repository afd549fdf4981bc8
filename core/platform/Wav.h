#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

/// A sound recording. If it has two channels, their samples alternate.
struct Recording {
    int channels = 1;
    int rate = 44100;
    std::vector<int16_t> samples;

    size_t frames() const { return samples.size() / size_t(channels); }
};

/// Reads a WAV file with 16-bit samples, or with IMA ADPCM, which needs a quarter of the space. Returns
/// nothing for other formats and for damaged files.
std::optional<Recording> readWav(std::string_view bytes);

/// Decodes one channel of IMA ADPCM. Each code of four bits gives the next sample.
struct AdpcmChannel {
    int sample = 0;
    int stepIndex = 0; ///< step index from 0 to 88: how much a code changes the sample

    int next(int code);
};
