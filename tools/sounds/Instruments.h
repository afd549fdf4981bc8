#pragma once

#include "Waves.h"

#include <functional>

// What the clips and the music are played on. All but `line` and `whoosh` answer one note or stroke.

/// One of the ways in which a struck thing swings: it starts at once and dies away in `seconds`.
struct Partial {
    double hz, gain, seconds;
};
/// All partials together, as struck by something that touches for `contact` seconds: the softer, the longer.
Wave ring(const std::vector<Partial>& partials, double contact = 0.0002);
/// A tone whose pitch slides: drum skins, drops, thumps.
Wave slide(double fromHz, double toHz, double slideSeconds, double seconds);
/// Noise that dies away, around one frequency.
Wave puff(Chance& random, double hz, double resonance, double attack, double seconds);
/// Noise that passes by: its frequency rises to `highHz` at `top` (0 to 1 of its length) and falls again.
Wave whoosh(Chance& random, double seconds, double lowHz, double highHz, double top, double resonance = 1.2);

// Mallets, bells and glass

Wave marimba(Chance& random, double hz, double seconds = 0.9);
Wave kalimba(Chance& random, double hz, double seconds = 1.6);
Wave musicBox(Chance& random, double hz, double seconds = 1.4);
Wave glockenspiel(Chance& random, double hz, double seconds = 1.4);
Wave bell(Chance& random, double hz, double seconds = 3);
Wave glass(Chance& random, double hz, double seconds = 0.7);
Wave coin(Chance& random, double hz, double seconds = 0.35);

// Strings

struct String {
    double ring;  ///< seconds in which the lowest partial of A3 dies away
    double dull;  ///< how fast the upper partials get weaker
    double place; ///< where it is plucked or struck, as a part of its length
    double stiff = 0.00005;
    int strings = 1; ///< in unison, a little apart
    double apart = 0.0006;
    double body = 0.3;  ///< how much the wood behind it answers
    double sweep = 0;   ///< seconds by which an upper partial blooms later than the one below it
    double nail = 0.02; ///< noise of the attack
};
extern const String Guitar, Santoor, Sitar, Bass, Harp, Piano, Guzheng;
Wave pluck(Chance& random, const String& string, double hz, double seconds = 4);

// Held tones

struct Reed {
    int voices = 2;
    double apart = 0.004; ///< how far the voices lie apart
    double blend = 1;     ///< how loud the outer ones are
    double attack = 0.05, release = 0.15;
    double dark = 600, bright = 2500; ///< the filter at rest, and at the top of the attack
    double settle = 0.3;              ///< seconds in which it comes back
    double vibrato = 0;
};
extern const Reed Pad, Strings, Brass, Accordion;
Wave hold(Chance& random, const Reed& reed, double hz, double seconds);

/// A melody on one breath or bow: pitches slide into each other.
struct Note {
    double at, seconds, hz, volume = 1;
};
struct Voice {
    std::vector<double> partials;
    double breath, vibrato, scoop; ///< noise; depth of the vibrato; how far below a note starts
};
extern const Voice Flute, Fiddle, Whistle;
Wave line(Chance& random, const Voice& voice, const std::vector<Note>& notes);

// Drums

enum class Stroke { Na, Tin, Tun, Te, Ge, Ka };
/// The pair of hand drums, the small one tuned to `hz`.
Wave tabla(Chance& random, Stroke stroke, double hz);
Wave shaker(Chance& random, double seconds = 0.09);
Wave fingerCymbal(Chance& random);
Wave clap(Chance& random);
Wave kick();
Wave snare(Chance& random);
Wave cymbal(Chance& random, double seconds);

// Wood and the board

/// A disc hitting a disc, on the board. Hard is 0 to 1.
Wave discHitsDisc(Chance& random, double hard);
Wave discHitsFrame(Chance& random, double hard);
/// What the board answers to any blow.
Wave board(Chance& random, double highestHz);
