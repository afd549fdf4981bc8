#include "platform/Wav.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr int stepSizes[] = {
    7,    8,     9,     10,    11,    12,    13,    14,    16,    17,    19,    21,    23,    25,   28,
    31,   34,    37,    41,    45,    50,    55,    60,    66,    73,    80,    88,    97,    107,  118,
    130,  143,   157,   173,   190,   209,   230,   253,   279,   307,   337,   371,   408,   449,  494,
    544,  598,   658,   724,   796,   876,   963,   1060,  1166,  1282,  1411,  1552,  1707,  1878, 2066,
    2272, 2499,  2749,  3024,  3327,  3660,  4026,  4428,  4871,  5358,  5894,  6484,  7132,  7845, 8630,
    9493, 10442, 11487, 12635, 13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767};
constexpr int stepIndexChange[] = {-1, -1, -1, -1, 2, 4, 6, 8};

constexpr int Pcm = 1, Adpcm = 0x11;

unsigned readLittleEndian(std::string_view bytes, size_t at, size_t size) {
    unsigned value = 0;
    for (size_t i = 0; i < size; i++) value |= unsigned(uint8_t(bytes[at + i])) << (8 * i);
    return value;
}

/// Decodes blocks of IMA ADPCM. Each block begins with a header for each channel. After the headers, the
/// channels alternate every eight samples.
void decodeAdpcm(std::string_view data, size_t blockSize, Recording& into) {
    auto channels = size_t(into.channels);
    // Each channel has a header of four bytes: its first sample and its step index. Eight samples of a
    // channel also need four bytes.
    size_t headerSize = 4 * channels, groupSize = 4 * channels;
    for (size_t block = 0; block + headerSize <= data.size(); block += blockSize) {
        std::string_view bytes = data.substr(block, blockSize);
        AdpcmChannel channel[2]; // `readWav` accepts at most two channels
        constexpr int LastStepIndex = int(std::size(stepSizes)) - 1;
        for (size_t c = 0; c < channels; c++) {
            channel[c] = {int16_t(readLittleEndian(bytes, 4 * c, 2)),
                          std::min(LastStepIndex, int(uint8_t(bytes[4 * c + 2])))};
            into.samples.push_back(int16_t(channel[c].sample));
        }
        for (size_t group = headerSize; group + groupSize <= bytes.size(); group += groupSize)
            for (size_t i = 0; i < 8; i++)
                for (size_t c = 0; c < channels; c++) {
                    int twoCodes = uint8_t(bytes[group + 4 * c + i / 2]);
                    int code = i % 2 ? twoCodes >> 4 : twoCodes & 15;
                    into.samples.push_back(int16_t(channel[c].next(code)));
                }
    }
}

} // namespace

// The sample moves by an eighth of the current step. The lowest three bits of the code add a quarter, a half
// and a whole step to this. The fourth bit is the sign.
int AdpcmChannel::next(int code) {
    int step = stepSizes[stepIndex], moved = step >> 3;
    if (code & 1) moved += step >> 2;
    if (code & 2) moved += step >> 1;
    if (code & 4) moved += step;
    sample = std::clamp(code & 8 ? sample - moved : sample + moved, -32768, 32767);
    stepIndex = std::clamp(stepIndex + stepIndexChange[code & 7], 0, int(std::size(stepSizes)) - 1);
    return sample;
}

std::optional<Recording> readWav(std::string_view bytes) {
    if (bytes.size() < 12 || bytes.substr(0, 4) != "RIFF" || bytes.substr(8, 4) != "WAVE") return {};
    Recording recording;
    unsigned coding = 0, blockSize = 0, bits = 0;
    size_t frames = SIZE_MAX; // samples of each channel, from the chunk "fact"; by default, all are used
    // After a header of 12 bytes, the file consists of chunks: a name, the size of the data, and the data.
    for (size_t at = 12; at + 8 <= bytes.size();) {
        std::string_view name = bytes.substr(at, 4),
                         chunk = bytes.substr(at + 8, readLittleEndian(bytes, at + 4, 4));
        if (name == "fmt " && chunk.size() >= 16) {
            coding = readLittleEndian(chunk, 0, 2);
            recording.channels = int(readLittleEndian(chunk, 2, 2));
            recording.rate = int(readLittleEndian(chunk, 4, 4));
            blockSize = readLittleEndian(chunk, 12, 2);
            bits = readLittleEndian(chunk, 14, 2);
        } else if (name == "fact" && chunk.size() >= 4) {
            frames = readLittleEndian(chunk, 0, 4);
        } else if (name == "data") {
            bool isKnown = (coding == Pcm && bits == 16) || (coding == Adpcm && bits == 4 && blockSize > 8);
            if (!isKnown || recording.channels < 1 || recording.channels > 2 || recording.rate <= 0)
                return {};
            if (coding == Adpcm)
                decodeAdpcm(chunk, blockSize, recording);
            else
                for (size_t i = 0; i + 2 <= chunk.size(); i += 2)
                    recording.samples.push_back(int16_t(readLittleEndian(chunk, i, 2)));
            // The last block may contain padding. It is cut off, because a loop must end exactly where the
            // music ends.
            recording.samples.resize(std::min(frames, recording.frames()) * size_t(recording.channels));
            return recording;
        }
        at += 8 + chunk.size() + chunk.size() % 2; // chunks begin at even positions
    }
    return {};
}
