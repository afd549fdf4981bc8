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
    constexpr std::string_view steps = "C D EF G A B";
    size_t step = steps.find(note.at(0));
    if (step == std::string_view::npos) throw std::invalid_argument("no note: " + std::string(note));
    size_t next = 1;
    int sharp = 0;
    if (note.at(next) == '#') sharp = 1, next++;
    if (note.at(next) == 'b') sharp = -1, next++;
    int octave = note.at(next) - '0';
    return 440 * semitones(double(step) + sharp + 12 * (octave - 4) - 9);
}

// Sounds

namespace {

struct Gains {
    float left, right;
    Gains(double gain, double pan)
        : left(float(gain * std::cos((pan + 1) * Pi / 4) * std::sqrt(2))),
          right(float(gain * std::sin((pan + 1) * Pi / 4) * std::sqrt(2))) {}
};

} // namespace

void Sound::add(const Wave& wave, double at, double gain, double pan) {
    auto from = size_t(std::max(0.0, at) * SampleRate);
    if (size() < from + wave.size()) left.resize(from + wave.size()), right.resize(left.size());
    Gains by(gain, pan);
    for (size_t i = 0; i < wave.size(); i++) {
        left[from + i] += by.left * wave[i];
        right[from + i] += by.right * wave[i];
    }
}

void Sound::add(const Sound& other, double at, double gain) {
    auto from = size_t(std::max(0.0, at) * SampleRate);
    if (size() < from + other.size()) left.resize(from + other.size()), right.resize(left.size());
    for (size_t i = 0; i < other.size(); i++) {
        left[from + i] += float(gain) * other.left[i];
        right[from + i] += float(gain) * other.right[i];
    }
}

void Sound::addToLoop(const Wave& wave, double at, double gain, double pan) {
    auto length = double(size());
    auto to = size_t(std::fmod(std::fmod(at * SampleRate, length) + length, length));
    Gains by(gain, pan);
    for (float sample : wave) {
        if (to >= size()) to = 0;
        left[to] += by.left * sample;
        right[to++] += by.right * sample;
    }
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

void Filter::tune(double frequency) {
    g = std::tan(Pi * std::clamp(frequency, 10.0, 0.45 * SampleRate) / SampleRate);
    a1 = 1 / (1 + g * (g + 1 / resonance));
    a2 = g * a1;
    a3 = g * a2;
}

double Filter::operator()(double in) {
    double v3 = in - s2, v1 = a1 * s1 + a2 * v3, v2 = s2 + a2 * s1 + a3 * v3;
    s1 = 2 * v1 - s1;
    s2 = 2 * v2 - s2;
    switch (kind) {
    case Low:
        return v2;
    case Band:
        return v1 / resonance;
    default:
        return in - v1 / resonance - v2;
    }
}

Wave filtered(Wave wave, Filter::Kind kind, double frequency, double resonance) {
    Filter filter(kind, frequency, resonance);
    for (float& sample : wave) sample = float(filter(sample));
    return wave;
}

Sound filtered(Sound sound, Filter::Kind kind, double frequency, double resonance) {
    sound.left = filtered(std::move(sound.left), kind, frequency, resonance);
    sound.right = filtered(std::move(sound.right), kind, frequency, resonance);
    return sound;
}

// Reverb: a few short echoes blur the attack, then sixteen echoes feed each other

namespace {

class Echo {
public:
    explicit Echo(double milliseconds) : line(size_t(milliseconds * SampleRate / 1000)) {}
    size_t length() const { return line.size(); }
    double out() const { return line[at]; }
    void in(double sample) {
        line[at] = float(sample);
        if (++at == line.size()) at = 0;
    }
    /// An all-pass filter: spreads a sound in time, but keeps the volume of each frequency.
    double blur(double sample) {
        double delayed = out(), fed = sample + 0.62 * delayed;
        in(fed);
        return delayed - 0.62 * fed;
    }

private:
    Wave line;
    size_t at = 0;
};

} // namespace

Sound Room::operator()(const Sound& dry) const {
    constexpr size_t Echoes = 16;
    std::vector<Echo> blurLeft, blurRight, echoes;
    for (double ms : {3.1, 4.7, 7.3, 11.9}) blurLeft.emplace_back(ms), blurRight.emplace_back(ms * 1.07);
    std::array<double, Echoes> keep{}, muffled{};
    for (size_t i = 0; i < Echoes; i++) {
        echoes.emplace_back(21.3 * std::pow(1.0987, double(i)));
        keep[i] = std::pow(10, -3 * double(echoes[i].length()) / SampleRate / seconds) / std::sqrt(Echoes);
    }
    size_t tail = loop ? 0 : size_t(seconds * 0.9 * SampleRate), length = dry.size() + tail;
    Sound wet;
    wet.left.resize(length), wet.right.resize(length);
    // Remove low frequencies, because their reverb would mask the music.
    Filter cutLeft(Filter::High, 200), cutRight(Filter::High, 200);

    // Runs a loop through the reverb twice and uses the second result. So the reverb of the loop's end sounds
    // at its start.
    for (int round = loop ? 0 : 1; round < 2; round++)
        for (size_t n = 0; n < length; n++) {
            double left = n < dry.size() ? dry.left[n] : 0, right = n < dry.size() ? dry.right[n] : 0;
            left = cutLeft(left), right = cutRight(right);
            for (Echo& echo : blurLeft) left = echo.blur(left);
            for (Echo& echo : blurRight) right = echo.blur(right);

            std::array<double, Echoes> now;
            double outLeft = 0, outRight = 0;
            for (size_t i = 0; i < Echoes; i++) {
                muffled[i] += (1 - damping) * (echoes[i].out() - muffled[i]);
                now[i] = muffled[i];
                (i % 2 ? outRight : outLeft) += i % 4 < 2 ? now[i] : -now[i];
            }
            for (size_t half = 1; half < Echoes; half *= 2) // each echo feeds all other echoes equally
                for (size_t i = 0; i < Echoes; i += 2 * half)
                    for (size_t j = i; j < i + half; j++) {
                        double a = now[j], b = now[j + half];
                        now[j] = a + b, now[j + half] = a - b;
                    }
            for (size_t i = 0; i < Echoes; i++) echoes[i].in(now[i] * keep[i] + (i % 2 ? right : left));
            wet.left[n] = float(outLeft * 0.35);
            wet.right[n] = float(outRight * 0.35);
        }
    return wet;
}

Sound withReverb(const Room& room, const Sound& dry, double amount) {
    Sound both = dry;
    both.add(room(dry), 0, amount);
    return both;
}

// Finishing

void fadeIn(Sound& sound, double seconds) {
    auto length = std::min(size_t(seconds * SampleRate), sound.size());
    for (size_t i = 0; i < length; i++) {
        auto gain = float(0.5 - 0.5 * std::cos(Pi * double(i) / double(length)));
        sound.left[i] *= gain, sound.right[i] *= gain;
    }
}

void fadeOut(Sound& sound, double seconds) {
    auto length = std::min(size_t(seconds * SampleRate), sound.size());
    for (size_t i = 0; i < length; i++) {
        auto gain = float(0.5 - 0.5 * std::cos(Pi * double(i) / double(length)));
        sound.left[sound.size() - 1 - i] *= gain, sound.right[sound.size() - 1 - i] *= gain;
    }
}

void trimEnd(Sound& sound) {
    auto floor = float(peak(sound) * 0.003);
    size_t end = sound.size();
    while (end > 0 && std::abs(sound.left[end - 1]) < floor && std::abs(sound.right[end - 1]) < floor) end--;
    sound.left.resize(end), sound.right.resize(end);
    fadeOut(sound, std::min(0.06, sound.seconds() / 4));
}

Sound resampledLoop(const Sound& loop, size_t frames) {
    // Zero crossings on each side of the filter's kernel, and table values between two zero crossings.
    constexpr int Reach = 32, Steps = 512;
    double step = double(loop.size()) / double(frames), pass = 0.95 / step;
    Wave kernel(Reach * Steps + 2);
    for (size_t i = 0; i < kernel.size(); i++) {
        double x = double(i) / Steps, fade = std::cos(Pi / 2 * std::min(1.0, x / Reach));
        kernel[i] = float(pass * (i ? std::sin(Pi * x) / (Pi * x) : 1) * fade * fade);
    }
    auto reach = ptrdiff_t(Reach / pass), length = ptrdiff_t(loop.size());
    Sound out;
    out.left.resize(frames), out.right.resize(frames);
    for (size_t n = 0; n < frames; n++) {
        double at = double(n) * step, left = 0, right = 0;
        for (auto i = ptrdiff_t(at) - reach + 1; i <= ptrdiff_t(at) + reach; i++) {
            double place = std::abs(at - double(i)) * pass * Steps, part = place - std::floor(place);
            auto from = size_t(place), frame = size_t((i + length) % length);
            double gain = kernel[from] + part * (kernel[from + 1] - kernel[from]);
            left += gain * loop.left[frame], right += gain * loop.right[frame];
        }
        out.left[n] = float(left), out.right[n] = float(right);
    }
    return out;
}

namespace {

/// Weights frequencies like the human ear, as defined in ITU-R BS.1770: a high shelf filter, then a gentle
/// low cut.
class LoudnessFilter {
public:
    LoudnessFilter() {
        double k = std::tan(Pi * 1681.974450955533 / SampleRate), q = 0.7071752369554196;
        double high = std::pow(10, 3.999843853973347 / 20), mid = std::pow(high, 0.4996667741545416);
        double norm = 1 + k / q + k * k;
        shelf = {(high + mid * k / q + k * k) / norm, 2 * (k * k - high) / norm,
                 (high - mid * k / q + k * k) / norm, 2 * (k * k - 1) / norm, (1 - k / q + k * k) / norm};
        k = std::tan(Pi * 38.13547087602444 / SampleRate), q = 0.5003270373238773;
        norm = 1 + k / q + k * k;
        cut = {1, -2, 1, 2 * (k * k - 1) / norm, (1 - k / q + k * k) / norm};
    }
    double operator()(double in) { return cut(shelf(in)); }

private:
    struct Stage {
        double b0, b1, b2, a1, a2, s1 = 0, s2 = 0;
        double operator()(double in) {
            double out = b0 * in + s1;
            s1 = b1 * in - a1 * out + s2;
            s2 = b2 * in - a2 * out;
            return out;
        }
    };
    Stage shelf{}, cut{};
};

} // namespace

double loudness(const Sound& sound, Heard heard) {
    LoudnessFilter left, right;
    // A running sum, so that the energy of any section is a single subtraction.
    std::vector<double> energy(sound.size() + 1);
    for (size_t i = 0; i < sound.size(); i++) {
        double l = left(sound.left[i]), r = right(sound.right[i]);
        energy[i + 1] = energy[i] + l * l + r * r;
    }
    auto window = size_t(0.3 * SampleRate);
    double most = energy.back() / double(window);
    if (heard == Heard::Whole)
        most = energy.back() / double(sound.size());
    else
        for (size_t i = window; i < energy.size(); i++)
            most = std::max(i == window ? 0 : most, (energy[i] - energy[i - window]) / double(window));
    return -0.691 + 10 * std::log10(std::max(most, 1e-12));
}

void limit(Sound& sound, double ceiling) {
    double knee = ceiling * 0.6;
    for (Wave* wave : {&sound.left, &sound.right})
        for (float& sample : *wave) {
            double size = std::abs(double(sample));
            if (size > knee)
                sample = float(std::copysign(
                    knee + (ceiling - knee) * std::tanh((size - knee) / (ceiling - knee)), double(sample)));
        }
}

double peak(const Sound& sound) {
    float most = 0;
    for (size_t i = 0; i < sound.size(); i++)
        most = std::max({most, std::abs(sound.left[i]), std::abs(sound.right[i])});
    return most;
}
