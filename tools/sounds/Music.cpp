/*
 * Composes the background music and the short city tunes, and lists them as clip recipes. Melodies
 * and chords are written as text, which `notes` turns into beats and frequencies. A `Band` renders
 * the notes with the instrument functions and adds them to two buffers, one heard directly and one
 * that feeds the reverb. Each piece creates one band, plays everything at its beat, and calls
 * `mixed` last. Positions stay in beats until the band converts them to seconds. The random
 * variations come from one generator that is passed around, so the order of the calls influences
 * them.
 */
#include "Clips.h"
#include "Instruments.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <stdexcept>
#include <string>
#include <utility>

// The music is written in beats. Most bars have four of them.

namespace {

// Also the default length of a `Chord`. The waltz in `france` passes its own bar length to
// `notes`.
constexpr double Bar = 4;

// A parsed note, still in beats, so that a melody fits any tempo. Rests have no entry: they are
// only gaps between the notes.
struct WrittenNote {
    double beat, beats; ///< start and length
    double hz;
};

/// Parses a melody such as "F#5:1.5 E5:.5 | D5 -". A number after a note is its length in beats; the default
/// is 1. "-" is a rest. Throws if a bar doesn't have `barBeats` beats.
std::vector<WrittenNote> notes(const std::string& text, double barBeats = Bar) {
    std::vector<WrittenNote> notes;
    std::istringstream words(text);
    // Counts from the start of the text and isn't reset at a bar line. `Band` later shifts the
    // whole melody by the `beat` of its mix.
    double beat = 0;
    for (std::string word; words >> word;) {
        if (word == "|") {
            // `remainder` returns the distance to the nearest multiple, so sums that are slightly
            // too low or too high both pass. With four beats per bar, a total of 8 gives 0, while
            // 7.5 gives -0.5 and throws. The check happens only at a "|", so chord texts and a
            // short last bar are accepted.
            bool isBarFull = std::abs(std::remainder(beat, barBeats)) <= 1e-6;
            if (!isBarFull) throw std::invalid_argument("bar doesn't add up: " + text);
            continue;
        }
        size_t colon = word.find(':');
        // `stod` reads ".5" as 0.5, and throws if no number follows the colon.
        double beats = colon == std::string::npos ? 1 : std::stod(word.substr(colon + 1));
        // Only the first character counts, so "-:.5" is a rest of half a beat. It adds no note,
        // but still moves `beat` forward.
        bool isRest = word[0] == '-';
        if (!isRest) notes.push_back({beat, beats, noteHz(word.substr(0, colon))});
        beat += beats;
    }
    return notes;
}

// A chord and how long it is held. `pick` refers to its notes by their position in the text, so
// their order matters.
struct Chord {
    const char* text; ///< its notes, from the bass up
    double beats = Bar;

    // Parses the text again on each call. The lengths of the notes are ignored, so the text needs
    // only their names.
    std::vector<double> frequencies() const {
        std::vector<double> frequencies;
        for (const WrittenNote& note : notes(text)) frequencies.push_back(note.hz);
        return frequencies;
    }
    // Used where another instrument plays the bass. The chord must have at least one note.
    std::vector<double> withoutBass() const {
        std::vector<double> frequencies = this->frequencies();
        frequencies.erase(frequencies.begin());
        return frequencies;
    }
    /// Returns the frequency at which a bass plays the lowest note. High notes are moved down by an octave.
    double bassHz() const {
        // For example, D3 has 146.8 Hz and is played at 73.4 Hz, while A2 stays at 110 Hz.
        double hz = frequencies()[0];
        return hz > 120 ? hz / 2 : hz;
    }
};

// The patterns that `accompany` and `accompanyQuietly` pick go up to string '4', so each of these
// chords needs five notes.
const Chord D{"D3 A3 D4 F#4 A4"};
const Chord D9{"D3 A3 E4 F#4 A4"};
const Chord DoverFSharp{"F#2 D3 A3 D4 F#4"};
const Chord G{"G2 D3 B3 D4 G4"};
const Chord Gmaj7{"G2 D3 B3 F#4 A4"};
const Chord A{"A2 E3 A3 C#4 E4"};
const Chord A7{"A2 E3 G3 C#4 E4"};
const Chord Asus{"A2 E3 A3 D4 E4"};
const Chord Bm{"B2 F#3 B3 D4 F#4"};
const Chord Bm7{"B2 F#3 A3 D4 F#4"};
const Chord Em7{"E3 B3 D4 G4 B4"};
const Chord Em9{"E3 G3 B3 D4 F#4"};
const Chord FSharpMinor{"F#2 C#3 A3 C#4 F#4"};

// Two of these fill one bar, such as Em7 and A7 near the end of the home theme.
Chord halfBar(const Chord& chord) { return {chord.text, Bar / 2}; }

/// How an instrument is mixed: when it starts, its volume, its position between left and right, and its
/// amount of reverb.
struct TrackMix {
    // `beat` counts from the start of the piece. `gain` compares directly between instruments,
    // because `Band::play` evens out their waves first.
    double beat = 0, gain = 1, pan = 0, reverb = 0.3;
    // Synths and solo instruments ignore this, and take the length from the written notes.
    double noteSeconds = 4; ///< how long a struck or plucked note sounds at most

    // Returns a changed copy, like `louder`, so that calls can be chained and the same mix can
    // serve for the next note.
    TrackMix later(double beats) const {
        TrackMix mix = *this;
        mix.beat += beats;
        return mix;
    }
    TrackMix louder(double factor) const {
        TrackMix mix = *this;
        mix.gain *= factor;
        return mix;
    }
};

// `beats` is the length of the whole piece and fixes the size of the buffers. For example, 240
// beats at 100 per minute take 144 seconds.
struct Tempo {
    double beatsPerMinute, beats;
    bool isLoop = false; ///< if true, notes that sound beyond the last beat continue at the beginning
};

/// Mixes instruments that play together in a room. Their timing has small random errors, like that of human
/// players.
class Band {
public:
    // Members are initialized in the order of their declaration: `dry` needs `beatSeconds` and
    // `isLoop`, and `reverbInput` copies `dry`. Keep the declarations in this order.
    Band(SoundRandom& random, Tempo tempo)
        : random(random), beatSeconds(60 / tempo.beatsPerMinute), isLoop(tempo.isLoop),
          dry(silence(tempo.beats * beatSeconds + (isLoop ? 0 : Ending))), reverbInput(dry) {}

    double seconds(double beats) const { return beats * beatSeconds; }

    /// Adds a note or a stroke. `mix` decides how loud it is, and not the volume of the wave.
    void play(const Wave& wave, TrackMix mix) {
        // `level` is above zero even for a silent wave, so this never divides by zero.
        double gain = mix.gain * random.aroundOne(0.1) / level(wave);
        double start = seconds(mix.beat) + random.between(-0.005, 0.005);
        // A note on beat 0 can be shifted to 5 milliseconds before the start. In a loop, that
        // moment is the end of the previous round, so the negative time is kept.
        if (!isLoop) start = std::max(0.0, start);
        dry.addToLoop(wave, {.start = start, .gain = gain, .pan = mix.pan});
        // Has the same start and position as the direct sound, so the two stay together. Only the
        // volume differs: a bass with 0.05 hardly reaches the reverb.
        reverbInput.addToLoop(wave, {.start = start, .gain = gain * mix.reverb, .pan = mix.pan});
    }

    void play(const StringInstrument& instrument, double hz, TrackMix mix) {
        play(pluck(random, instrument, {.hz = hz, .seconds = mix.noteSeconds}), mix);
    }
    // Uses only the start of each written note. A plucked string rings on for up to
    // `mix.noteSeconds`, also over the notes that follow.
    void play(const StringInstrument& instrument, const std::vector<WrittenNote>& notes, TrackMix mix) {
        for (const WrittenNote& note : notes) play(instrument, note.hz, mix.later(note.beat));
    }
    void play(Instrument instrument, const std::vector<WrittenNote>& notes, TrackMix mix) {
        for (const WrittenNote& note : notes)
            play(instrument(random, {.hz = note.hz, .seconds = mix.noteSeconds}), mix.later(note.beat));
    }
    // These tones last as long as written, so `mix.noteSeconds` has no effect.
    void play(const Synth& synth, const std::vector<WrittenNote>& notes, TrackMix mix) {
        for (const WrittenNote& note : notes) {
            double length = seconds(note.beats) * 0.92; // a short pause separates the notes
            play(sustain(random, synth, {.hz = note.hz, .seconds = length}), mix.later(note.beat));
        }
    }
    /// Plays a melody on one breath or bow stroke.
    void play(const SoloInstrument& instrument, const std::vector<WrittenNote>& notes, TrackMix mix) {
        // Times are in seconds from the start of the melody, and `mix.beat` places the melody as a
        // whole. Because `legato` returns a single wave, `play` shifts and scales it only once,
        // and the notes keep their distances and their different volumes.
        std::vector<Note> timed;
        for (const WrittenNote& note : notes)
            timed.push_back({.start = seconds(note.beat),
                             .seconds = seconds(note.beats) * 0.97,
                             .hz = note.hz,
                             .volume = random.aroundOne(0.08)});
        play(legato(random, instrument, timed), mix);
    }

    /// Plucks one string of a chord every half beat. `pattern` has the numbers of the strings: '0' is the
    /// bass, and '-' is a rest.
    void pick(const StringInstrument& instrument, const Chord& chord, const std::string& pattern,
              TrackMix mix) {
        // `at` throws if the pattern names a string that the chord doesn't have.
        std::vector<double> strings = chord.frequencies();
        for (size_t i = 0; i < pattern.size(); i++) {
            if (pattern[i] == '-') continue;
            // The first and third beat of a bar are accented, which are the characters 0 and 4 of
            // the pattern.
            double accent = i % 4 == 0 ? 1 : 0.75;
            play(instrument, strings.at(size_t(pattern[i] - '0')), mix.later(double(i) / 2).louder(accent));
        }
    }
    /// Plays all strings of a chord, each a moment after the one before it.
    void strum(const StringInstrument& instrument, const std::vector<double>& strings, TrackMix mix) {
        // In seconds, so a strum is equally quick at every tempo: the fifth string follows 56
        // milliseconds after the first. It is converted because a mix counts in beats.
        double delay = 0;
        for (double hz : strings) {
            play(instrument, hz, mix.later(delay / beatSeconds));
            delay += 0.014;
        }
    }

    /// Plays a stroke on the hand drums every half beat, for example "Dha - Na Tin". "-" is a rest.
    void playTabla(const std::string& strokes, TrackMix mix) {
        // A name with two rows plays two strokes, because the loop below doesn't stop at the first
        // match. `play` evens out the strokes, so these gains alone decide which are soft.
        static const struct {
            std::string name;
            TablaStroke stroke;
            double gain;
        } Strokes[] = {
            {"Dha", TablaStroke::Na, 1},     {"Dha", TablaStroke::Ge, 1},    // both drums at the same time
            {"Dhin", TablaStroke::Tin, 0.8}, {"Dhin", TablaStroke::Ge, 0.9}, // both drums, more softly
            {"Na", TablaStroke::Na, 0.9},    {"Tin", TablaStroke::Tin, 0.7}, {"Tun", TablaStroke::Tun, 0.8},
            {"Ge", TablaStroke::Ge, 0.8},    {"Ka", TablaStroke::Ka, 0.4},   {"Te", TablaStroke::Te, 0.4},
        };
        std::istringstream words(strokes);
        // Counts rests too. In "Dha - Na Tin", the word Na has the number 2 and sounds on beat 1.
        int count = 0;
        for (std::string word; words >> word; count++) {
            double accent = count % 4 == 0 ? 1 : 0.75;
            // No row matches "-" or an unknown name. Such a word is silent, but takes up its half
            // beat.
            for (auto& [name, stroke, gain] : Strokes)
                if (name == word)
                    play(tabla(random, stroke, noteHz("D4")),
                         mix.later(count * 0.5).louder(gain).louder(accent));
        }
    }
    /// Plays a shaker every half beat of a bar, louder between the beats.
    void shakeForBar(TrackMix mix) {
        // Eight half beats fill a bar of four beats. Odd numbers are the ones between the beats.
        for (int i = 0; i < 8; i++) play(shaker(random), mix.later(i * 0.5).louder(i % 2 ? 1 : 0.55));
    }

    Sound mixed(Room room) {
        // Replaces the caller's value, so that the room and the notes agree on whether the music
        // repeats.
        room.isLoop = isLoop;
        Sound reverb = room.reverb(reverbInput);
        // Gives both channels the length of the direct sound. A longer reverb is cut off, which
        // keeps a loop exactly as long as its beats.
        reverb.left.resize(dry.size()), reverb.right.resize(dry.size());
        Sound out = dry;
        out.add(reverb);
        // A loop must not fade, because its end continues into its beginning. In other music, 1.2
        // seconds are less than `Ending`, so a fade of that length leaves the last beat alone.
        if (!isLoop) fadeOut(out, 1.2);
        return out;
    }

private:
    static constexpr double Ending = 1.6; ///< seconds after the last beat, if the music isn't a loop

    // Not owned: the generator must outlive the band. The pieces also pass it to the instruments
    // that they call themselves.
    SoundRandom& random;
    double beatSeconds;
    bool isLoop;
    // Both have the same length and contain the same notes. In `reverbInput`, each note is scaled
    // by the `reverb` of its mix.
    Sound dry, reverbInput;

    /// Returns the level of a wave in its loudest 0.05 seconds. `play` uses it to make all instruments
    /// equally loud.
    static double level(const Wave& wave) {
        auto window = size_t(0.05 * SampleRate);
        // `highest` starts slightly above zero, so that the result for silence can be used as a
        // divisor.
        double highest = 1e-9, sum = 0;
        for (size_t i = 0; i < wave.size(); i++) {
            // A running sum of squares: the new sample enters and the one that leaves the window
            // is subtracted, so a single pass finds the loudest stretch.
            sum += double(wave[i]) * wave[i];
            if (i >= window) sum -= double(wave[i - window]) * wave[i - window];
            highest = std::max(highest, sum);
        }
        // Eight times the root mean square. A long wave that stays at 0.5 gives 4. The factor is
        // the same for all waves and doesn't change their balance. A wave shorter than the window
        // is still divided by the full window, so it counts as quieter and `play` raises it more.
        return 8 * std::sqrt(highest / double(window));
    }
};

/// Plays soft, sustained chords in the background. Their notes alternate between left and right.
void playPad(Band& band, SoundRandom& random, const std::vector<Chord>& chords, TrackMix mix) {
    for (const Chord& chord : chords) {
        // Each chord begins on the same side, whatever `pan` the caller passed. Four upper notes
        // get -0.6, 0.6, -0.6 and 0.6.
        mix.pan = -0.6;
        for (double hz : chord.withoutBass()) {
            // Lasts the full length of the chord, without the pause that `Band::play` leaves for a
            // synth, so that the chords join.
            band.play(sustain(random, Pad, {.hz = hz, .seconds = band.seconds(chord.beats)}), mix);
            mix.pan = -mix.pan;
        }
        mix.beat += chord.beats;
    }
}

/// Plays a guitar and a bass that accompany a melody.
void accompany(Band& band, const std::vector<Chord>& chords, double beat) {
    for (const Chord& chord : chords) {
        // The patterns have one character for each half beat: eight fill a bar, and four fill the
        // two beats of a `halfBar`.
        bool isFullBar = chord.beats == Bar;
        band.pick(Guitar, chord, isFullBar ? "02342132" : "0234",
                  {.beat = beat, .gain = 0.34, .pan = -0.35, .reverb = 0.25});
        band.play(Bass, chord.bassHz(), {.beat = beat, .gain = 0.45, .reverb = 0.05});
        if (isFullBar) {
            // The bass also plays the second note of the chord, moved down if it is high: A3 goes
            // from 220 to 110 Hz, while D3 stays at 146.8 Hz.
            double secondHz = chord.frequencies()[1];
            if (secondHz > 180) secondHz /= 2;
            band.play(Bass, secondHz, {.beat = beat + 2.5, .gain = 0.3, .reverb = 0.05});
        }
        beat += chord.beats;
    }
}

// `guitarGain` and `bassGain` have no default. If one is left out, it is 0 and the instrument is
// silent.
struct QuietMix {
    double beat = 0, guitarGain, bassGain;
};
/// Plays a guitar and a bass that leave more pauses than those of `accompany`.
void accompanyQuietly(Band& band, const std::vector<Chord>& chords, QuietMix mix) {
    double beat = mix.beat;
    for (const Chord& chord : chords) {
        // Fills four beats whatever the length of the chord, so this function needs chords of a
        // full bar. Otherwise the pattern would overlap the next chord.
        band.pick(Guitar, chord, "0-23-4-1",
                  {.beat = beat, .gain = mix.guitarGain, .pan = -0.3, .reverb = 0.45});
        band.play(Bass, chord.bassHz(), {.beat = beat, .gain = mix.bassGain, .reverb = 0.1});
        beat += chord.beats;
    }
}

// Music for the home screen: a theme, a quiet part, and a variation of the theme. It is long, because the
// home screen repeats it all the time.

constexpr int HomeBars = 60, QuietBar = 24, VariationBar = 40;

// Plays the chords of the theme and its variation. The quiet part between them has chords of its own.
void playHomeChords(Band& band, SoundRandom& random) {
    // Six full bars, two half bars and another full bar: eight bars, as long as the melodies above
    // them.
    const std::vector<Chord> theme = {D, D, G, A, Bm, G, halfBar(Em7), halfBar(A7), D};
    const std::vector<Chord> higher = {D, FSharpMinor, G, A, Bm, Gmaj7, halfBar(Em7), halfBar(A7), D};
    const std::vector<Chord> bridge = {G, A, FSharpMinor, Bm, G, Em7, A, A7};
    // Only four bars, which complete the 60. The A7 at the end leads back to the D at the start of
    // the loop.
    const std::vector<Chord> ending = {G, A, Bm, A7};
    // Only the first pair names its type, and the others follow it. The pairs hold pointers, so
    // the lists aren't copied.
    for (auto& [chords, bar] : {std::pair{&theme, 0},
                                {&higher, 8},
                                {&bridge, 16},
                                {&theme, VariationBar},
                                {&higher, VariationBar + 8},
                                {&ending, VariationBar + 16}}) {
        accompany(band, *chords, bar * Bar);
        playPad(band, random, *chords, {.beat = bar * Bar, .gain = 0.085, .reverb = 0.5});
    }
}

// Covers bars 0 to 23: eight bars each for the santoor, the flute and the kalimba.
void playHomeTheme(Band& band) {
    band.play(Santoor,
              notes("F#5:1.5 E5:.5 D5 A4 | B4:.5 D5:.5 E5 D5:2 | B4 D5:.5 E5:.5 G5 F#5:.5 E5:.5 | "
                    "E5:2.5 -:.5 A4:.5 C#5:.5 | D5 F#5 B5:1.5 A5:.5 | G5:.5 F#5:.5 E5 D5 B4 | "
                    "E5:.5 F#5:.5 G5 F#5:.5 E5:.5 C#5 | D5:3 -"),
              {.gain = 0.62, .pan = 0.15, .reverb = 0.4});
    // Two long notes leave room for the santoor's answers: A5 begins on beat 46, and D5 lasts from
    // beat 60 to 63. The answers end on beats 48 and 64, together with the flute's phrases.
    band.play(Flute,
              notes("A5:1.5 F#5:.5 D5 F#5 | E5:.5 F#5:.5 A5 C#6 A5 | B5:1.5 A5:.5 G5 D5 | "
                    "E5 C#5:.5 E5:.5 A5:2 | B5 A5:.5 F#5:.5 D5 F#5 | G5:1.5 A5:.5 B5 D6 | "
                    "B5:.5 A5:.5 G5 F#5:.5 E5:.5 C#5 | D5:3 -"),
              {.beat = 8 * Bar, .gain = 0.27, .pan = 0.1, .reverb = 0.5});
    // The santoor answers the flute.
    for (auto& [beat, answer] :
         {std::pair{46.0, "A4:.5 C#5:.5 E5:.5 A5:.5"}, {61.0, "A5:.5 F#5:.5 D5:.5 A4:.5 D5"}})
        band.play(Santoor, notes(answer), {.beat = beat, .gain = 0.3, .pan = -0.4, .reverb = 0.5});
    // A note rings for at most 1.8 seconds, which are three beats at this tempo.
    band.play(kalimba,
              notes("-:.5 D5:.5 G5:.5 B5:.5 A5 G5 | -:.5 E5:.5 A5:.5 C#6:.5 B5 A5 | "
                    "-:.5 A4:.5 C#5:.5 F#5:.5 E5 C#5 | D5:1.5 E5:.5 F#5:2 | B5 A5:.5 G5:.5 D5:2 | "
                    "G5 F#5:.5 E5:.5 B4:2 | C#5:.5 E5:.5 A5 G5:.5 F#5:.5 E5 | E5:3 -"),
              {.beat = 16 * Bar, .gain = 0.55, .pan = 0.2, .reverb = 0.45, .noteSeconds = 1.8});
    // A soft second voice of five bars, 19 to 23. It ends where the quiet part begins.
    band.play(Flute, notes("F#5:4 | B5:2 A5:2 | G5:2 B5:2 | A5:4 | G5:3 -"),
              {.beat = 19 * Bar, .gain = 0.11, .pan = -0.3, .reverb = 0.7});
}

void playHomeQuietPart(Band& band, SoundRandom& random) {
    constexpr double Start = QuietBar * Bar;
    // Sixteen chords of one bar fill the bars from `QuietBar` to `VariationBar`. If one is added
    // or removed, the sections no longer line up.
    const std::vector<Chord> chords = {Bm7, Gmaj7,       DoverFSharp, Asus, Em9, Gmaj7, Bm7,  Asus,
                                       Bm,  FSharpMinor, Gmaj7,       D9,   Em7, Gmaj7, Asus, A7};
    accompanyQuietly(band, chords, {.beat = Start, .guitarGain = 0.24, .bassGain = 0.24});
    playPad(band, random, chords, {.beat = Start, .gain = 0.07, .reverb = 0.6});
    band.play(
        kalimba,
        notes("- F#5:2 E5 | D5:3 - | - A4 D5 F#5 | E5:3 - | - G5:2 F#5 | D5:2 B4:2 | - D5 F#5 A5 | E5:3 -"),
        {.beat = Start, .gain = 0.3, .pan = 0.25, .reverb = 0.6, .noteSeconds = 2.2});
    // Takes over from the kalimba after eight bars. The rest of two beats at the end makes room
    // for the santoor, whose four half beats fill beats 158 to 160.
    band.play(Flute,
              notes("F#5:3 D5 | C#5:2 A4:2 | B4:2 D5 F#5 | E5:3 - | G5:2 F#5 E5 | D5:2 F#5:2 | D5:2 E5:2 | "
                    "C#5:2 -:2"),
              {.beat = Start + 8 * Bar, .gain = 0.13, .pan = 0.1, .reverb = 0.7});
    // The last notes lead back to the theme.
    band.play(Santoor, notes("A4:.5 C#5:.5 E5:.5 G5:.5"),
              {.beat = VariationBar * Bar - 2, .gain = 0.32, .pan = 0.15, .reverb = 0.5});
}

void playHomeVariation(Band& band) {
    constexpr double Start = VariationBar * Bar;
    band.play(Santoor,
              notes("F#5 G5:.5 F#5:.5 E5:.5 D5:.5 A4 | B4:.5 D5:.5 E5:.5 F#5:.5 D5:2 | "
                    "B4:.5 C#5:.5 D5:.5 E5:.5 G5:.5 A5:.5 G5:.5 F#5:.5 | E5:2.5 -:.5 A4:.5 C#5:.5 | "
                    "D5:.5 E5:.5 F#5 B5 A5:.5 F#5:.5 | G5 F#5:.5 E5:.5 D5 B4 | "
                    "E5:.5 F#5:.5 G5:.5 B5:.5 A5:.5 G5:.5 E5:.5 C#5:.5 | D5:3 -"),
              {.beat = Start, .gain = 0.58, .pan = 0.15, .reverb = 0.4});
    // Long, soft notes behind the santoor, at about a sixth of its gain.
    band.play(Flute, notes("A5:4 | F#5:2 A5:2 | B5:4 | A5:3 - | B5:2 D6:2 | B5:4 | G5:2 E5:2 | F#5:3 -"),
              {.beat = Start, .gain = 0.1, .pan = -0.3, .reverb = 0.7});
    // A variation of the flute's first melody: the kalimba begins each phrase, and the flute ends it.
    for (auto& [bar, question] : {std::pair{8, "A5:1.5 F#5:.5 D5 F#5 | E5:.5 F#5:.5 A5 C#6:2"},
                                  {12, "B5 A5:.5 F#5:.5 D5 F#5 | G5:1.5 A5:.5 B5:2"}})
        band.play(kalimba, notes(question),
                  {.beat = Start + bar * Bar, .gain = 0.55, .pan = 0.25, .reverb = 0.45, .noteSeconds = 1.8});
    // Bars count from `Start`. The kalimba has bars 8, 9, 12 and 13, and the flute has 10, 11, 14
    // and 15.
    for (auto& [bar, answer] : {std::pair{10, "B5:1.5 A5:.5 G5 D5 | E5 C#5:.5 E5:.5 A5:2"},
                                {14, "D6:.5 B5:.5 G5 F#5:.5 E5:.5 C#5 | D5:3 -"}})
        band.play(Flute, notes(answer),
                  {.beat = Start + bar * Bar, .gain = 0.25, .pan = -0.1, .reverb = 0.5});
    // Plays over the four `ending` chords. Its last note starts one beat, or 0.6 seconds, before
    // the end but may ring for 1.8 seconds, so the remainder sounds at the beginning of the loop.
    band.play(kalimba,
              notes("-:.5 D5:.5 G5:.5 B5:.5 A5 G5 | -:.5 E5:.5 A5:.5 C#6:.5 B5 A5 | "
                    "F#5:.5 A5:.5 B5 A5:.5 F#5:.5 D5 | E5:1.5 G5:.5 E5 C#5"),
              {.beat = Start + 16 * Bar, .gain = 0.55, .pan = 0.2, .reverb = 0.45, .noteSeconds = 1.8});
}

void playHomePercussion(Band& band, SoundRandom& random) {
    for (int bar = 0; bar < HomeBars; bar++) {
        double beat = bar * Bar;
        // Comes before the quiet part is skipped, so the cymbal marks every fourth bar there too.
        if (bar % 4 == 0)
            band.play(fingerCymbal(random), {.beat = beat, .gain = 0.17, .pan = -0.5, .reverb = 0.6});
        bool isQuietPart = bar >= QuietBar && bar < VariationBar;
        if (isQuietPart) continue;
        // The last bar needs its own condition, because the four extra bars break the groups of
        // eight: 59 % 8 is 3. The drums rest in the first half of the bridge, while the shaker
        // goes on.
        bool isEndOfPhrase = bar % 8 == 7 || bar == HomeBars - 1, doDrumsRest = bar >= 16 && bar < 20;
        if (!doDrumsRest)
            band.playTabla(isEndOfPhrase ? "Dha - Na Tin Na Ka Te Te" : "Dha Ge Na Tin Na Ka Dhin Na",
                           {.beat = beat, .gain = 0.55, .pan = 0.1, .reverb = 0.2});
        // The shaker starts later than the drums, both in the theme and in the variation.
        bool hasShaker = bar < VariationBar ? bar >= 8 : bar >= VariationBar + 4;
        // True for bars 8 to 23 and 44 to 59.
        if (hasShaker) band.shakeForBar({.beat = beat, .gain = 0.14, .pan = 0.5, .reverb = 0.2});
    }
}

Sound home(SoundRandom& random) {
    Band band(random, {.beatsPerMinute = 100, .beats = HomeBars * Bar, .isLoop = true});
    // All parts add to the same band at beats counted from the start of the piece, so none depends
    // on where another one ended.
    playHomeChords(band, random);
    playHomeTheme(band);
    playHomeQuietPart(band, random);
    playHomeVariation(band);
    playHomePercussion(band, random);
    return band.mixed({.reverbSeconds = 1.9, .damping = 0.35});
}

Sound match(SoundRandom& random) {
    Band band(random, {.beatsPerMinute = 66, .beats = 16 * Bar, .isLoop = true});
    // One chord for each of the 16 bars. The kalimba plays over the first eight, and the flute
    // over the others.
    const std::vector<Chord> chords = {D9, Gmaj7, Bm7,   Asus, Em9, Gmaj7,       DoverFSharp, Asus,
                                       D9, Bm7,   Gmaj7, A,    Em9, DoverFSharp, Gmaj7,       Asus};
    accompanyQuietly(band, chords, {.guitarGain = 0.42, .bassGain = 0.36});
    playPad(band, random, chords, {.gain = 0.08, .reverb = 0.6});
    band.play(kalimba,
              notes("-:2 F#5 A5 | B5:3 - | -:2 A5 F#5 | E5:3 - | -:2 B4 E5 | F#5:3 - | -:2 A4 D5 | E5:3 -"),
              {.gain = 0.36, .pan = 0.3, .reverb = 0.6, .noteSeconds = 2.2});
    band.play(
        Flute,
        notes("A5:3 F#5 | D5:2 E5:.5 F#5:1.5 | B5:3 A5 | E5:3 - | G5:2 F#5 E5 | D5:3 A4 | B4:2 D5 F#5 | "
              "E5:3 -"),
        {.beat = 8 * Bar, .gain = 0.15, .pan = 0.1, .reverb = 0.7});
    for (int bar = 0; bar < 16; bar++) {
        // Every fourth bar has an additional Na on beat 2.5, which leads into the next group.
        band.playTabla(bar % 4 == 3 ? "Dhin - - Tin - Na Tun -" : "Dhin - - Tin - - Tun -",
                       {.beat = bar * Bar, .gain = 0.36, .pan = 0.2, .reverb = 0.4});
        if (bar % 8 == 0)
            band.play(bell(random, {.hz = noteHz("D5"), .seconds = 4}),
                      {.beat = bar * Bar, .gain = 0.1, .pan = -0.4, .reverb = 0.8});
    }
    return band.mixed({.reverbSeconds = 2.6, .damping = 0.4});
}

Sound dailyBonus(SoundRandom& random) {
    Band band(random, {.beatsPerMinute = 116, .beats = 8 * Bar, .isLoop = true});
    // The beat on which the bar starts, and not its number: it grows by 4.
    double bar = 0;
    for (const Chord& chord : {D, G, D, A, Bm, G, A, A7}) {
        // The strums are cut to 0.5 seconds, just less than a beat at this tempo, so they sound
        // short and rhythmic.
        for (double beat : {0.0, 1.5, 2.5, 3.5})
            band.strum(Guitar, chord.frequencies(),
                       {.beat = bar + beat, .gain = 0.22, .pan = -0.35, .reverb = 0.2, .noteSeconds = 0.5});
        // A frequency ratio of 1.5 is a fifth. For D, the root of 73.4 Hz gives 110.1 Hz, close to
        // A2.
        double root = chord.bassHz(), fifth = root * 1.5;
        for (auto& [beat, hz] : {std::pair{0.0, root}, {1.5, root}, {2.0, fifth}, {3.0, root}})
            band.play(Bass, hz, {.beat = bar + beat, .gain = 0.45, .reverb = 0.05, .noteSeconds = 0.6});
        bar += Bar;
    }
    band.play(marimba,
              notes("A4:.5 D5:.5 F#5:.5 A5:1 F#5:.5 D5 | B5:.5 A5:.5 G5:1 D5:1 -:1 | "
                    "A5:.5 F#5:.5 D5:.5 F#5:1 E5:.5 D5 | E5:1.5 C#5:.5 E5 A5 | "
                    "B5:.5 A5:.5 F#5:.5 D5:1 F#5:.5 B5 | D6:1 B5:.5 G5:.5 A5 G5 | "
                    "E5:.5 A5:.5 C#6:.5 E6:1 C#6:.5 A5 | G5:.5 F#5:.5 E5:1 C#5 -"),
              {.gain = 0.6, .pan = 0.15, .reverb = 0.3, .noteSeconds = 0.8});
    for (double bar = 0; bar < 8 * Bar; bar += Bar) {
        for (double beat : {0.0, 2.0}) band.play(kick(), {.beat = bar + beat, .gain = 0.5, .reverb = 0.05});
        for (double beat : {1.0, 3.0})
            band.play(clap(random), {.beat = bar + beat, .gain = 0.25, .pan = 0.1, .reverb = 0.3});
        band.shakeForBar({.beat = bar, .gain = 0.14, .pan = 0.5, .reverb = 0.2});
    }
    return band.mixed({.reverbSeconds = 1.1, .damping = 0.45});
}

// Music for the cities, a few seconds each

Sound india(SoundRandom& random) {
    // Sixteen beats take 7 seconds, and `Band` adds its ending.
    Band band(random, {.beatsPerMinute = 138, .beats = 4 * Bar});
    band.play(Sitar, notes("A3 D4 D4 D3 | A3 D4 D4 D3 | A3 D4 D4 D3 | A3 D4 D4 D3"),
              {.gain = 0.13, .pan = 0.4, .reverb = 0.4});
    band.play(Sitar,
              notes("D5:.5 E5:.5 G5:.5 A5:.5 C6:1 B5:.5 A5:.5 | G5:.5 A5:.5 G5:.5 E5:.5 F#5:1 D5:1 | "
                    "E5:.5 G5:.5 A5:.5 B5:.5 D6:1.5 C6:.5 | B5:.5 A5:.5 G5:.5 E5:.5 D5:2"),
              {.gain = 0.6, .pan = -0.1, .reverb = 0.35});
    // Sixteen words are eight beats, so this call and the next one fill two bars each.
    band.playTabla("Dha Na Na Dha Dha Tin Tin Dha Dha Tin Tin Na Na Dhin Dhin Dha",
                   {.gain = 0.7, .pan = 0.1, .reverb = 0.2});
    band.playTabla("Dha Te Ge Te Na Te Ka Te Dha Ge Na Ge Dha - - -",
                   {.beat = 2 * Bar, .gain = 0.7, .pan = 0.1, .reverb = 0.2});
    return band.mixed({.reverbSeconds = 1.4, .damping = 0.4});
}

Sound singapore(SoundRandom& random) {
    Band band(random, {.beatsPerMinute = 112, .beats = 3 * Bar});
    double beat = 0;
    for (const char* note : {"G4", "A4", "B4", "D5", "E5", "G5", "A5", "B5", "D6"}) { // a quick run upwards
        // Nine steps of 0.09 end at beat 0.81, before the melody enters on beat 1 after its rest.
        beat += 0.09;
        band.play(Guzheng, noteHz(note), {.beat = beat, .gain = 0.3, .pan = -0.2, .reverb = 0.4});
    }
    band.play(Guzheng,
              notes("- E6:.5 D6:.5 B5 A5 | G5:.5 A5:.5 B5:1 D6:.5 B5:.5 A5 | B5:.5 A5:.5 G5:.5 E5:.5 G5:2"),
              {.gain = 0.6, .pan = -0.1, .reverb = 0.4});
    band.play(Fiddle, notes("-:2 D5:2 | E5:2 G5:2 | E5:2 D5:2"), {.gain = 0.22, .pan = 0.35, .reverb = 0.5});
    // Held for 11 of the 12 beats, so the tones are released before the last beat is over.
    for (const char* note : {"G3", "D4", "B4"})
        band.play(sustain(random, Pad, {.hz = noteHz(note), .seconds = band.seconds(11)}),
                  {.gain = 0.1, .reverb = 0.5});
    // `strike` takes no random generator, so one wave serves for all strokes. `play` still varies
    // their volume and timing.
    Wave woodBlock =
        strike({{.hz = 1250, .gain = 1, .decay = 0.06}, {.hz = 2900, .gain = 0.4, .decay = 0.03}});
    for (int i = 0; i < 11; i++)
        band.play(woodBlock, {.beat = i + 0.5, .gain = 0.1, .pan = 0.5, .reverb = 0.4});
    return band.mixed({.reverbSeconds = 1.7, .damping = 0.35});
}

/// Plays a waltz, so its bars have three beats.
Sound france(SoundRandom& random) {
    constexpr double WaltzBar = 3;
    Band band(random, {.beatsPerMinute = 168, .beats = 6 * WaltzBar});
    // Four notes are enough here, since the chords are strummed and not picked. Their default
    // length of four beats isn't used: the loop advances by `WaltzBar`.
    const Chord Am{"A2 A3 C4 E4"}, E7{"E2 G#3 B3 D4"};
    double bar = 0, lastBar = 5 * WaltzBar;
    for (const Chord& chord : {Am, Am, E7, E7, Am, Am}) {
        band.play(Bass, chord.frequencies()[0], {.beat = bar, .gain = 0.5, .reverb = 0.1});
        // The last bar has only the bass note, under the long final note of the melody.
        if (bar < lastBar)
            for (double beat : {1.0, 2.0})
                band.strum(
                    Guitar, chord.withoutBass(),
                    {.beat = bar + beat, .gain = 0.32, .pan = -0.35, .reverb = 0.15, .noteSeconds = 0.35});
        bar += WaltzBar;
    }
    // Without `WaltzBar`, `notes` would expect four beats and throw at the first "|".
    band.play(
        Accordion,
        notes("E5 A5 C6 | B5:.5 C6:.5 B5 A5 | G#5 B5 D6 | C6:.5 D6:.5 C6 B5 | A5:.5 B5:.5 C6 E6 | A5:2 -",
              WaltzBar),
        {.gain = 0.55, .pan = 0.15, .reverb = 0.3});
    return band.mixed({.reverbSeconds = 1, .damping = 0.45});
}

/// Plays the chime of the clock tower, followed by a march.
Sound london(SoundRandom& random) {
    Band band(random, {.beatsPerMinute = 116, .beats = 3.5 * Bar});
    const Chord F{"F2 C3 F3 A3 C4"}, C7{"C3 G3 Bb3 E4 G4"};
    double beat = 0;
    // 4 + 4 + 4 + 2 beats make the 14 beats of the piece.
    for (const Chord& chord : {F, F, C7, halfBar(F)}) {
        // Slightly shorter than the chord's 4 or 2 beats, which separates the chords. The first
        // chord is played more softly, because the bells have the tune there.
        double seconds = band.seconds(chord.beats == Bar ? 3.7 : 1.8);
        for (double hz : chord.frequencies())
            band.play(
                sustain(random, Strings, {.hz = hz, .seconds = seconds}),
                {.beat = beat, .gain = beat == 0 ? 0.08 : 0.16, .pan = hz > 200 ? 0.4 : -0.2, .reverb = 0.4});
        beat += chord.beats;
    }
    band.play(bell, notes("A4 G4 F4 C4"), {.gain = 0.62, .pan = -0.15, .reverb = 0.5, .noteSeconds = 3.5});
    // Starts after the bar of bells. The last bar is only half as long, and has no "|" after it
    // that would check it.
    band.play(Brass, notes("C5 F5:1.5 G5:.5 A5 | Bb5 A5:.5 G5:.5 E5 G5 | F5:2"),
              {.beat = Bar, .gain = 0.45, .pan = 0.1, .reverb = 0.4});
    band.play(bell, notes("F4"),
              {.beat = 3 * Bar, .gain = 0.4, .pan = -0.3, .reverb = 0.6, .noteSeconds = 3.5});
    // Covers the two full bars of the march. The last stroke of each bar, on beats 7 and 11, comes
    // half a beat later.
    for (int beat = 4; beat < 12; beat++) {
        bool isLastOfBar = beat % 4 == 3;
        band.play(snare(random),
                  {.beat = beat + (isLastOfBar ? 0.5 : 0), .gain = 0.18, .pan = 0.2, .reverb = 0.3});
    }
    return band.mixed({.reverbSeconds = 2, .damping = 0.35});
}

/// Plays jazz with a swing: the second half of each beat comes late.
Sound usa(SoundRandom& random) {
    Band band(random, {.beatsPerMinute = 144, .beats = 4 * Bar});
    constexpr double Late = 2.0 / 3; // the position of these notes in the beat
    band.play(Bass, notes("G2 B2 D3 E3 | F3 E3 D3 B2 | C3 E3 G3 A3 | G2 D3 G2"),
              {.gain = 0.5, .reverb = 0.05});

    std::vector<WrittenNote> melody =
        notes("D5:.5 Bb4:.5 B4:.5 D5:1 E5:.5 G5 | F5:.5 E5:.5 D5:.5 B4:1 G4:.5 - | "
              "E5:.5 G5:.5 A5:.5 Bb5:.5 A5 G5:.5 E5:.5 | D5:.5 B4:.5 G4 G5 -");
    // Exact comparison works because all lengths are multiples of 0.5, which a double stores
    // exactly. The Bb4 on beat 0.5 moves to 0.667, about 0.07 seconds later.
    for (WrittenNote& note : melody)
        if (std::fmod(note.beat, 1) == 0.5) note.beat += Late - 0.5;
    band.play(Piano, melody, {.gain = 0.6, .pan = -0.15, .reverb = 0.25});

    // Short brass chords between the phrases. The first three use the same late position as the
    // melody, and the last one falls on a beat.
    for (auto& [beat, chord] : {std::pair{3 + Late, Chord{"F4 B4 D5"}},
                                {7 + Late, Chord{"F4 B4 D5"}},
                                {11 + Late, Chord{"E4 Bb4 D5"}},
                                {14.0, Chord{"F4 B4 E5"}}})
        for (double hz : chord.frequencies())
            band.play(sustain(random, Brass, {.hz = hz, .seconds = 0.16}),
                      {.beat = beat, .gain = 0.26, .pan = 0.4, .reverb = 0.3});

    for (int beat = 0; beat < 15; beat++) {
        band.play(cymbal(random, {.seconds = 0.35}),
                  {.beat = double(beat), .gain = 0.25, .pan = 0.5, .reverb = 0.15});
        // Odd numbers are the second and fourth beat of a bar. Only these get the snare and a
        // second, late cymbal stroke, which makes the swing audible.
        if (beat % 2 == 0) continue;
        band.play(cymbal(random, {.seconds = 0.2}),
                  {.beat = beat + Late, .gain = 0.18, .pan = 0.5, .reverb = 0.15});
        band.play(snare(random), {.beat = double(beat), .gain = 0.4, .reverb = 0.2});
    }
    return band.mixed({.reverbSeconds = 0.9, .damping = 0.45});
}

} // namespace

// The functions above are local to this source, so other code reaches them through this list. The
// three clips of kind `Music` are those whose bands are loops. The city clips play once and fade
// out. `isLoop` is set in each function, separately from the kind, so keep the two in step.
const std::vector<ClipRecipe> music = {
    {"home-music", {.loudness = -21, .kind = ClipFormat::Music}, home},
    // The app plays the next two clips at 40% volume.
    {"match-music", {.loudness = -17, .kind = ClipFormat::Music}, match},
    {"daily-bonus-music", {.loudness = -17, .kind = ClipFormat::Music}, dailyBonus},
    {"bet-city-india", {.loudness = -16}, india},
    {"bet-city-singapore", {.loudness = -16}, singapore},
    {"bet-city-france", {.loudness = -16}, france},
    {"bet-city-london", {.loudness = -16}, london},
    {"bet-city-usa", {.loudness = -16}, usa},
};
