#include "Waves.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>
#include <stdexcept>
#include <string>

SoundRandom::SoundRandom(std::string_view clip)
    : Random(std::accumulate(clip.begin(), clip.end(), uint64_t(0xcbf29ce484222325),
                             [](uint64_t hash, char letter) {
                                 return (hash ^ uint8_t(letter)) * 0x100000001b3; // the hash function FNV-1a
                             })) {}

double noteHz(std::string_view note) {
    constexpr std::string_view Semitones = "C D EF G A B"; // the position of a letter is its distance from C
    size_t semitone = Semitones.find(note.at(0));
    if (semitone == std::string_view::npos) throw std::invalid_argument("no note: " + std::string(note));
    size_t octaveAt = 1;
    int accidental = 0;
    if (note.at(octaveAt) == '#') accidental = 1, octaveAt++;
    if (note.at(octaveAt) == 'b') accidental = -1, octaveAt++;
    int octave = note.at(octaveAt) - '0';

    constexpr int A4 = 9 + 12 * 4; // the note with 440 Hz, in semitones above C0
    double semitonesAboveA4 = double(semitone) + accidental + 12 * octave - A4;
    return 440 * std::exp2(semitonesAboveA4 / 12);
}

// Sounds

namespace {

struct ChannelGains {
    float left, right;
};

/// Divides a volume between the channels. The total power doesn't depend on `pan`.
ChannelGains channelGains(double gain, double pan) {
    double angle = (pan + 1) * Pi / 4; // from 0 for left to a right angle for right
    return {float(gain * std::cos(angle) * std::sqrt(2)), float(gain * std::sin(angle) * std::sqrt(2))};
}

void extend(Sound& sound, size_t size) {
    if (sound.size() < size) sound.left.resize(size), sound.right.resize(size);
}

} // namespace

void Sound::add(const Wave& wave, PannedMix mix) {
    auto start = size_t(std::max(0.0, mix.start) * SampleRate);
    extend(*this, start + wave.size());
    ChannelGains gains = channelGains(mix.gain, mix.pan);
    for (size_t i = 0; i < wave.size(); i++) {
        left[start + i] += gains.left * wave[i];
        right[start + i] += gains.right * wave[i];
    }
}

void Sound::add(const Sound& other, Mix mix) {
    auto start = size_t(std::max(0.0, mix.start) * SampleRate);
    extend(*this, start + other.size());
    for (size_t i = 0; i < other.size(); i++) {
        left[start + i] += float(mix.gain) * other.left[i];
        right[start + i] += float(mix.gain) * other.right[i];
    }
}

void Sound::addToLoop(const Wave& wave, PannedMix mix) {
    auto length = double(size());
    // A start before the loop's beginning is negative. It means a position near the loop's end.
    auto position = size_t(std::fmod(std::fmod(mix.start * SampleRate, length) + length, length));
    ChannelGains gains = channelGains(mix.gain, mix.pan);
    for (float sample : wave) {
        if (position >= size()) position = 0;
        left[position] += gains.left * sample;
        right[position] += gains.right * sample;
        position++;
    }
}

Sound silence(double seconds) {
    Wave channel(size_t(seconds * SampleRate));
    return {channel, channel};
}

Wave operator*(double gain, Wave wave) {
    for (float& sample : wave) sample *= float(gain);
    return wave;
}

Sound operator*(double gain, Sound sound) {
    sound.left = gain * std::move(sound.left);
    sound.right = gain * std::move(sound.right);
    return sound;
}

Wave operator+(Wave a, const Wave& b) {
    if (a.size() < b.size()) a.resize(b.size());
    for (size_t i = 0; i < b.size(); i++) a[i] += b[i];
    return a;
}

// Filters

// Two integrators in a feedback loop. The tangent corrects their frequency, which would be too low for high
// notes.
void Filter::tune(double hz) {
    double integratorGain = std::tan(Pi * std::clamp(hz, 10.0, 0.45 * SampleRate) / SampleRate);
    direct = 1 / (1 + integratorGain * (integratorGain + 1 / resonance));
    integrated = integratorGain * direct;
    integratedTwice = integratorGain * integrated;
}

// A state-variable filter: the first integrator gives the band-pass, and the second one gives the low-pass.
// The output of an integrator is the average of its old and its new state.
double Filter::operator()(double sample) {
    double change = sample - lowState;
    double band = direct * bandState + integrated * change;
    double low = lowState + integrated * bandState + integratedTwice * change;
    bandState = 2 * band - bandState;
    lowState = 2 * low - lowState;
    switch (kind) {
    case LowPass:
        return low;
    case BandPass:
        return band / resonance;
    default:
        return sample - band / resonance - low;
    }
}

Wave filtered(Wave wave, Filter::Kind kind, FilterTuning tuning) {
    Filter filter(kind, tuning);
    for (float& sample : wave) sample = float(filter(sample));
    return wave;
}

Sound filtered(Sound sound, Filter::Kind kind, FilterTuning tuning) {
    sound.left = filtered(std::move(sound.left), kind, tuning);
    sound.right = filtered(std::move(sound.right), kind, tuning);
    return sound;
}

// Reverb

namespace {

class DelayLine {
public:
    explicit DelayLine(double milliseconds) : samples(size_t(milliseconds * SampleRate / 1000)) {}
    size_t length() const { return samples.size(); }
    /// Returns the oldest sample.
    double read() const { return samples[oldest]; }
    /// Replaces the oldest sample by a new sample.
    void write(double sample) {
        samples[oldest] = float(sample);
        if (++oldest == samples.size()) oldest = 0;
    }
    /// An all-pass filter: spreads a sound in time, but keeps the volume of each frequency.
    double allPass(double sample) {
        constexpr double Feedback = 0.62;
        double delayed = read(), delayedNext = sample + Feedback * delayed;
        write(delayedNext);
        return delayed - Feedback * delayedNext;
    }

private:
    Wave samples;
    size_t oldest = 0;
};

constexpr size_t EchoCount = 16;
using Echoes = std::array<double, EchoCount>;

/// Mixes the echoes so that each echo feeds all others equally. This is a Hadamard transform: it replaces
/// pairs of echoes by their sum and their difference, at all distances that are powers of two.
Echoes mixedEqually(Echoes echoes) {
    for (size_t distance = 1; distance < EchoCount; distance *= 2)
        for (size_t group = 0; group < EchoCount; group += 2 * distance)
            for (size_t i = group; i < group + distance; i++) {
                double first = echoes[i], second = echoes[i + distance];
                echoes[i] = first + second;
                echoes[i + distance] = first - second;
            }
    return echoes;
}

/// Creates the reverb of a room. Short all-pass filters blur the sound. Then sixteen echoes feed each other.
class Reverb {
public:
    explicit Reverb(const Room& room) : damping(room.damping) {
        for (double milliseconds : {3.1, 4.7, 7.3, 11.9}) {
            blurLeft.emplace_back(milliseconds);
            blurRight.emplace_back(milliseconds * 1.07); // different channels make the room sound wide
        }
        for (size_t i = 0; i < EchoCount; i++) {
            delays.emplace_back(21.3 * std::pow(1.0987, double(i))); // from 21 to 87 milliseconds
            // Each echo is quieter than the one before, and has a thousandth of its volume after
            // `reverbSeconds`.
            double volume = std::pow(10, -3 * double(delays[i].length()) / SampleRate / room.reverbSeconds);
            feedback[i] = volume / std::sqrt(EchoCount); // `mixedEqually` amplifies by this root
        }
    }

    /// Takes the next sample of both channels, and replaces it by the next sample of the reverb.
    void process(double& left, double& right) {
        // Remove low frequencies, because their reverb would mask the music.
        left = lowCutLeft(left), right = lowCutRight(right);
        for (DelayLine& delay : blurLeft) left = delay.allPass(left);
        for (DelayLine& delay : blurRight) right = delay.allPass(right);

        double outLeft = 0, outRight = 0;
        for (size_t i = 0; i < EchoCount; i++) {
            muffled[i] += (1 - damping) * (delays[i].read() - muffled[i]);
            // Half of the echoes are inverted. Otherwise, both channels would sound similar.
            bool isRight = i % 2, isInverted = i % 4 >= 2;
            (isRight ? outRight : outLeft) += isInverted ? -muffled[i] : muffled[i];
        }
        Echoes mixed = mixedEqually(muffled);
        for (size_t i = 0; i < EchoCount; i++)
            delays[i].write(mixed[i] * feedback[i] + (i % 2 ? right : left));
        left = outLeft * 0.35, right = outRight * 0.35;
    }

private:
    double damping;
    Filter lowCutLeft{Filter::HighPass, {.hz = 200}}, lowCutRight{Filter::HighPass, {.hz = 200}};
    std::vector<DelayLine> blurLeft, blurRight, delays;
    Echoes feedback{};
    Echoes muffled{}; ///< the current sample of each echo, after a low-pass filter
};

} // namespace

Sound Room::reverb(const Sound& dry) const {
    double tail = isLoop ? 0 : 0.9 * reverbSeconds; // the rest is too quiet
    Sound wet = dry;
    extend(wet, dry.size() + size_t(tail * SampleRate));

    // A loop runs through the reverb twice, and the second result replaces the first. So the reverb of the
    // loop's end sounds at its start.
    int rounds = isLoop ? 2 : 1;
    Reverb reverb(*this);
    for (int round = 0; round < rounds; round++)
        for (size_t i = 0; i < wet.size(); i++) {
            double left = i < dry.size() ? dry.left[i] : 0, right = i < dry.size() ? dry.right[i] : 0;
            reverb.process(left, right);
            wet.left[i] = float(left), wet.right[i] = float(right);
        }
    return wet;
}

Sound withReverb(const Sound& dry, const Room& room, Mix reverbMix) {
    Sound both = dry;
    both.add(room.reverb(dry), reverbMix);
    return both;
}

// Finishing

namespace {

/// Returns the volume in a fade, from 0 at the first frame to 1 at the last frame.
float fadeGain(size_t frame, size_t length) {
    return float(0.5 - 0.5 * std::cos(Pi * double(frame) / double(length)));
}

} // namespace

void fadeIn(Sound& sound, double seconds) {
    auto length = std::min(size_t(seconds * SampleRate), sound.size());
    for (size_t i = 0; i < length; i++) {
        float gain = fadeGain(i, length);
        sound.left[i] *= gain, sound.right[i] *= gain;
    }
}

void fadeOut(Sound& sound, double seconds) {
    auto length = std::min(size_t(seconds * SampleRate), sound.size());
    for (size_t i = 0; i < length; i++) {
        size_t frame = sound.size() - 1 - i;
        float gain = fadeGain(i, length);
        sound.left[frame] *= gain, sound.right[frame] *= gain;
    }
}

void trimEnd(Sound& sound) {
    auto audible = float(peak(sound) * 0.003);
    size_t end = sound.size();
    while (end > 0 && std::abs(sound.left[end - 1]) < audible && std::abs(sound.right[end - 1]) < audible)
        end--;
    sound.left.resize(end), sound.right.resize(end);
    fadeOut(sound, std::min(0.06, sound.seconds() / 4));
}

namespace {

/// The weights of a low-pass filter: a sinc function, which fades out at a distance. The weights are computed
/// once, in small steps, because `std::sin` would be slow.
class LowPassKernel {
public:
    /// `cutoff` is the highest frequency that passes, relative to the highest frequency of the sample rate.
    explicit LowPassKernel(double cutoff) : cutoff(cutoff), weights(ZeroCrossings * Steps + 2) {
        for (size_t i = 0; i < weights.size(); i++) {
            double x = double(i) / Steps;
            double sinc = i == 0 ? 1 : std::sin(Pi * x) / (Pi * x);
            double fade = std::cos(Pi / 2 * std::min(1.0, x / ZeroCrossings));
            weights[i] = float(cutoff * sinc * fade * fade);
        }
    }
    /// Returns the number of frames on each side that have a weight.
    ptrdiff_t reach() const { return ptrdiff_t(ZeroCrossings / cutoff); }
    /// Returns the weight of a frame at this distance. Interpolates between two steps.
    double weight(double distance) const {
        double step = distance * cutoff * Steps;
        auto lower = size_t(step);
        return weights[lower] + (step - std::floor(step)) * (weights[lower + 1] - weights[lower]);
    }

private:
    static constexpr int ZeroCrossings = 32; ///< of the sinc function, on each side
    static constexpr int Steps = 512;        ///< between two zero crossings
    double cutoff;
    Wave weights;
};

} // namespace

Sound resampledLoop(const Sound& loop, size_t frames) {
    double ratio = double(loop.size()) / double(frames); // old frames for each new frame
    LowPassKernel kernel(0.95 / ratio); // removes frequencies that are too high for the new rate
    auto length = ptrdiff_t(loop.size());
    Sound out{Wave(frames), Wave(frames)};
    for (size_t frame = 0; frame < frames; frame++) {
        double position = double(frame) * ratio, left = 0, right = 0;
        ptrdiff_t first = ptrdiff_t(position) - kernel.reach() + 1,
                  last = ptrdiff_t(position) + kernel.reach();
        for (ptrdiff_t i = first; i <= last; i++) {
            double weight = kernel.weight(std::abs(position - double(i)));
            auto inLoop = size_t((i + length) % length); // continues at the other end of the loop
            left += weight * loop.left[inLoop];
            right += weight * loop.right[inLoop];
        }
        out.left[frame] = float(left), out.right[frame] = float(right);
    }
    return out;
}

namespace {

/// Weights frequencies like the human ear, as defined in ITU-R BS.1770: a high shelf filter, then a gentle
/// low cut.
class EarFilter {
public:
    EarFilter() {
        // The standard lists the coefficients for 48 kHz. These formulas give them for any sample rate.
        double k = std::tan(Pi * 1681.974450955533 / SampleRate), q = 0.7071752369554196;
        double high = std::pow(10, 3.999843853973347 / 20), mid = std::pow(high, 0.4996667741545416);
        double norm = 1 + k / q + k * k;
        shelf = {(high + mid * k / q + k * k) / norm, 2 * (k * k - high) / norm,
                 (high - mid * k / q + k * k) / norm, 2 * (k * k - 1) / norm, (1 - k / q + k * k) / norm};
        k = std::tan(Pi * 38.13547087602444 / SampleRate), q = 0.5003270373238773;
        norm = 1 + k / q + k * k;
        lowCut = {1, -2, 1, 2 * (k * k - 1) / norm, (1 - k / q + k * k) / norm};
    }
    double operator()(double sample) { return lowCut(shelf(sample)); }

private:
    /// A second-order filter, with the usual names of its coefficients.
    struct Biquad {
        double b0, b1, b2, a1, a2;
        double state1 = 0, state2 = 0;
        double operator()(double in) {
            double out = b0 * in + state1;
            state1 = b1 * in - a1 * out + state2;
            state2 = b2 * in - a2 * out;
            return out;
        }
    };
    Biquad shelf{}, lowCut{};
};

} // namespace

double loudness(const Sound& sound, LoudnessOf part) {
    EarFilter leftEar, rightEar;
    // A running sum, so that the energy of any section is a single subtraction.
    std::vector<double> energy(sound.size() + 1);
    for (size_t i = 0; i < sound.size(); i++) {
        double left = leftEar(sound.left[i]), right = rightEar(sound.right[i]);
        energy[i + 1] = energy[i] + left * left + right * right;
    }

    auto moment = size_t(0.3 * SampleRate);
    double power = 0;
    if (part == LoudnessOf::WholeSound)
        power = energy.back() / double(sound.size());
    else if (sound.size() < moment)
        power = energy.back() / double(moment);
    else
        for (size_t end = moment; end <= sound.size(); end++)
            power = std::max(power, (energy[end] - energy[end - moment]) / double(moment));
    return -0.691 + 10 * std::log10(std::max(power, 1e-12)); // the constant is part of the definition of LUFS
}

void limit(Sound& sound, double ceiling) {
    double knee = ceiling * 0.6; // the compression begins at this level
    for (Wave* wave : {&sound.left, &sound.right})
        for (float& sample : *wave) {
            double level = std::abs(double(sample));
            if (level <= knee) continue;
            // `tanh` stays below 1, so the result stays below `ceiling`.
            double compressed = knee + (ceiling - knee) * std::tanh((level - knee) / (ceiling - knee));
            sample = float(std::copysign(compressed, double(sample)));
        }
}

double peak(const Sound& sound) {
    float highest = 0;
    for (size_t i = 0; i < sound.size(); i++)
        highest = std::max({highest, std::abs(sound.left[i]), std::abs(sound.right[i])});
    return highest;
}
