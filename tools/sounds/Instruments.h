#pragma once

#include "Waves.h"

#include <functional>

// Instruments for the clips and the music. All functions except `legato` and `whoosh` return a single note or
// stroke.

/// One of the frequencies at which a struck object vibrates. The vibration starts immediately, and fades out
/// in `seconds`.
struct Partial {
    double hz, gain, seconds;
};
/// Returns the sound of a struck object with these partials. `contact` is how long the strike lasts, in
/// seconds. Soft mallets touch the object longer.
Wave strike(const std::vector<Partial>& partials, double contact = 0.0002);
/// Returns a tone whose pitch slides, for example for drums.
Wave pitchGlide(double fromHz, double toHz, double slideSeconds, double seconds);
/// Returns noise around one frequency. The noise fades out in `seconds`.
Wave noiseBurst(SoundRandom& random, double hz, double resonance, double attack, double seconds);
/// Returns the noise of something that passes by. Its frequency rises to `highHz` at `top`, and then falls
/// again. `top` is a fraction of the length, 0 to 1.
Wave whoosh(SoundRandom& random, double seconds, double lowHz, double highHz, double top,
            double resonance = 1.2);

// Mallets, bells and glass

Wave marimba(SoundRandom& random, double hz, double seconds = 0.9);
Wave kalimba(SoundRandom& random, double hz, double seconds = 1.6);
Wave musicBox(SoundRandom& random, double hz, double seconds = 1.4);
Wave glockenspiel(SoundRandom& random, double hz, double seconds = 1.4);
Wave bell(SoundRandom& random, double hz, double seconds = 3);
Wave glass(SoundRandom& random, double hz, double seconds = 0.7);
Wave coin(SoundRandom& random, double hz, double seconds = 0.35);

// Strings

struct PluckedString {
    double ring;  ///< seconds in which the lowest partial of the note A3 fades out
    double dull;  ///< how much weaker the higher partials are
    double place; ///< where the string is plucked or struck: a fraction of its length
    double stiff = 0.00005;
    int strings = 1; ///< number of strings that sound together, slightly out of tune
    double apart = 0.0006;
    double body = 0.3;  ///< how strongly the wooden body resonates
    double sweep = 0;   ///< seconds by which each partial swells up later than the partial below it
    double nail = 0.02; ///< volume of the noise at the start of a note
};
extern const PluckedString Guitar, Santoor, Sitar, Bass, Harp, Piano, Guzheng;
Wave pluck(SoundRandom& random, const PluckedString& string, double hz, double seconds = 4);

// Held tones

struct SawSynth {
    int voices = 2;
    double apart = 0.004; ///< difference in pitch between the voices
    double blend = 1;     ///< volume of the outer voices
    double attack = 0.05, release = 0.15;
    double dark = 600, bright = 2500; ///< frequency of the filter at rest, and at the end of the attack
    double settle = 0.3;              ///< seconds in which the filter returns most of the way to `dark`
    double vibrato = 0;
};
extern const SawSynth Pad, Strings, Brass, Accordion;
Wave sustain(SoundRandom& random, const SawSynth& reed, double hz, double seconds);

struct Note {
    double at, seconds, hz, volume = 1;
};
struct SoloInstrument {
    std::vector<double> partials;
    double breath, vibrato, scoop; ///< noise volume; vibrato depth; how far below its pitch a note starts
};
extern const SoloInstrument Flute, Fiddle, Whistle;
/// Returns a melody on one breath or bow stroke. The pitch slides from note to note.
Wave legato(SoundRandom& random, const SoloInstrument& voice, const std::vector<Note>& notes);

// Drums

enum class Stroke { Na, Tin, Tun, Te, Ge, Ka };
/// Returns a stroke on a pair of hand drums. The smaller drum is tuned to `hz`.
Wave tabla(SoundRandom& random, Stroke stroke, double hz);
Wave shaker(SoundRandom& random, double seconds = 0.09);
Wave fingerCymbal(SoundRandom& random);
Wave clap(SoundRandom& random);
Wave kick();
Wave snare(SoundRandom& random);
Wave cymbal(SoundRandom& random, double seconds);

// Wood and the board

/// Returns the sound of two discs that collide on the board. `hard` is the strength of the hit, 0 to 1.
Wave discHitsDisc(SoundRandom& random, double hard);
Wave discHitsFrame(SoundRandom& random, double hard);
/// Returns the sound of the board itself, which is part of the sound of each collision.
Wave board(SoundRandom& random, double highestHz);
