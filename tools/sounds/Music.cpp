#include "Clips.h"
#include "Instruments.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <stdexcept>
#include <string>

namespace {

/// Parses a melody such as "F#5:1.5 E5:.5 | D5 -". A number after a note is its length in beats; the default
/// is 1. "-" is a rest. Throws if a bar doesn't have `barBeats` beats.
std::vector<Note> phrase(const std::string& text, double barBeats = 4) {
    std::vector<Note> notes;
    std::istringstream words(text);
    double at = 0;
    for (std::string word; words >> word;) {
        if (word == "|") {
            if (std::abs(std::remainder(at, barBeats)) > 1e-6)
                throw std::invalid_argument("bar doesn't add up: " + text);
            continue;
        }
        size_t colon = word.find(':');
        double beats = colon == std::string::npos ? 1 : std::stod(word.substr(colon + 1));
        if (word[0] != '-') notes.push_back({at, beats, noteHz(word.substr(0, colon))});
        at += beats;
    }
    return notes;
}

/// Returns the frequencies of a chord such as "D3 A3 D4", from the bass up.
std::vector<double> chord(const std::string& text) {
    std::vector<double> notes;
    for (const Note& note : phrase(text)) notes.push_back(note.hz);
    return notes;
}

/// Mixes instruments that play together in a room. Their timing has small random errors, like that of human
/// players.
class Band {
public:
    /// If `loops` is true, notes that sound beyond the last beat continue at the beginning. Otherwise, the
    /// music fades out.
    Band(SoundRandom& random, double bpm, double beats, bool loops)
        : random(random), beatSeconds(60 / bpm), loops(loops), dry(beats * beatSeconds + (loops ? 0 : 1.6)),
          sent(dry.seconds()) {}

    double seconds(double beats) const { return beats * beatSeconds; }

    /// Describes how an instrument is mixed: its volume, its position between left and right, and its amount
    /// of reverb.
    struct Place {
        double loud = 1, pan = 0, room = 0.3;
    };

    void play(const Wave& wave, double beat, Place place) {
        double gain = place.loud * random.aroundOne(0.1) / level(wave);
        double at = seconds(beat) + random.between(-0.005, 0.005);
        if (!loops) at = std::max(0.0, at);
        dry.addToLoop(wave, at, gain, place.pan);
        sent.addToLoop(wave, at, gain * place.room, place.pan);
    }
    void play(const PluckedString& string, const std::vector<Note>& notes, double from, Place place) {
        for (const Note& note : notes) play(pluck(random, string, note.hz), from + note.at, place);
    }
    void play(Wave (*mallet)(SoundRandom&, double, double), double ring, const std::vector<Note>& notes,
              double from, Place place) {
        for (const Note& note : notes) play(mallet(random, note.hz, ring), from + note.at, place);
    }
    void play(const SawSynth& reed, const std::vector<Note>& notes, double from, Place place) {
        for (const Note& note : notes)
            play(sustain(random, reed, note.hz, seconds(note.seconds) * 0.92), from + note.at, place);
    }
    /// Plays a melody on one breath.
    void play(const SoloInstrument& voice, std::vector<Note> notes, double from, Place place) {
        for (Note& note : notes) {
            note.at = seconds(note.at);
            note.seconds = seconds(note.seconds) * 0.97;
            note.volume = random.aroundOne(0.08);
        }
        play(legato(random, voice, notes), from, place);
    }

    /// Plucks one string of a chord every half beat. `pattern` has the numbers of the strings: '0' is the
    /// bass, and '-' is a rest.
    void pick(const PluckedString& string, const std::string& notes, const std::string& pattern, double from,
              Place place) {
        std::vector<double> strings = chord(notes);
        for (size_t i = 0; i < pattern.size(); i++)
            if (pattern[i] != '-')
                play(pluck(random, string, strings.at(size_t(pattern[i] - '0'))), from + double(i) / 2,
                     {place.loud * (i % 4 ? 0.75 : 1), place.pan, place.room});
    }
    void strum(const PluckedString& string, const std::string& notes, double beat, Place place,
               double ring = 4) {
        double late = 0;
        for (double note : chord(notes)) {
            play(pluck(random, string, note, ring), beat + late / beatSeconds, place);
            late += 0.014;
        }
    }

    /// Plays strokes on the two hand drums. 'D' and 'I' are strokes on both drums at the same time.
    void drum(const std::string& strokes, double from, double step, Place place) {
        double tonic = noteHz("D4");
        for (size_t i = 0; i < strokes.size(); i++) {
            double beat = from + double(i) * step, accent = i % 4 ? 0.75 : 1;
            auto stroke = [&](Stroke kind, double loud) {
                play(tabla(random, kind, tonic), beat, {place.loud * loud * accent, place.pan, place.room});
            };
            switch (strokes[i]) {
            case 'D':
                stroke(Stroke::Na, 1), stroke(Stroke::Ge, 1);
                break;
            case 'I':
                stroke(Stroke::Tin, 0.8), stroke(Stroke::Ge, 0.9);
                break;
            case 'N':
                stroke(Stroke::Na, 0.9);
                break;
            case 'T':
                stroke(Stroke::Tin, 0.7);
                break;
            case 'U':
                stroke(Stroke::Tun, 0.8);
                break;
            case 'G':
                stroke(Stroke::Ge, 0.8);
                break;
            case 'K':
                stroke(Stroke::Ka, 0.4);
                break;
            case 't':
                stroke(Stroke::Te, 0.4);
                break;
            default:
                break;
            }
        }
    }
    void shake(double from, double beats, double step, Place place) {
        for (double beat = 0; beat < beats; beat += step)
            play(shaker(random), from + beat,
                 {place.loud * (std::fmod(beat, 1) == 0.5 ? 1 : 0.55), place.pan, place.room});
    }

    Sound mixed(Room room) {
        room.loop = loops;
        Sound out = dry;
        Sound wet = room(sent);
        wet.left.resize(out.size()), wet.right.resize(out.size());
        out.add(wet);
        if (!loops) fadeOut(out, 1.2);
        return out;
    }

private:
    SoundRandom& random;
    double beatSeconds;
    bool loops;
    Sound dry, sent;

    /// Returns the loudness of an instrument: the power of its loudest 0.05 seconds. `play` uses it to make
    /// all instruments equally loud.
    static double level(const Wave& wave) {
        auto window = size_t(0.05 * SampleRate);
        double most = 1e-9, sum = 0;
        for (size_t i = 0; i < wave.size(); i++) {
            sum += double(wave[i]) * wave[i];
            if (i >= window) sum -= double(wave[i - window]) * wave[i - window];
            most = std::max(most, sum);
        }
        return 8 * std::sqrt(most / double(window));
    }
};

const char* const D = "D3 A3 D4 F#4 A4";
const char* const D9 = "D3 A3 E4 F#4 A4";
const char* const DoverF = "F#2 D3 A3 D4 F#4";
const char* const G = "G2 D3 B3 D4 G4";
const char* const Gmaj7 = "G2 D3 B3 F#4 A4";
const char* const A = "A2 E3 A3 C#4 E4";
const char* const A7 = "A2 E3 G3 C#4 E4";
const char* const Asus = "A2 E3 A3 D4 E4";
const char* const Bm = "B2 F#3 B3 D4 F#4";
const char* const Bm7 = "B2 F#3 A3 D4 F#4";
const char* const Em7 = "E3 B3 D4 G4 B4";
const char* const Em9 = "E3 G3 B3 D4 F#4";
const char* const Fm = "F#2 C#3 A3 C#4 F#4";

struct Change {
    const char* notes;
    double beats = 4;
};

/// Plays sustained chords without their bass note.
void pad(Band& band, SoundRandom& random, const std::vector<Change>& chords, double from, Band::Place place) {
    for (const Change& change : chords) {
        std::vector<double> notes = chord(change.notes);
        for (size_t i = 1; i < notes.size(); i++)
            band.play(sustain(random, Pad, notes[i], band.seconds(change.beats)), from,
                      {place.loud, i % 2 ? place.pan - 0.6 : place.pan + 0.6, place.room});
        from += change.beats;
    }
}

/// Plays a guitar and a bass that accompany a melody.
void accompany(Band& band, SoundRandom& random, const std::vector<Change>& chords, double from) {
    for (const Change& change : chords) {
        band.pick(Guitar, change.notes, change.beats == 4 ? "02342132" : "0234", from, {0.34, -0.35, 0.25});
        std::vector<double> notes = chord(change.notes);
        double root = notes[0] > 120 ? notes[0] / 2 : notes[0];
        band.play(pluck(random, Bass, root), from, {0.45, 0, 0.05});
        if (change.beats == 4)
            band.play(pluck(random, Bass, notes[1] > 180 ? notes[1] / 2 : notes[1]), from + 2.5,
                      {0.3, 0, 0.05});
        from += change.beats;
    }
}

/// Music for the home screen: a melody, a quiet part, and a variation of the melody. It is long, because the
/// home screen repeats it all the time.
Sound home(SoundRandom& random) {
    constexpr double Quiet = 24 * 4, Return = 40 * 4, Bars = 60;
    Band band(random, 100, Bars * 4, true);
    const std::vector<Change> tune = {{D}, {D}, {G}, {A}, {Bm}, {G}, {Em7, 2}, {A7, 2}, {D}};
    const std::vector<Change> higher = {{D}, {Fm}, {G}, {A}, {Bm}, {Gmaj7}, {Em7, 2}, {A7, 2}, {D}};
    const std::vector<Change> away = {{G}, {A}, {Fm}, {Bm}, {G}, {Em7}, {A}, {A7}};
    const std::vector<Change> quiet = {{Bm7}, {Gmaj7}, {DoverF}, {Asus}, {Em9}, {Gmaj7}, {Bm7},  {Asus},
                                       {Bm},  {Fm},    {Gmaj7},  {D9},   {Em7}, {Gmaj7}, {Asus}, {A7}};
    const std::vector<Change> back = {{G}, {A}, {Bm}, {A7}};

    for (auto& [chords, bar] :
         {std::pair{&tune, 0}, {&higher, 8}, {&away, 16}, {&tune, 40}, {&higher, 48}, {&back, 56}}) {
        accompany(band, random, *chords, bar * 4);
        pad(band, random, *chords, bar * 4, {0.085, 0, 0.5});
    }

    band.play(
        Santoor,
        phrase("F#5:1.5 E5:.5 D5 A4 | B4:.5 D5:.5 E5 D5:2 | B4 D5:.5 E5:.5 G5 F#5:.5 E5:.5 | E5:2.5 -:.5 "
               "A4:.5 C#5:.5 | "
               "D5 F#5 B5:1.5 A5:.5 | G5:.5 F#5:.5 E5 D5 B4 | E5:.5 F#5:.5 G5 F#5:.5 E5:.5 C#5 | D5:3 -"),
        0, {0.62, 0.15, 0.4});
    band.play(
        Flute,
        phrase("A5:1.5 F#5:.5 D5 F#5 | E5:.5 F#5:.5 A5 C#6 A5 | B5:1.5 A5:.5 G5 D5 | E5 C#5:.5 E5:.5 A5:2 | "
               "B5 A5:.5 F#5:.5 D5 F#5 | G5:1.5 A5:.5 B5 D6 | B5:.5 A5:.5 G5 F#5:.5 E5:.5 C#5 | D5:3 -"),
        32, {0.27, 0.1, 0.5});
    for (auto& [beat, answer] :
         {std::pair{46.0, "A4:.5 C#5:.5 E5:.5 A5:.5"}, {61.0, "A5:.5 F#5:.5 D5:.5 A4:.5 D5"}})
        band.play(Santoor, phrase(answer, 1), beat, {0.3, -0.4, 0.5});
    band.play(kalimba, 1.8,
              phrase("-:.5 D5:.5 G5:.5 B5:.5 A5 G5 | -:.5 E5:.5 A5:.5 C#6:.5 B5 A5 | -:.5 A4:.5 C#5:.5 "
                     "F#5:.5 E5 C#5 | D5:1.5 E5:.5 F#5:2 | "
                     "B5 A5:.5 G5:.5 D5:2 | G5 F#5:.5 E5:.5 B4:2 | C#5:.5 E5:.5 A5 G5:.5 F#5:.5 E5 | E5:3 -"),
              64, {0.55, 0.2, 0.45});
    band.play(Flute, phrase("F#5:4 | B5:2 A5:2 | G5:2 B5:2 | A5:4 | G5:3 -"), 76, {0.11, -0.3, 0.7});

    double at = Quiet;
    for (const Change& change : quiet) {
        band.pick(Guitar, change.notes, "0-23-4-1", at, {0.24, -0.3, 0.45});
        double root = chord(change.notes)[0];
        band.play(pluck(random, Bass, root > 120 ? root / 2 : root), at, {0.24, 0, 0.1});
        at += change.beats;
    }
    pad(band, random, quiet, Quiet, {0.07, 0, 0.6});
    band.play(kalimba, 2.2,
              phrase("- F#5:2 E5 | D5:3 - | - A4 D5 F#5 | E5:3 - | - G5:2 F#5 | D5:2 B4:2 | - D5 F#5 A5 | "
                     "E5:3 -"),
              Quiet, {0.3, 0.25, 0.6});
    band.play(Flute,
              phrase("F#5:3 D5 | C#5:2 A4:2 | B4:2 D5 F#5 | E5:3 - | G5:2 F#5 E5 | D5:2 F#5:2 | D5:2 E5:2 | "
                     "C#5:2 -:2"),
              Quiet + 32, {0.13, 0.1, 0.7});
    band.play(Santoor, phrase("A4:.5 C#5:.5 E5:.5 G5:.5", 2), Return - 2, {0.32, 0.15, 0.5});

    band.play(Santoor,
              phrase("F#5 G5:.5 F#5:.5 E5:.5 D5:.5 A4 | B4:.5 D5:.5 E5:.5 F#5:.5 D5:2 | B4:.5 C#5:.5 D5:.5 "
                     "E5:.5 G5:.5 A5:.5 G5:.5 F#5:.5 | E5:2.5 -:.5 A4:.5 C#5:.5 | "
                     "D5:.5 E5:.5 F#5 B5 A5:.5 F#5:.5 | G5 F#5:.5 E5:.5 D5 B4 | E5:.5 F#5:.5 G5:.5 B5:.5 "
                     "A5:.5 G5:.5 E5:.5 C#5:.5 | D5:3 -"),
              Return, {0.58, 0.15, 0.4});
    band.play(Flute, phrase("A5:4 | F#5:2 A5:2 | B5:4 | A5:3 - | B5:2 D6:2 | B5:4 | G5:2 E5:2 | F#5:3 -"),
              Return, {0.1, -0.3, 0.7});
    // A variation of the flute's first melody: the kalimba begins each phrase, and the flute ends it.
    for (auto& [beat, question] : {std::pair{Return + 32, "A5:1.5 F#5:.5 D5 F#5 | E5:.5 F#5:.5 A5 C#6:2"},
                                   {Return + 48, "B5 A5:.5 F#5:.5 D5 F#5 | G5:1.5 A5:.5 B5:2"}})
        band.play(kalimba, 1.8, phrase(question), beat, {0.55, 0.25, 0.45});
    for (auto& [beat, answer] : {std::pair{Return + 40, "B5:1.5 A5:.5 G5 D5 | E5 C#5:.5 E5:.5 A5:2"},
                                 {Return + 56, "D6:.5 B5:.5 G5 F#5:.5 E5:.5 C#5 | D5:3 -"}})
        band.play(Flute, phrase(answer), beat, {0.25, -0.1, 0.5});
    band.play(kalimba, 1.8,
              phrase("-:.5 D5:.5 G5:.5 B5:.5 A5 G5 | -:.5 E5:.5 A5:.5 C#6:.5 B5 A5 | F#5:.5 A5:.5 B5 A5:.5 "
                     "F#5:.5 D5 | E5:1.5 G5:.5 E5 C#5"),
              Return + 64, {0.55, 0.2, 0.45});

    for (int bar = 0; bar < Bars; bar++) {
        if (bar % 4 == 0) band.play(fingerCymbal(random), bar * 4, {0.17, -0.5, 0.6});
        if (bar >= 24 && bar < 40) continue;
        bool last = bar % 8 == 7 || bar == Bars - 1, rests = bar >= 16 && bar < 20;
        if (!rests) band.drum(last ? "D-NTNKtt" : "DGNTNKIN", bar * 4, 0.5, {0.55, 0.1, 0.2});
        if (bar >= 8 && (bar < 40 || bar >= 44)) band.shake(bar * 4, 4, 0.5, {0.14, 0.5, 0.2});
    }
    return band.mixed({1.9, 0.35});
}

Sound match(SoundRandom& random) {
    Band band(random, 66, 64, true);
    const std::vector<Change> chords = {{D9}, {Gmaj7}, {Bm7},   {Asus}, {Em9}, {Gmaj7},  {DoverF}, {Asus},
                                        {D9}, {Bm7},   {Gmaj7}, {A},    {Em9}, {DoverF}, {Gmaj7},  {Asus}};
    double at = 0;
    for (const Change& change : chords) {
        band.pick(Guitar, change.notes, "0-23-4-1", at, {0.42, -0.3, 0.45});
        double root = chord(change.notes)[0];
        band.play(pluck(random, Bass, root > 120 ? root / 2 : root), at, {0.36, 0, 0.1});
        at += change.beats;
    }
    pad(band, random, chords, 0, {0.08, 0, 0.6});
    band.play(kalimba, 2.2,
              phrase("-:2 F#5 A5 | B5:3 - | -:2 A5 F#5 | E5:3 - | -:2 B4 E5 | F#5:3 - | -:2 A4 D5 | E5:3 -"),
              0, {0.36, 0.3, 0.6});
    band.play(Flute,
              phrase("A5:3 F#5 | D5:2 E5:.5 F#5:1.5 | B5:3 A5 | E5:3 - | G5:2 F#5 E5 | D5:3 A4 | B4:2 D5 F#5 "
                     "| E5:3 -"),
              32, {0.15, 0.1, 0.7});
    for (int bar = 0; bar < 16; bar++) {
        band.drum(bar % 4 == 3 ? "I--T-NU-" : "I--T--U-", bar * 4, 0.5, {0.36, 0.2, 0.4});
        if (bar % 8 == 0) band.play(bell(random, noteHz("D5"), 4), bar * 4, {0.1, -0.4, 0.8});
    }
    return band.mixed({2.6, 0.4});
}

Sound dailyBonus(SoundRandom& random) {
    Band band(random, 116, 32, true);
    const std::vector<Change> chords = {{D}, {G}, {D}, {A}, {Bm}, {G}, {A}, {A7}};
    double at = 0;
    for (const Change& change : chords) {
        for (double beat : {0.0, 1.5, 2.5, 3.5})
            band.strum(Guitar, change.notes, at + beat, {0.22, -0.35, 0.2}, 0.5);
        double root = chord(change.notes)[0];
        if (root > 120) root /= 2;
        for (double beat : {0.0, 1.5, 2.0, 3.0})
            band.play(pluck(random, Bass, beat == 2 ? root * 1.5 : root, 0.6), at + beat, {0.45, 0, 0.05});
        at += 4;
    }
    band.play(marimba, 0.8,
              phrase("A4:.5 D5:.5 F#5:.5 A5:1 F#5:.5 D5 | B5:.5 A5:.5 G5:1 D5:1 -:1 | A5:.5 F#5:.5 D5:.5 "
                     "F#5:1 E5:.5 D5 | E5:1.5 C#5:.5 E5 A5 | "
                     "B5:.5 A5:.5 F#5:.5 D5:1 F#5:.5 B5 | D6:1 B5:.5 G5:.5 A5 G5 | E5:.5 A5:.5 C#6:.5 E6:1 "
                     "C#6:.5 A5 | G5:.5 F#5:.5 E5:1 C#5 -"),
              0, {0.6, 0.15, 0.3});
    for (int bar = 0; bar < 8; bar++) {
        for (double beat : {0.0, 2.0}) band.play(kick(), bar * 4 + beat, {0.5, 0, 0.05});
        for (double beat : {1.0, 3.0}) band.play(clap(random), bar * 4 + beat, {0.25, 0.1, 0.3});
        band.shake(bar * 4, 4, 0.5, {0.14, 0.5, 0.2});
    }
    return band.mixed({1.1, 0.45});
}

// Music for the cities, a few seconds each

Sound india(SoundRandom& random) {
    Band band(random, 138, 16, false);
    for (double beat = 0; beat < 15; beat += 4)
        for (auto& [late, note] : {std::pair{0.0, "A3"}, {1.0, "D4"}, {2.0, "D4"}, {3.0, "D3"}})
            band.play(pluck(random, Sitar, noteHz(note)), beat + late, {0.13, 0.4, 0.4});
    band.play(Sitar,
              phrase("D5:.5 E5:.5 G5:.5 A5:.5 C6:1 B5:.5 A5:.5 | G5:.5 A5:.5 G5:.5 E5:.5 F#5:1 D5:1 | "
                     "E5:.5 G5:.5 A5:.5 B5:.5 D6:1.5 C6:.5 | B5:.5 A5:.5 G5:.5 E5:.5 D5:2"),
              0, {0.6, -0.1, 0.35});
    band.drum("DNNDDTTDDTTNNIID", 0, 0.5, {0.7, 0.1, 0.2});
    band.drum("DtGtNtKtDGNGD---", 8, 0.5, {0.7, 0.1, 0.2});
    return band.mixed({1.4, 0.4});
}

Sound singapore(SoundRandom& random) {
    Band band(random, 112, 12, false);
    double sweep = 0;
    for (const char* note : {"G4", "A4", "B4", "D5", "E5", "G5", "A5", "B5", "D6"})
        band.play(pluck(random, Guzheng, noteHz(note)), sweep += 0.09, {0.3, -0.2, 0.4});
    band.play(Guzheng,
              phrase("- E6:.5 D6:.5 B5 A5 | G5:.5 A5:.5 B5:1 D6:.5 B5:.5 A5 | B5:.5 A5:.5 G5:.5 E5:.5 G5:2"),
              0, {0.6, -0.1, 0.4});
    band.play(Fiddle, phrase("-:2 D5:2 | E5:2 G5:2 | E5:2 D5:2"), 0, {0.22, 0.35, 0.5});
    for (const char* note : {"G3", "D4", "B4"})
        band.play(sustain(random, Pad, noteHz(note), band.seconds(11)), 0, {0.1, 0, 0.5});
    for (int beat = 0; beat < 11; beat++)
        band.play(strike({{1250, 1, 0.06}, {2900, 0.4, 0.03}}), beat + 0.5, {0.1, 0.5, 0.4});
    return band.mixed({1.7, 0.35});
}

Sound france(SoundRandom& random) {
    Band band(random, 168, 18, false);
    const char* const Am = "A2 A3 C4 E4";
    const char* const E7 = "E2 G#3 B3 D4";
    double at = 0;
    for (const char* notes : {Am, Am, E7, E7, Am, Am}) {
        band.play(pluck(random, Bass, chord(notes)[0]), at, {0.5, 0, 0.1});
        for (double beat : {1.0, 2.0})
            if (at < 15)
                band.strum(Guitar, std::string(notes).substr(3), at + beat, {0.32, -0.35, 0.15}, 0.35);
        at += 3;
    }
    band.play(
        Accordion,
        phrase("E5 A5 C6 | B5:.5 C6:.5 B5 A5 | G#5 B5 D6 | C6:.5 D6:.5 C6 B5 | A5:.5 B5:.5 C6 E6 | A5:2 -",
               3),
        0, {0.55, 0.15, 0.3});
    return band.mixed({1, 0.45});
}

/// Plays the chime of the clock tower, followed by a march.
Sound london(SoundRandom& random) {
    Band band(random, 116, 14, false);
    const char* const F = "F2 C3 F3 A3 C4";
    const char* const C7 = "C3 G3 Bb3 E4 G4";
    double at = 0;
    for (const char* notes : {F, F, C7, F}) {
        for (double note : chord(notes))
            band.play(sustain(random, Strings, note, band.seconds(at < 12 ? 3.7 : 1.8)), at,
                      {at == 0 ? 0.08 : 0.16, note > 200 ? 0.4 : -0.2, 0.4});
        at += 4;
    }
    for (const Note& note : phrase("A4 G4 F4 C4"))
        band.play(bell(random, note.hz, 3.5), note.at, {0.62, -0.15, 0.5});
    band.play(Brass, phrase("C5 F5:1.5 G5:.5 A5 | Bb5 A5:.5 G5:.5 E5 G5 | F5:2"), 4, {0.45, 0.1, 0.4});
    band.play(bell(random, noteHz("F4"), 3.5), 12, {0.4, -0.3, 0.6});
    for (int beat = 4; beat < 12; beat++)
        band.play(snare(random), beat + (beat % 4 == 3 ? 0.5 : 0), {0.18, 0.2, 0.3});
    return band.mixed({2, 0.35});
}

Sound usa(SoundRandom& random) {
    Band band(random, 144, 16, false);
    const double swung = 2.0 / 3;
    double beat = 0;
    for (const char* note :
         {"G2", "B2", "D3", "E3", "F3", "E3", "D3", "B2", "C3", "E3", "G3", "A3", "G2", "D3", "G2"})
        band.play(pluck(random, Bass, noteHz(note)), beat++, {0.5, 0, 0.05});
    auto swing = [&](std::vector<Note> notes) {
        for (Note& note : notes)
            if (std::fmod(note.at, 1) == 0.5) note.at += swung - 0.5;
        return notes;
    };
    band.play(Piano,
              swing(phrase("D5:.5 Bb4:.5 B4:.5 D5:1 E5:.5 G5 | F5:.5 E5:.5 D5:.5 B4:1 G4:.5 - | E5:.5 G5:.5 "
                           "A5:.5 Bb5:.5 A5 G5:.5 E5:.5 | D5:.5 B4:.5 G4 G5 -")),
              0, {0.6, -0.15, 0.25});
    for (auto& [at, notes] : {std::pair{3.0 + swung, "F4 B4 D5"},
                              {7.0 + swung, "F4 B4 D5"},
                              {11.0 + swung, "E4 Bb4 D5"},
                              {14.0, "F4 B4 E5"}})
        for (double note : chord(notes)) band.play(sustain(random, Brass, note, 0.16), at, {0.26, 0.4, 0.3});
    for (int i = 0; i < 15; i++) {
        band.play(0.3 * cymbal(random, 0.35), i, {0.25, 0.5, 0.15});
        if (i % 2)
            band.play(0.3 * cymbal(random, 0.2), i + swung, {0.18, 0.5, 0.15}),
                band.play(snare(random), i, {0.4, 0, 0.2});
    }
    return band.mixed({0.9, 0.45});
}

} // namespace

const std::vector<ClipRecipe> music = {
    {"home-music", -21, ClipRecipe::Music, 1, home},
    {"match-music", -17, ClipRecipe::Music, 1, match}, // the app plays this and the next clip at 40% volume
    {"daily-bonus-music", -17, ClipRecipe::Music, 1, dailyBonus},
    {"bet-city-india", -16, ClipRecipe::Mono, 1, india},
    {"bet-city-singapore", -16, ClipRecipe::Mono, 1, singapore},
    {"bet-city-france", -16, ClipRecipe::Mono, 1, france},
    {"bet-city-london", -16, ClipRecipe::Mono, 1, london},
    {"bet-city-usa", -16, ClipRecipe::Mono, 1, usa},
};
