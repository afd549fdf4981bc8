#pragma once

#include "platform/Random.h"

#include <string_view>
#include <vector>

// The basics of every sound: samples, noise, filters, reverb and loudness.

constexpr double SampleRate = 44100;
constexpr double Pi = 3.14159265358979323846;

using Wave = std::vector<float>;

/// Random numbers that depend only on the clip's name. So a clip is identical each time it is created.
class SoundRandom : public Random {
public:
    explicit SoundRandom(std::string_view clip);
    /// Returns a random number near 1. Volumes, lengths and pitches are multiplied by it, because no human
    /// player repeats a note exactly.
    double aroundOne(double spread) { return between(1 - spread, 1 + spread); }
    float noise() { return float(between(-1, 1)); }
};

/// Returns the frequency of a note such as "C#4".
double noteHz(std::string_view note);
inline double semitones(double steps) { return __builtin_exp2(steps / 12); }

/// A stereo sound. Both channels have the same length.
struct Sound {
    Wave left, right;

    explicit Sound(double seconds = 0) : left(size_t(seconds * SampleRate)), right(left.size()) {}
    size_t size() const { return left.size(); }
    double seconds() const { return double(size()) / SampleRate; }

    /// Adds a wave to this sound, which gets longer if necessary. `pan` is -1 for left, and 1 for right.
    void add(const Wave& wave, double at = 0, double gain = 1, double pan = 0);
    void add(const Sound& other, double at = 0, double gain = 1);
    /// Adds a wave to a loop. The part of the wave beyond the loop's end is added at the loop's start.
    void addToLoop(const Wave& wave, double at, double gain, double pan);
};

Wave operator*(double gain, Wave wave);
Sound operator*(double gain, Sound sound);
/// Mixes two waves that start at the same time.
Wave operator+(Wave a, const Wave& b);

/// A second-order filter. Its frequency can change at any sample without a click.
class Filter {
public:
    enum Kind { Low, Band, High };
    Filter(Kind kind, double frequency, double resonance = 0.7) : kind(kind), resonance(resonance) {
        tune(frequency);
    }
    void tune(double frequency);
    double operator()(double in);

private:
    Kind kind;
    double resonance, g = 0, a1 = 0, a2 = 0, a3 = 0, s1 = 0, s2 = 0;
};

Wave filtered(Wave wave, Filter::Kind kind, double frequency, double resonance = 0.7);
Sound filtered(Sound sound, Filter::Kind kind, double frequency, double resonance = 0.7);

/// The reverb of a room. `seconds` is the time in which the reverb fades out. `damping` is how early the high
/// frequencies fade, 0 to 1. If `loop` is true, the reverb of the sound's end continues at its start.
struct Room {
    double seconds = 1.2, damping = 0.4;
    bool loop = false;
    Sound operator()(const Sound& in) const;
};
/// Adds the reverb of a room to a sound. `amount` is the volume of the reverb.
Sound withReverb(const Room& room, const Sound& dry, double amount);

/// Fade a sound in or out. The fade lasts `seconds`.
void fadeIn(Sound& sound, double seconds);
void fadeOut(Sound& sound, double seconds);
/// Removes the silence at the end.
void trimEnd(Sound& sound);

/// Converts a loop to this number of frames, for a lower sample rate. Frequencies that are too high for the
/// new rate are removed. The loop's end still fits its start.
Sound resampledLoop(const Sound& loop, size_t frames);

/// What `loudness` measures: the loudest 0.3 seconds of an effect, or the whole piece of music.
enum class Heard { Loudest, Whole };
double loudness(const Sound& sound, Heard heard);
/// Compresses the peaks of a sound so that they stay below `ceiling`. Quieter parts don't change.
void limit(Sound& sound, double ceiling);
double peak(const Sound& sound);
