#pragma once

#include "Waves.h"

#include <vector>

// Instruments for the clips and the music. Most functions return a single note or stroke.
//
// `hz` is a frequency. `decay` is the time in seconds in which a sound fades to a thousandth of its volume.

/// One of the frequencies at which a struck object vibrates.
struct Partial {
    double hz, gain, decay;
};
/// `contact` is how long a mallet touches the object, in seconds. Soft mallets touch it longer.
struct Mallet {
    double contact = 0.0002;
};
/// Returns the sound of a struck object with these partials.
Wave strike(const std::vector<Partial>& partials, Mallet mallet = {});

struct PitchGlide {
    double fromHz, toHz, glideSeconds, decay;
};
/// Returns a tone whose pitch slides, for example for drums.
Wave pitchGlide(const PitchGlide& glide);

struct NoiseBurst {
    double hz, resonance = 1;
    double attack, decay; ///< seconds in which the noise swells up, and in which it fades out
};
/// Returns noise around one frequency.
Wave noiseBurst(SoundRandom& random, const NoiseBurst& burst);

struct Whoosh {
    double seconds, lowHz, highHz;
    double peakAt; ///< when the noise is highest and loudest: a fraction of its length, 0 to 1
    double resonance = 1.2;
};
/// Returns the noise of something that passes by. Its frequency rises from `lowHz` to `highHz`, and falls
/// again.
Wave whoosh(SoundRandom& random, const Whoosh& whoosh);

/// A note for an instrument. By default, the note is long enough to fade out by itself.
struct Tone {
    double hz, seconds = 4;
};
using Instrument = Wave (*)(SoundRandom&, Tone);

// Mallets, bells and glass

Wave marimba(SoundRandom& random, Tone tone);
Wave kalimba(SoundRandom& random, Tone tone);
Wave musicBox(SoundRandom& random, Tone tone);
Wave glockenspiel(SoundRandom& random, Tone tone);
Wave bell(SoundRandom& random, Tone tone);
Wave glass(SoundRandom& random, Tone tone);
Wave coin(SoundRandom& random, Tone tone);

// Plucked strings

struct StringInstrument {
    double decay;               ///< decay of the lowest partial of the note A3
    double damping;             ///< how much weaker each partial is than the partial below it
    double pluckedAt;           ///< where the string is plucked or struck: a fraction of its length
    double stiffness = 0.00005; ///< how much the higher partials are out of tune
    int unison = 1;             ///< number of strings that sound together
    double detuning = 0.0006;   ///< difference in pitch between these strings
    double body = 0.3;          ///< how strongly the wooden body resonates
    double swell = 0;           ///< seconds by which each partial swells up later than the partial below it
    double pluckNoise = 0.02;   ///< volume of the noise at the start of a note
};
extern const StringInstrument Guitar, Santoor, Sitar, Bass, Harp, Piano, Guzheng;
Wave pluck(SoundRandom& random, const StringInstrument& instrument, Tone tone);
Wave harp(SoundRandom& random, Tone tone);

// Sustained tones

/// A synthesizer: a few sawtooth waves, slightly out of tune, and a low-pass filter.
struct Synth {
    int voices = 2;
    double detuning = 0.004; ///< difference in pitch between the middle voice and the outer voices
    double outerGain = 1;    ///< volume of all voices except the middle voice
    double attack = 0.05, release = 0.15; ///< seconds in which a tone swells up, and fades out after its end
    double darkHz = 600, brightHz = 2500; ///< the filter's frequency at rest, and at the end of the attack
    double darkening = 0.3;               ///< seconds in which the filter returns most of the way to `darkHz`
    double vibrato = 0;
};
extern const Synth Pad, Strings, Brass, Accordion;
Wave sustain(SoundRandom& random, const Synth& synth, Tone tone);
Wave trumpet(SoundRandom& random, Tone tone);
Wave violins(SoundRandom& random, Tone tone);

/// A note of a melody. `start` and `seconds` are its position and length.
struct Note {
    double start, seconds, hz, volume = 1;
};
/// An instrument that plays one note at a time.
struct SoloInstrument {
    std::vector<double> harmonics; ///< volume of each harmonic, from the lowest
    double breath;                 ///< volume of the noise
    double vibrato;
    double scoop; ///< how far below its pitch a note starts
};
extern const SoloInstrument Flute, Fiddle, Whistle;
/// Returns a melody on one breath or bow stroke. The pitch slides from note to note.
Wave legato(SoundRandom& random, const SoloInstrument& instrument, const std::vector<Note>& notes);

// Drums

/// Strokes on a pair of hand drums. Ge and Ka are strokes on the larger drum, the others on the smaller drum.
enum class TablaStroke { Na, Tin, Tun, Te, Ge, Ka };
/// Returns a stroke on the hand drums. The smaller drum is tuned to `hz`.
Wave tabla(SoundRandom& random, TablaStroke stroke, double hz);
Wave shaker(SoundRandom& random);
Wave fingerCymbal(SoundRandom& random);
Wave clap(SoundRandom& random);
Wave kick();
Wave snare(SoundRandom& random);

struct Duration {
    double seconds;
};
Wave cymbal(SoundRandom& random, Duration duration);

// Discs on the board

/// `strength` depends on the speed of the disc, 0 to 1.
struct Hit {
    double strength;
};
/// Returns the sound of two discs that collide on the board.
Wave discHitsDisc(SoundRandom& random, Hit hit);
Wave discHitsFrame(SoundRandom& random, Hit hit);
