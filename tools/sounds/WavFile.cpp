#include "WavFile.h"

#include "platform/Wav.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <stdexcept>
#include <string>

namespace {

using Samples = std::vector<int16_t>;

Samples to16Bits(const Wave& wave) {
    Samples samples;
    for (float sample : wave)
        samples.push_back(int16_t(std::lround(std::clamp(double(sample), -1.0, 1.0) * 32767)));
    return samples;
}

void appendLittleEndian(std::string& bytes, size_t value, int size) {
    for (int i = 0; i < size; i++) bytes.push_back(char(value >> (8 * i)));
}
void append16Bits(std::string& bytes, size_t value) { appendLittleEndian(bytes, value, 2); }
void append32Bits(std::string& bytes, size_t value) { appendLittleEndian(bytes, value, 4); }

/// Compresses one channel to ADPCM codes. Looks a few samples ahead, because each code also sets the step
/// size for the next one.
///
/// Chooses the codes so that the remaining noise has high frequencies, which people hardly hear (noise
/// shaping).
class AdpcmEncoder {
public:
    static constexpr int LookAhead = 6;

    /// Finds the best initial step size. Otherwise, a loud hit at the start of a clip would be distorted.
    explicit AdpcmEncoder(const Samples& samples) {
        double leastNoise = 1e300;
        int bestStepIndex = 0;
        for (int stepIndex = 0; stepIndex <= 88; stepIndex += 2) {
            AdpcmEncoder trial(AdpcmChannel{samples[0], stepIndex});
            double noise = 0;
            for (size_t i = 1; i < 24 && i + LookAhead <= samples.size(); i++) {
                trial.encode(&samples[i]);
                noise += trial.state.error * trial.state.error;
            }
            if (noise < leastNoise) leastNoise = noise, bestStepIndex = stepIndex;
        }
        state.decoder.stepIndex = bestStepIndex;
    }

    /// Begins a block, which stores its first sample without compression. Returns the step index for the
    /// block.
    int beginBlock(int16_t firstSample) {
        state.decoder.sample = firstSample;
        return state.decoder.stepIndex;
    }

    /// Returns the codes for eight samples, with four bits each. Also reads the next `LookAhead` samples.
    size_t encodeEight(const int16_t* samples) {
        size_t codes = 0;
        for (int i = 0; i < 8; i++) codes |= size_t(encode(&samples[i])) << (4 * i);
        return codes;
    }

private:
    struct State {
        AdpcmChannel decoder; ///< what the app will decode
        double error = 0;     ///< difference between the last decoded sample and the original

        State after(int code, int16_t original) const {
            State next = *this;
            next.error = next.decoder.next(code) - original;
            return next;
        }
    };
    State state;

    explicit AdpcmEncoder(AdpcmChannel decoder) : state{decoder} {}

    /// Returns the code for `samples[0]`. The samples after it influence the choice.
    int encode(const int16_t* samples) {
        int code = bestCode(state, samples, LookAhead).code;
        state = state.after(code, *samples);
        return code;
    }

    struct Choice {
        int code = 0;
        double noise = 1e300; ///< of this code and the best codes after it
    };

    /// Finds the code for `samples[0]` that gives the least noise in the next `depth` samples.
    static Choice bestCode(const State& state, const int16_t* samples, int depth) {
        if (depth == 0) return {.noise = 0};
        // An error that is followed by its opposite is a high frequency. So the next error should be the
        // opposite of most of the last error.
        double lastError = 0.8 * state.error;
        int nearest = nearestCode(state.decoder, *samples - lastError);
        Choice best;
        for (int code : {nearest, nearest - 1, nearest + 1}) {
            bool hasSameSign = (code & SignBit) == (nearest & SignBit);
            if (!hasSameSign) continue;
            State next = state.after(code, *samples);
            double audibleError = next.error + lastError, noise = audibleError * audibleError;
            if (noise < best.noise) noise += bestCode(next, samples + 1, depth - 1).noise;
            if (noise < best.noise) best = {code, noise};
        }
        return best;
    }

    /// Returns the code whose decoded sample is nearest to `sample`.
    static int nearestCode(const AdpcmChannel& decoder, double sample) {
        int sign = sample < decoder.sample ? SignBit : 0, nearest = 0;
        double leastDistance = 1e300;
        for (int code = sign; code < sign + 8; code++) {
            AdpcmChannel trial = decoder;
            double distance = std::abs(trial.next(code) - sample);
            if (distance < leastDistance) leastDistance = distance, nearest = code;
        }
        return nearest;
    }

    static constexpr int SignBit = 8; ///< the highest of a code's four bits
};

constexpr size_t AdpcmBlockBytes = 1024;  // for each channel
constexpr size_t AdpcmBlockFrames = 2041; // one in the header of four bytes, and two in each other byte

/// Compresses the channels to blocks. After the headers of a block, the channels alternate every eight
/// samples.
std::string adpcmBlocks(std::vector<Samples> channels) {
    std::vector<AdpcmEncoder> encoders(channels.begin(), channels.end());
    // Fill the last block with copies of the last sample. The encoders also read a few samples after the
    // block.
    size_t blocks = (channels[0].size() + AdpcmBlockFrames - 1) / AdpcmBlockFrames;
    for (Samples& channel : channels)
        channel.resize(blocks * AdpcmBlockFrames + AdpcmEncoder::LookAhead, channel.back());

    std::string bytes;
    for (size_t block = 0; block < blocks; block++) {
        size_t begin = block * AdpcmBlockFrames, end = begin + AdpcmBlockFrames;
        for (size_t c = 0; c < channels.size(); c++) {
            int16_t firstSample = channels[c][begin];
            append16Bits(bytes, uint16_t(firstSample));
            append16Bits(bytes, size_t(encoders[c].beginBlock(firstSample)));
        }
        for (size_t frame = begin + 1; frame < end; frame += 8)
            for (size_t c = 0; c < channels.size(); c++)
                append32Bits(bytes, encoders[c].encodeEight(&channels[c][frame]));
    }
    return bytes;
}

std::string uncompressed(const std::vector<Samples>& channels) {
    std::string bytes;
    for (size_t frame = 0; frame < channels[0].size(); frame++)
        for (const Samples& channel : channels) append16Bits(bytes, uint16_t(channel[frame]));
    return bytes;
}

/// WAV files consist of chunks: a name of four letters, the size of the content, and the content.
std::string chunk(const std::string& name, const std::string& content) {
    std::string bytes = name;
    append32Bits(bytes, content.size());
    return bytes + content;
}

/// Returns the content of the chunk that describes the format.
std::string formatContent(const WavFormat& format) {
    bool isAdpcm = format.encoding == WavFormat::Adpcm;
    auto channels = size_t(format.channels);
    size_t blockBytes = channels * (isAdpcm ? AdpcmBlockBytes : 2),
           blockFrames = isAdpcm ? AdpcmBlockFrames : 1;
    std::string bytes;
    append16Bits(bytes, isAdpcm ? 0x11 : 1); // the number of the encoding
    append16Bits(bytes, channels);
    append32Bits(bytes, size_t(format.sampleRate));
    append32Bits(bytes,
                 size_t(format.sampleRate * double(blockBytes) / double(blockFrames))); // bytes per second
    append16Bits(bytes, blockBytes);
    append16Bits(bytes, isAdpcm ? 4 : 16); // bits per sample
    if (isAdpcm) {
        append16Bits(bytes, 2); // the size of the next number
        append16Bits(bytes, blockFrames);
    }
    return bytes;
}

} // namespace

size_t writeWav(const std::filesystem::path& file, const Sound& sound, const WavFormat& format) {
    std::vector<Samples> channels = {to16Bits(sound.left)};
    if (format.channels == 2) channels.push_back(to16Bits(sound.right));

    std::string chunks = "WAVE" + chunk("fmt ", formatContent(format));
    if (format.encoding == WavFormat::Adpcm) {
        std::string frameCount; // without the copies at the end of the last block
        append32Bits(frameCount, sound.size());
        chunks += chunk("fact", frameCount) + chunk("data", adpcmBlocks(channels));
    } else {
        chunks += chunk("data", uncompressed(channels));
    }
    std::string bytes = chunk("RIFF", chunks);

    std::ofstream out(file, std::ios::binary);
    out << bytes;
    if (!out.flush()) throw std::runtime_error("can't write " + file.string());
    return bytes.size();
}
