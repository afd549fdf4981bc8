#pragma once

#include "Waves.h"

#include <filesystem>

/// Short clips keep all of their 16 bits. Long ones are packed into a quarter of the room.
enum class Packing { None, Adpcm };

/// Writes a WAV file of one channel, the left, or of both, and answers its size.
size_t writeWav(const std::filesystem::path& file, const Sound& sound, int channels, Packing packing,
                double rate = Rate);
