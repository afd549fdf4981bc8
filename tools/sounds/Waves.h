#pragma once

#include "platform/Random.h"

#include <string_view>
#include <vector>

// What every sound is made from: samples, noise, filters, room and loudness.

constexpr double Rate = 44100;
constexpr double Pi = 3.14159265358979323846;

using Wave = std::vector<float>;

/// Chance that begins the same for each clip, so that a clip made twice is one clip.
class Chance : public Random {
public:
    explicit Chance(std::string_view clip);
    /// Near 1: for volumes, lengths and pitches that no hand repeats exactly.
    double near(double spread) { return between(1 - spread, 1 + spread); }
    float noise() { return float(between(-1, 1)); }
};

/// The frequency of a note such as "C#4".
double hz(std::string_view note);
inline double semitones(double steps) { return __builtin_exp2(steps / 12); }

/// Two channels of equal length.
struct Sound {
    Wave left, right;

    explicit Sound(double seconds = 0) : left(size_t(seconds * Rate)), right(left.size()) {}
    size_t size() const { return left.size(); }
    double seconds() const { return double(size()) / Rate; }

    /// Lays a wave over what is there, longer if need be. Pan runs from -1, left, to 1, right.
    void add(const Wave& wave, double at = 0, double gain = 1, double pan = 0);
    void add(const Sound& other, double at = 0, double gain = 1);
    /// The same, but what reaches over the end comes in at the start: for loops.
    void addAround(const Wave& wave, double at, double gain, double pan);
};

Wave operator*(double gain, Wave wave);
Sound operator*(double gain, Sound sound);
/// Joins waves that begin together.
Wave operator+(Wave a, const Wave& b);

/// A second-order filter whose frequency may move at any sample without a click.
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

/// What a room answers to a sound. `seconds` is the time in which it dies away, `damping` from 0 to 1 says
/// how soon its treble does. A loop's room already sounds at its start.
struct Room {
    double seconds = 1.2, damping = 0.4;
    bool loop = false;
    Sound operator()(const Sound& in) const;
};
/// The sound in its room.
Sound in(const Room& room, const Sound& dry, double amount);

/// Fades, in seconds.
void fadeIn(Sound& sound, double seconds);
void fadeOut(Sound& sound, double seconds);
/// Cuts the silence off the end.
void trim(Sound& sound);

/// A loop in so many frames, for a lower rate: what that can't carry is left out. Its end still meets its
/// start.
Sound inFrames(const Sound& loop, size_t frames);

/// Loudness as an ear hears it, in LUFS: of the loudest 0.3 s, or of the whole when it is steady.
enum class Heard { Loudest, Whole };
double loudness(const Sound& sound, Heard heard);
/// Rounds off what reaches above the ceiling, leaving the rest as it is.
void limit(Sound& sound, double ceiling);
double peak(const Sound& sound);
