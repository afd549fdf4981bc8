#include "Instruments.h"

#include <algorithm>
#include <cmath>

Wave strike(const std::vector<Partial>& partials, double contact) {
    double longest = 0;
    for (const Partial& partial : partials) longest = std::max(longest, partial.seconds);
    Wave out(size_t(longest * 1.1 * SampleRate));
    for (const Partial& partial : partials) {
        if (partial.hz > 0.45 * SampleRate || partial.seconds <= 0) continue;
        // The longer the contact, the weaker are the high frequencies.
        double swings = partial.hz * contact, room = 1 - 4 * swings * swings;
        double moved = std::abs(room) < 1e-3 ? Pi / 4 : std::abs(std::cos(Pi * swings) / room);
        double turn = 2 * Pi * partial.hz / SampleRate,
               keep = std::pow(10, -3 / (partial.seconds * SampleRate));
        double a = 2 * keep * std::cos(turn), b = -keep * keep;
        double before = 0, now = partial.gain * moved * std::sin(turn);
        auto length = std::min(out.size(), size_t(partial.seconds * 1.1 * SampleRate));
        for (size_t i = 1; i < length; i++) {
            out[i] += float(now);
            double next = a * now + b * before;
            before = now, now = next;
        }
    }
    return out;
}

Wave pitchGlide(double fromHz, double toHz, double slideSeconds, double seconds) {
    Wave out(size_t(seconds * 1.1 * SampleRate));
    double phase = 0;
    for (size_t i = 0; i < out.size(); i++) {
        double t = double(i) / SampleRate;
        phase += 2 * Pi * (toHz + (fromHz - toHz) * std::exp(-3 * t / slideSeconds)) / SampleRate;
        out[i] = float(std::sin(phase) * std::pow(10, -3 * t / seconds) * std::min(1.0, t / 0.0015));
    }
    return out;
}

Wave noiseBurst(SoundRandom& random, double hz, double resonance, double attack, double seconds) {
    Wave out(size_t((attack + seconds) * 1.1 * SampleRate));
    Filter band(Filter::Band, hz, resonance);
    for (size_t i = 0; i < out.size(); i++) {
        double t = double(i) / SampleRate;
        double volume = t < attack ? t / attack : std::pow(10, -3 * (t - attack) / seconds);
        out[i] = float(band(random.noise()) * volume * std::sqrt(resonance));
    }
    return out;
}

Wave whoosh(SoundRandom& random, double seconds, double lowHz, double highHz, double top, double resonance) {
    Wave out(size_t(seconds * SampleRate));
    Filter body(Filter::Band, lowHz, resonance), air(Filter::Band, lowHz * 2.7, resonance * 0.7);
    Filter roof(Filter::Low, lowHz * 3);
    for (size_t i = 0; i < out.size(); i++) {
        double t = double(i) / double(out.size());
        double rise = t < top ? t / top : (1 - t) / (1 - top);
        double hump = std::pow(std::sin(rise * Pi / 2), 2.2);
        if (i % 16 == 0) {
            double now = lowHz * std::pow(highHz / lowHz, std::pow(std::sin(rise * Pi / 2), 1.5));
            body.tune(now), air.tune(now * 2.7), roof.tune(now * 3);
        }
        double noise = roof(random.noise());
        out[i] = float((body(noise) + 0.35 * air(noise)) * hump);
    }
    return out;
}

// Mallets, bells and glass

namespace {

struct Mode {
    double ratio, gain, ring; ///< frequency, strength and duration, relative to the lowest mode
};

std::vector<Partial> partialsAt(SoundRandom& random, const std::vector<Mode>& modes, double hz,
                                double seconds, double spread = 0.0008) {
    std::vector<Partial> partials;
    for (const Mode& mode : modes)
        partials.push_back({hz * mode.ratio * random.aroundOne(spread), mode.gain, seconds * mode.ring});
    return partials;
}

/// Returns the duration of a note. Higher notes are shorter.
double decayAt(double hz, double seconds) { return seconds * std::pow(440 / hz, 0.35); }

} // namespace

Wave marimba(SoundRandom& random, double hz, double seconds) {
    return strike(partialsAt(random, {{1, 1, 1}, {3.94, 0.22, 0.28}, {9.3, 0.06, 0.1}}, hz,
                             decayAt(hz, seconds)),
                  0.0009) +
           0.25 * noiseBurst(random, hz * 1.8, 1.5, 0.001, 0.035);
}

Wave kalimba(SoundRandom& random, double hz, double seconds) {
    return strike(partialsAt(random,
                             {{1, 1, 1},
                              {1.0016, 0.25, 0.9},
                              {2.01, 0.13, 0.5},
                              {5.35, 0.16, 0.16},
                              {13.2, 0.04, 0.05}},
                             hz, decayAt(hz, seconds)),
                  0.0005) +
           strike({{180, 0.12, 0.08}, {310, 0.08, 0.06}}, 0.001) +
           0.12 * noiseBurst(random, 2600, 1, 0.0005, 0.012);
}

Wave musicBox(SoundRandom& random, double hz, double seconds) {
    return strike(partialsAt(random,
                             {{1, 1, 1},
                              {1.0012, 0.3, 1.1},
                              {2, 0.25, 0.7},
                              {3.01, 0.12, 0.4},
                              {6.3, 0.09, 0.15},
                              {11.2, 0.03, 0.06}},
                             hz, decayAt(hz, seconds)),
                  0.0004);
}

Wave glockenspiel(SoundRandom& random, double hz, double seconds) {
    return strike(
        partialsAt(
            random,
            {{1, 1, 1}, {1.0009, 0.3, 1.1}, {2.756, 0.34, 0.45}, {5.404, 0.16, 0.2}, {8.93, 0.06, 0.1}}, hz,
            decayAt(hz, seconds)),
        0.00018);
}

Wave bell(SoundRandom& random, double hz, double seconds) {
    return strike(partialsAt(random,
                             {{0.5, 0.3, 1.3},
                              {1, 1, 1},
                              {1.003, 0.4, 1},
                              {1.19, 0.3, 0.7},
                              {1.5, 0.2, 0.5},
                              {2, 0.6, 0.6},
                              {2.51, 0.2, 0.35},
                              {3.01, 0.3, 0.3},
                              {4.02, 0.2, 0.2},
                              {5.4, 0.12, 0.12},
                              {6.8, 0.07, 0.08}},
                             hz, decayAt(hz, seconds)),
                  0.0004);
}

Wave glass(SoundRandom& random, double hz, double seconds) {
    return strike(
        partialsAt(random,
                   {{1, 1, 1}, {1.004, 0.5, 0.9}, {2.32, 0.5, 0.55}, {4.25, 0.3, 0.3}, {6.63, 0.15, 0.18}},
                   hz, decayAt(hz, seconds), 0.002),
        0.0001);
}

Wave coin(SoundRandom& random, double hz, double seconds) {
    return strike(partialsAt(random,
                             {{1, 1, 1},
                              {1.006, 0.6, 0.9},
                              {1.73, 0.45, 0.8},
                              {2.33, 0.6, 0.6},
                              {2.95, 0.3, 0.5},
                              {3.91, 0.35, 0.35}},
                             hz, seconds, 0.006),
                  0.00005) +
           0.3 * noiseBurst(random, hz * 1.6, 0.8, 0.0003, 0.008);
}

// Strings

const PluckedString Guitar{
    .ring = 3.2, .dull = 0.08, .place = 0.21, .strings = 2, .apart = 0.0004, .nail = 0.03};
const PluckedString Santoor{
    .ring = 2.6, .dull = 0.045, .place = 0.11, .stiff = 0.0001, .strings = 3, .apart = 0.0009, .nail = 0.05};
const PluckedString Sitar{
    .ring = 3, .dull = 0.03, .place = 0.09, .strings = 2, .apart = 0.0007, .sweep = 0.011, .nail = 0.05};
const PluckedString Bass{.ring = 2.2, .dull = 0.3, .place = 0.23, .nail = 0.02};
const PluckedString Harp{.ring = 3, .dull = 0.16, .place = 0.31, .nail = 0.015};
const PluckedString Piano{
    .ring = 4, .dull = 0.12, .place = 0.12, .stiff = 0.0003, .strings = 3, .apart = 0.0004, .nail = 0.03};
const PluckedString Guzheng{
    .ring = 2.8, .dull = 0.05, .place = 0.14, .strings = 2, .apart = 0.0006, .nail = 0.04};

namespace {

/// Resonances of the wooden body behind the strings. The body amplifies frequencies near its resonances.
const std::vector<Partial> BodyResonances = {
    {104, 0.09, 0.16}, {212, 0.12, 0.12}, {405, 0.07, 0.09}, {640, 0.04, 0.06}};

double bodyGain(double hz, double body) {
    double gain = 1;
    for (const Partial& tone : BodyResonances) {
        double off = (hz - tone.hz) / (0.14 * tone.hz);
        gain += 9 * body * tone.gain / (1 + off * off);
    }
    return gain;
}

} // namespace

Wave pluck(SoundRandom& random, const PluckedString& string, double hz, double seconds) {
    std::vector<Partial> partials;
    double time = string.ring * std::pow(220 / hz, 0.45), place = string.place * random.aroundOne(0.08);
    for (int unison = 0; unison < string.strings; unison++) {
        double offset = string.strings == 1 ? 0 : 2.0 * unison / (string.strings - 1) - 1;
        double pitch = hz * (1 + offset * string.apart * random.aroundOne(0.3));
        bool after = unison % 2; // every other string is quieter, but sounds longer
        for (int n = 1; n <= 48; n++) {
            double at = pitch * n * std::sqrt(1 + string.stiff * n * n);
            if (at > 16000) break;
            double gain = std::sin(Pi * n * place) / n * std::exp(-string.dull * (n - 1)) *
                          bodyGain(at, string.body) * random.aroundOne(0.12) * (after ? 0.4 : 1) /
                          string.strings;
            double lasts = time / (1 + std::pow(at / 1900, 1.15)) * (after ? 1.8 : 1);
            lasts = std::min(lasts, seconds);
            partials.push_back({at, gain, lasts});
            // To let a partial swell up late, add a short inverted copy, which cancels its start.
            if (string.sweep > 0 && n > 2)
                partials.push_back({at, -0.85 * gain, std::min(lasts, string.sweep * n * 2)});
        }
    }
    return strike(partials, 0.00015) + string.body * strike(BodyResonances, 0.001) +
           string.nail * 3 * noiseBurst(random, std::min(5000.0, hz * 6), 0.8, 0.0006, 0.02);
}

// Held tones

const SawSynth Pad{.voices = 5,
                   .apart = 0.003,
                   .blend = 0.3,
                   .attack = 0.7,
                   .release = 1.1,
                   .dark = 420,
                   .bright = 900,
                   .settle = 1.5};
const SawSynth Strings{.voices = 5,
                       .apart = 0.003,
                       .blend = 0.55,
                       .attack = 0.12,
                       .release = 0.25,
                       .dark = 900,
                       .bright = 2600,
                       .settle = 0.8,
                       .vibrato = 0.004};
const SawSynth Brass{.voices = 3,
                     .apart = 0.002,
                     .blend = 0.4,
                     .attack = 0.035,
                     .release = 0.1,
                     .dark = 900,
                     .bright = 4200,
                     .settle = 0.22,
                     .vibrato = 0.002};
const SawSynth Accordion{.voices = 3,
                         .apart = 0.0055,
                         .attack = 0.03,
                         .release = 0.06,
                         .dark = 2400,
                         .bright = 3400,
                         .settle = 0.2};

namespace {

/// Returns a sawtooth wave. The corrections remove harmonics that are too high for the sample rate.
double sawtooth(double phase, double step) {
    double value = 2 * phase - 1;
    if (phase < step) {
        double x = phase / step;
        value -= 2 * x - x * x - 1;
    } else if (phase > 1 - step) {
        double x = (phase - 1) / step;
        value -= x * x + 2 * x + 1;
    }
    return value;
}

} // namespace

Wave sustain(SoundRandom& random, const SawSynth& reed, double hz, double seconds) {
    Wave out(size_t((seconds + reed.release) * SampleRate));
    struct Tooth {
        double phase, pitch, drift, drifting, gain;
    };
    std::vector<Tooth> teeth;
    for (int i = 0; i < reed.voices; i++) {
        double offset = reed.voices == 1 ? 0 : 2.0 * i / (reed.voices - 1) - 1;
        teeth.push_back({random.uniform(), hz * (1 + reed.apart * offset), random.between(0.2, 0.7),
                         random.between(0, 6), offset == 0 ? 1 : reed.blend});
    }
    Filter tone(Filter::Low, reed.dark, 0.8), soft(Filter::Low, reed.dark * 2, 0.6);
    for (size_t i = 0; i < out.size(); i++) {
        double t = double(i) / SampleRate, sum = 0;
        double bend = reed.vibrato * std::min(1.0, t / 0.5) * std::sin(2 * Pi * 5.3 * t);
        for (Tooth& tooth : teeth) {
            double step = tooth.pitch *
                          (1 + bend + 0.0006 * std::sin(2 * Pi * tooth.drift * t + tooth.drifting)) /
                          SampleRate;
            sum += tooth.gain * sawtooth(tooth.phase, step);
            if ((tooth.phase += step) >= 1) tooth.phase -= 1;
        }
        double in = std::min(1.0, t / reed.attack), out1 = t < seconds ? 1 : 1 - (t - seconds) / reed.release;
        double volume = in * in * (3 - 2 * in) * out1 * out1;
        if (i % 16 == 0) {
            double open = t < reed.attack ? in : std::exp(-(t - reed.attack) / reed.settle);
            double at = (reed.dark + (reed.bright - reed.dark) * open) * std::pow(hz / 440, 0.3);
            tone.tune(at), soft.tune(at * 1.8);
        }
        out[i] = float(soft(tone(sum)) * volume / std::sqrt(reed.voices) * 0.4);
    }
    return out;
}

const SoloInstrument Flute{{1, 0.32, 0.16, 0.05, 0.03, 0.01}, 0.10, 0.005, 0.035};
const SoloInstrument Fiddle{{1, 0.62, 0.45, 0.36, 0.22, 0.16, 0.12, 0.07, 0.05, 0.03}, 0.02, 0.009, 0.045};
const SoloInstrument Whistle{{1, 0.03, 0.02}, 0.05, 0.006, 0.03};

Wave legato(SoundRandom& random, const SoloInstrument& voice, const std::vector<Note>& notes) {
    double end = 0;
    for (const Note& note : notes) end = std::max(end, note.at + note.seconds + 0.25);
    Wave out(size_t(end * SampleRate));
    double phase = 0, pitch = notes.front().hz * (1 - voice.scoop), volume = 0;
    Filter breath(Filter::Band, pitch, 3), air(Filter::Band, 3000, 0.6);
    size_t playing = 0;
    for (size_t i = 0; i < out.size(); i++) {
        double t = double(i) / SampleRate;
        while (playing + 1 < notes.size() && t >= notes[playing + 1].at) playing++;
        const Note& note = notes[playing];
        double into = t - note.at;
        bool sounds = into >= 0 && into < note.seconds;
        double aim = note.hz * (into < 0.05 ? 1 - voice.scoop * 0.4 : 1);
        pitch += (aim - pitch) * (1 - std::exp(-1 / (0.018 * SampleRate)));
        // The volume of the breath grows during the first 0.35 seconds of each note, and falls when the note
        // ends.
        double want =
            sounds ? note.volume * (0.72 + 0.28 * std::sin(std::min(1.0, into / 0.35) * Pi / 2)) : 0;
        volume += (want - volume) * (1 - std::exp(-1 / ((want > volume ? 0.022 : 0.05) * SampleRate)));
        double shake = std::clamp((into - 0.22) / 0.35, 0.0, 1.0) * std::sin(2 * Pi * 5.1 * t);
        phase += pitch * (1 + voice.vibrato * shake) / SampleRate;
        phase -= std::floor(phase);
        if (i % 16 == 0) breath.tune(pitch * 1.01);
        double sum = 0, brighter = 1;
        for (size_t n = 0; n < voice.partials.size() && pitch * double(n + 1) < 15000; n++) {
            sum += voice.partials[n] * brighter * std::sin(2 * Pi * phase * double(n + 1));
            brighter *= 0.6 + 0.4 * volume;
        }
        double noise = random.noise();
        double blown = voice.breath * (breath(noise) * 2.2 + air(noise) * 0.22 * (into < 0.06 ? 2.5 : 1));
        out[i] = float((sum * (1 + 0.08 * shake) + blown) * volume * 0.5);
    }
    return out;
}

// Drums

Wave tabla(SoundRandom& random, Stroke stroke, double hz) {
    double near = random.aroundOne(0.004);
    hz *= near;
    auto slap = [&](double at, double gain, double seconds) {
        return gain * noiseBurst(random, at, 1.1, 0.0005, seconds);
    };
    switch (stroke) {
    case Stroke::Na:
        return strike({{hz, 0.12, 0.25},
                       {hz * 2.01, 0.8, 0.42},
                       {hz * 3.02, 0.55, 0.36},
                       {hz * 4.05, 0.22, 0.2},
                       {hz * 5.1, 0.12, 0.1}},
                      0.0004) +
               slap(3200, 0.5, 0.03);
    case Stroke::Tin:
        return strike({{hz, 0.5, 0.5}, {hz * 2.01, 0.6, 0.55}, {hz * 3.02, 0.15, 0.25}}, 0.0008) +
               slap(1800, 0.2, 0.03);
    case Stroke::Tun:
        return pitchGlide(hz * 1.03, hz, 0.08, 0.75) + strike({{hz * 2.01, 0.14, 0.3}}, 0.0015) +
               slap(900, 0.2, 0.03);
    case Stroke::Te:
        return strike({{hz * 1.31, 0.3, 0.05}, {hz * 2.3, 0.3, 0.04}}, 0.0006) + slap(1500, 0.8, 0.035);
    case Stroke::Ge:
        return pitchGlide(66 * near, 98 * near, 0.45, 0.6) +
               0.35 * pitchGlide(132 * near, 196 * near, 0.45, 0.25) + slap(420, 0.35, 0.04);
    default:
        return strike({{190, 0.5, 0.06}, {330, 0.3, 0.05}}, 0.001) + slap(700, 0.9, 0.045);
    }
}

Wave shaker(SoundRandom& random, double seconds) {
    return 0.6 * filtered(noiseBurst(random, 6800, 0.9, seconds * 0.25, seconds), Filter::High, 3500);
}

Wave fingerCymbal(SoundRandom& random) {
    return strike(partialsAt(random,
                             {{1, 1, 1}, {1.004, 0.7, 1}, {2.3, 0.4, 0.6}, {2.76, 0.4, 0.5}, {4.1, 0.2, 0.3}},
                             2350, 1.3, 0.002),
                  0.0001);
}

Wave clap(SoundRandom& random) {
    Sound hands;
    for (double at : {0.0, 0.009, 0.019})
        hands.add(noiseBurst(random, 1300 * random.aroundOne(0.1), 1.3, 0.0008, at > 0.01 ? 0.16 : 0.02), at);
    return hands.left;
}

Wave kick() { return pitchGlide(150, 52, 0.06, 0.35); }

Wave snare(SoundRandom& random) {
    return 0.5 * pitchGlide(240, 185, 0.03, 0.14) + 0.8 * noiseBurst(random, 3200, 0.5, 0.0006, 0.2);
}

Wave cymbal(SoundRandom& random, double seconds) {
    std::vector<Partial> partials;
    for (int i = 0; i < 140; i++) {
        double at = 700 * std::pow(20, std::sqrt(random.uniform()));
        partials.push_back(
            {at, random.aroundOne(0.7) * 0.03, seconds * random.aroundOne(0.4) * std::pow(3000 / at, 0.3)});
    }
    return strike(partials, 0.00005) +
           0.3 * filtered(noiseBurst(random, 7500, 0.5, 0.003, seconds * 0.7), Filter::High, 3000);
}

// Wood and the board

namespace {

/// Returns the vibrations of a piece of wood. Wood vibrates at many frequencies at the same time. Each
/// vibration fades out after a few dozen periods.
std::vector<Partial> woodPartials(SoundRandom& random, int ways, double lowHz, double highHz, double swings) {
    std::vector<Partial> partials;
    for (int i = 0; i < ways; i++) {
        double hz = lowHz * std::pow(highHz / lowHz, (i + random.uniform()) / ways);
        double gain = random.aroundOne(0.5) * (random.uniform() < 0.5 ? -1 : 1) / std::sqrt(ways);
        partials.push_back({hz, gain, std::min(0.28, swings * random.aroundOne(0.25) / hz)});
    }
    return partials;
}

} // namespace

Wave board(SoundRandom& random, double highestHz) {
    return strike(woodPartials(random, 40, 130, highestHz, 55), 0.0005);
}

Wave discHitsDisc(SoundRandom& random, double hard) {
    double contact = 0.0003 - 0.0002 * hard; // a fast disc touches more briefly, and so sounds brighter
    return 2.2 * strike(woodPartials(random, 12, 1500, 8000, 50), contact) +
           0.7 * strike(woodPartials(random, 3, 900, 1300, 38), contact) +
           (0.3 + 0.6 * hard) * noiseBurst(random, 3800, 0.6, 0.0001, 0.005 + 0.004 * hard) +
           0.32 * board(random, 1200 + 1800 * hard);
}

Wave discHitsFrame(SoundRandom& random, double hard) {
    double contact = 0.0004 - 0.0002 * hard;
    return 2 * strike(woodPartials(random, 14, 420, 5500, 60), contact) +
           (0.3 + 0.3 * hard) * noiseBurst(random, 1900, 0.7, 0.0003, 0.01) + 0.4 * board(random, 1100);
}
