#include "WavFile.h"

#include "platform/Wav.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <fstream>

namespace {

using Samples = std::vector<int16_t>;

Samples rounded(const Wave& wave) {
    Samples samples;
    for (float sample : wave)
        samples.push_back(int16_t(std::lround(std::clamp(double(sample), -1.0, 1.0) * 32767)));
    return samples;
}

class Bytes {
public:
    void text(std::string_view letters) { bytes.append(letters); }
    void number(size_t value, int size) {
        for (int i = 0; i < size; i++) bytes.push_back(char(value >> (8 * i)));
    }
    std::string bytes;
};

/// Compresses one channel to ADPCM codes. Looks a few samples ahead, because each code also sets the step
/// size for the next one.
///
/// Chooses the codes so that the remaining noise has high frequencies, which people hardly hear (noise
/// shaping).
class Packer {
public:
    AdpcmChannel channel;
    static constexpr int Ahead = 6;

    /// Finds the best initial step size. Otherwise, a loud hit at the start of a clip would be distorted.
    void begin(const Samples& samples) {
        double least = 1e300;
        int best = 0;
        for (int pace = 0; pace <= 88; pace += 2) {
            Packer tried;
            tried.channel = {samples[0], pace};
            double noise = 0;
            for (size_t i = 1; i < 24 && i + Ahead <= samples.size(); i++) {
                tried.next(&samples[i]);
                noise += tried.error * tried.error;
            }
            if (noise < least) least = noise, best = pace;
        }
        channel.stepIndex = best;
    }

    /// Returns the code for `samples[0]`. Also reads the samples after it, `Ahead` samples in total.
    int next(const int16_t* samples) {
        int code = 0;
        search({channel, error}, samples, Ahead, &code);
        error = channel.next(code) - *samples;
        return code;
    }

private:
    double error = 0;

    struct State {
        AdpcmChannel channel;
        double error;
    };

    static double search(const State& from, const int16_t* samples, int depth, int* found = nullptr) {
        if (depth == 0) return 0;
        constexpr double before = 0.8;
        int near = nearest(from.channel, *samples - before * from.error);
        double least = 1e300;
        for (int code : {near, near - 1, near + 1}) {
            // Try only codes with the same sign as `near`. Bit 3 is the sign.
            if ((code & 8) != (near & 8) || code < 0) continue;
            State tried = from;
            tried.error = tried.channel.next(code) - *samples;
            double heard = tried.error + before * from.error, noise = heard * heard;
            if (noise < least) noise += search(tried, samples + 1, depth - 1);
            if (noise >= least) continue;
            least = noise;
            if (found) *found = code;
        }
        return least;
    }

    static int nearest(const AdpcmChannel& from, double sample) {
        int best = 0, sign = sample < from.sample ? 8 : 0;
        double least = 1e300;
        for (int code = sign; code < sign + 8; code++) {
            AdpcmChannel tried = from;
            double off = std::abs(tried.next(code) - sample);
            if (off < least) least = off, best = code;
        }
        return best;
    }
};

std::string packed(const std::vector<Samples>& channels, size_t blockFrames) {
    Bytes out;
    std::vector<Packer> packers(channels.size());
    for (size_t c = 0; c < channels.size(); c++) packers[c].begin(channels[c]);
    size_t frames = channels[0].size();
    auto at = [&](size_t c, size_t frame) { return channels[c][std::min(frame, frames - 1)]; };
    for (size_t block = 0; block < frames; block += blockFrames) {
        for (size_t c = 0; c < channels.size(); c++) {
            packers[c].channel.sample = at(c, block);
            out.number(uint16_t(at(c, block)), 2);
            out.number(size_t(packers[c].channel.stepIndex), 2);
        }
        for (size_t group = block + 1; group < block + blockFrames; group += 8)
            for (size_t c = 0; c < channels.size(); c++) {
                std::array<int16_t, 8 + Packer::Ahead> next;
                for (size_t i = 0; i < next.size(); i++) next[i] = at(c, group + i);
                size_t codes = 0;
                for (size_t i = 0; i < 8; i++) codes |= size_t(packers[c].next(&next[i])) << (4 * i);
                out.number(codes, 4);
            }
    }
    return out.bytes;
}

} // namespace

size_t writeWav(const std::filesystem::path& file, const Sound& sound, int channels, Encoding packing,
                double rate) {
    std::vector<Samples> samples = {rounded(sound.left)};
    if (channels == 2) samples.push_back(rounded(sound.right));
    auto count = size_t(channels), frames = sound.size();
    bool adpcm = packing == Encoding::Adpcm;
    constexpr size_t blockFrames = 2041; // a block has 1024 bytes for each channel

    Bytes data;
    if (adpcm)
        data.bytes = packed(samples, blockFrames);
    else
        for (size_t i = 0; i < frames; i++)
            for (size_t c = 0; c < count; c++) data.number(uint16_t(samples[c][i]), 2);

    Bytes head;
    size_t formatSize = adpcm ? 20 : 16, factSize = adpcm ? 12 : 0;
    head.text("RIFF");
    head.number(4 + 8 + formatSize + factSize + 8 + data.bytes.size(), 4);
    head.text("WAVEfmt ");
    head.number(formatSize, 4);
    head.number(adpcm ? 0x11 : 1, 2);
    head.number(count, 2);
    head.number(size_t(rate), 4);
    head.number(adpcm ? size_t(rate * 1024 * double(count) / blockFrames) : size_t(rate) * count * 2, 4);
    head.number(adpcm ? 1024 * count : 2 * count, 2);
    head.number(adpcm ? 4 : 16, 2);
    if (adpcm) {
        head.number(2, 2);
        head.number(blockFrames, 2);
        head.text("fact");
        head.number(4, 4);
        head.number(frames, 4);
    }
    head.text("data");
    head.number(data.bytes.size(), 4);

    std::ofstream out(file, std::ios::binary);
    out << head.bytes << data.bytes;
    if (!out.flush()) throw std::runtime_error("can't write " + file.string());
    return head.bytes.size() + data.bytes.size();
}
