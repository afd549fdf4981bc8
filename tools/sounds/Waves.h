#pragma once

#include "platform/Random.h"

#include <string_view>
#include <vector>

// The basics of every sound: samples, noise, filters, reverb and loudness.

constexpr double SampleRate = 44100;
constexpr double Pi = 3.14159265358979323846;

/// The samples of one channel, from -1 to 1.
using Wave = std::vector<float>;

/// Random numbers that depend only on the clip's name. So a clip is identical each time it is created.
class SoundRandom : public Random {
public:
    explicit SoundRandom(std::string_view clip);
    /// Returns a random number from `1 - spread` to `1 + spread`. Volumes, lengths and pitches are multiplied
    /// by it, because no human player repeats a note exactly.
    double aroundOne(double spread) { return between(1 - spread, 1 + spread); }
    /// Returns a sample of white noise.
    float noise() { return float(between(-1, 1)); }
};

/// Returns the frequency of a note such as "C#4".
double noteHz(std::string_view note);

/// How a stereo sound is mixed into another sound: its start in seconds, and its volume.
struct Mix {
    double start = 0, gain = 1;
};
/// How a wave is mixed into a stereo sound. `pan` is -1 for left, and 1 for right.
struct PannedMix {
    double start = 0, gain = 1, pan = 0;
};

/// A stereo sound. Both channels have the same length.
struct Sound {
    Wave left, right;

    size_t size() const { return left.size(); }
    double seconds() const { return double(size()) / SampleRate; }

    /// Adds a wave or a sound to this sound, which gets longer if necessary.
    void add(const Wave& wave, PannedMix mix = {});
    void add(const Sound& other, Mix mix = {});
    /// Adds a wave to a loop. The part of the wave beyond the loop's end is added at the loop's start.
    void addToLoop(const Wave& wave, PannedMix mix);
};

Sound silence(double seconds);

Wave operator*(double gain, Wave wave);
Sound operator*(double gain, Sound sound);
/// Mixes two waves that start at the same time.
Wave operator+(Wave a, const Wave& b);

/// The frequency of a filter, and how strongly the filter resonates there. A band-pass with a high resonance
/// is narrow.
struct FilterTuning {
    double hz, resonance = 0.7;
};

/// A second-order filter. Its frequency can change at any sample without a click.
class Filter {
public:
    enum Kind { LowPass, BandPass, HighPass };
    Filter(Kind kind, FilterTuning tuning) : kind(kind), resonance(tuning.resonance) { tune(tuning.hz); }
    void tune(double hz);
    /// If the frequency changes all the time, call `tune` only once in this number of samples, because it is
    /// slow.
    static constexpr size_t TuningInterval = 16;
    /// Returns the next filtered sample.
    double operator()(double sample);

private:
    Kind kind;
    double resonance;
    /// Effect of a change of the input: directly, after the first integrator, and after the second
    /// integrator.
    double direct = 0, integrated = 0, integratedTwice = 0;
    double bandState = 0, lowState = 0; ///< states of the two integrators
};

Wave filtered(Wave wave, Filter::Kind kind, FilterTuning tuning);
Sound filtered(Sound sound, Filter::Kind kind, FilterTuning tuning);

struct Room {
    double reverbSeconds; ///< time in which the reverb fades to a thousandth of its volume
    double damping;       ///< how early the high frequencies fade, 0 to 1
    bool isLoop = false;  ///< if true, the reverb of the sound's end continues at its start

    /// Returns only the reverb of a sound, without the sound.
    Sound reverb(const Sound& dry) const;
};
/// Returns a sound with the reverb of a room. `reverbMix` has the volume of the reverb.
Sound withReverb(const Sound& dry, const Room& room, Mix reverbMix);

/// Fade a sound in or out. The fade lasts `seconds`.
void fadeIn(Sound& sound, double seconds);
void fadeOut(Sound& sound, double seconds);
/// Removes the silence at the end.
void trimEnd(Sound& sound);

/// Converts a loop to this number of frames, for a lower sample rate. Frequencies that are too high for the
/// new rate are removed. The loop's end still fits its start.
Sound resampledLoop(const Sound& loop, size_t frames);

/// The part of a sound whose loudness is measured.
enum class LoudnessOf { LoudestMoment, WholeSound };
/// Returns the loudness in LUFS.
double loudness(const Sound& sound, LoudnessOf part);
/// Compresses the peaks of a sound so that they stay below `ceiling`. Quieter parts don't change.
void limit(Sound& sound, double ceiling);
/// Returns the highest absolute value of all samples.
double peak(const Sound& sound);
