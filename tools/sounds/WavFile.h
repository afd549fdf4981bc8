#pragma once

#include "Waves.h"

#include <filesystem>

/// How samples are stored: short clips with 16 bits, and long clips compressed to a quarter of the size.
enum class Encoding { None, Adpcm };

/// Writes a WAV file and returns its size. If `channels` is 1, the file has only the left channel.
size_t writeWav(const std::filesystem::path& file, const Sound& sound, int channels, Encoding packing,
                double rate = SampleRate);
