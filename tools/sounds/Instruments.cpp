#include "Instruments.h"

#include <algorithm>
#include <cmath>

namespace {

/// Returns the volume of a sound that fades out. After the time `decay`, it is a thousandth.
double decayedVolume(double time, double decay) { return std::pow(10, -3 * time / decay); }

/// Returns the length of a sound that fades out. It continues for a moment after the decay, when it is quiet
/// but not silent.
size_t fadingLength(double decay) { return size_t(decay * 1.1 * SampleRate); }

/// Returns how strongly a mallet excites a frequency. The mallet pushes the object with a force that rises
/// and falls like half a sine wave, so a long contact excites high frequencies less.
double excitation(double hz, Mallet mallet) {
    double periods = hz * mallet.contact, divisor = 1 - 4 * periods * periods;
    if (std::abs(divisor) < 1e-3) return Pi / 4; // the limit of the fraction below, which becomes 0 / 0
    return std::abs(std::cos(Pi * periods) / divisor);
}

} // namespace

Wave strike(const std::vector<Partial>& partials, Mallet mallet) {
    double longest = 0;
    for (const Partial& partial : partials) longest = std::max(longest, partial.decay);
    Wave out(fadingLength(longest));
    for (const Partial& partial : partials) {
        bool isTooHigh = partial.hz > 0.45 * SampleRate;
        if (isTooHigh || partial.decay <= 0) continue;
        // A fading sine wave. Each sample is a weighted sum of the two samples before it, which is faster
        // than `std::sin`.
        double angle = 2 * Pi * partial.hz / SampleRate;
        double fade = decayedVolume(1, partial.decay * SampleRate); // from one sample to the next
        double weight = 2 * fade * std::cos(angle), previousWeight = -fade * fade;
        double previous = 0, sample = partial.gain * excitation(partial.hz, mallet) * std::sin(angle);
        size_t length = std::min(out.size(), fadingLength(partial.decay));
        for (size_t i = 1; i < length; i++) {
            out[i] += float(sample);
            double next = weight * sample + previousWeight * previous;
            previous = sample, sample = next;
        }
    }
    return out;
}

Wave pitchGlide(const PitchGlide& glide) {
    Wave out(fadingLength(glide.decay));
    double phase = 0;
    for (size_t i = 0; i < out.size(); i++) {
        double time = double(i) / SampleRate;
        double hz = glide.toHz + (glide.fromHz - glide.toHz) * std::exp(-3 * time / glide.glideSeconds);
        phase += 2 * Pi * hz / SampleRate;
        double attack = std::min(1.0, time / 0.0015); // prevents a click
        out[i] = float(std::sin(phase) * decayedVolume(time, glide.decay) * attack);
    }
    return out;
}

Wave noiseBurst(SoundRandom& random, const NoiseBurst& burst) {
    Wave out(fadingLength(burst.attack + burst.decay));
    Filter band(Filter::BandPass, {.hz = burst.hz, .resonance = burst.resonance});
    for (size_t i = 0; i < out.size(); i++) {
        double time = double(i) / SampleRate;
        double volume =
            time < burst.attack ? time / burst.attack : decayedVolume(time - burst.attack, burst.decay);
        // A narrow band has less power. The square root makes up for this.
        out[i] = float(band(random.noise()) * volume * std::sqrt(burst.resonance));
    }
    return out;
}

Wave whoosh(SoundRandom& random, const Whoosh& whoosh) {
    Wave out(size_t(whoosh.seconds * SampleRate));
    // Most of the noise is in one band. A quieter band above it sounds like rushing air.
    constexpr double AirRatio = 2.7, HighCutRatio = 3;
    Filter body(Filter::BandPass, {.hz = whoosh.lowHz, .resonance = whoosh.resonance});
    Filter air(Filter::BandPass, {.hz = whoosh.lowHz * AirRatio, .resonance = whoosh.resonance * 0.7});
    Filter highCut(Filter::LowPass, {.hz = whoosh.lowHz * HighCutRatio});
    for (size_t i = 0; i < out.size(); i++) {
        double progress = double(i) / double(out.size()), peakAt = whoosh.peakAt;
        double rise = progress < peakAt ? progress / peakAt : (1 - progress) / (1 - peakAt);
        double nearness = std::sin(rise * Pi / 2); // from 0 at both ends to 1 at the peak
        if (i % Filter::TuningInterval == 0) {
            double hz = whoosh.lowHz * std::pow(whoosh.highHz / whoosh.lowHz, std::pow(nearness, 1.5));
            body.tune(hz), air.tune(hz * AirRatio), highCut.tune(hz * HighCutRatio);
        }
        double noise = highCut(random.noise());
        out[i] = float((body(noise) + 0.35 * air(noise)) * std::pow(nearness, 2.2));
    }
    return out;
}

// Mallets, bells and glass

namespace {

/// A partial of an instrument, relative to its lowest partial. Its frequency is `ratio` times as high.
struct RelativePartial {
    double ratio, gain, decay;
};

/// Returns the partials of a note. Their frequencies have random errors up to `detuning`.
std::vector<Partial> partialsOf(SoundRandom& random, Tone tone,
                                const std::vector<RelativePartial>& instrument, double detuning = 0.0008) {
    std::vector<Partial> partials;
    for (const RelativePartial& partial : instrument)
        partials.push_back({.hz = tone.hz * partial.ratio * random.aroundOne(detuning),
                            .gain = partial.gain,
                            .decay = tone.seconds * partial.decay});
    return partials;
}

Tone shorterIfHigh(Tone tone) { return {tone.hz, tone.seconds * std::pow(440 / tone.hz, 0.35)}; }

} // namespace

Wave marimba(SoundRandom& random, Tone tone) {
    static const std::vector<RelativePartial> bar = {
        {.ratio = 1, .gain = 1, .decay = 1}, {3.94, 0.22, 0.28}, {9.3, 0.06, 0.1}};
    Wave knock = noiseBurst(random, {.hz = tone.hz * 1.8, .resonance = 1.5, .attack = 0.001, .decay = 0.035});
    return strike(partialsOf(random, shorterIfHigh(tone), bar), {.contact = 0.0009}) + 0.25 * knock;
}

Wave kalimba(SoundRandom& random, Tone tone) {
    static const std::vector<RelativePartial> tine = {{.ratio = 1, .gain = 1, .decay = 1},
                                                      {1.0016, 0.25, 0.9},
                                                      {2.01, 0.13, 0.5},
                                                      {5.35, 0.16, 0.16},
                                                      {13.2, 0.04, 0.05}};
    static const std::vector<Partial> woodenBox = {{.hz = 180, .gain = 0.12, .decay = 0.08},
                                                   {.hz = 310, .gain = 0.08, .decay = 0.06}};
    Wave thumbnail = noiseBurst(random, {.hz = 2600, .attack = 0.0005, .decay = 0.012});
    return strike(partialsOf(random, shorterIfHigh(tone), tine), {.contact = 0.0005}) +
           strike(woodenBox, {.contact = 0.001}) + 0.12 * thumbnail;
}

Wave musicBox(SoundRandom& random, Tone tone) {
    static const std::vector<RelativePartial> tine = {{.ratio = 1, .gain = 1, .decay = 1},
                                                      {1.0012, 0.3, 1.1},
                                                      {2, 0.25, 0.7},
                                                      {3.01, 0.12, 0.4},
                                                      {6.3, 0.09, 0.15},
                                                      {11.2, 0.03, 0.06}};
    return strike(partialsOf(random, shorterIfHigh(tone), tine), {.contact = 0.0004});
}

Wave glockenspiel(SoundRandom& random, Tone tone) {
    static const std::vector<RelativePartial> bar = {{.ratio = 1, .gain = 1, .decay = 1},
                                                     {1.0009, 0.3, 1.1},
                                                     {2.756, 0.34, 0.45},
                                                     {5.404, 0.16, 0.2},
                                                     {8.93, 0.06, 0.1}};
    return strike(partialsOf(random, shorterIfHigh(tone), bar), {.contact = 0.00018});
}

Wave bell(SoundRandom& random, Tone tone) {
    static const std::vector<RelativePartial> bronze = {{.ratio = 0.5, .gain = 0.3, .decay = 1.3},
                                                        {1, 1, 1},
                                                        {1.003, 0.4, 1},
                                                        {1.19, 0.3, 0.7},
                                                        {1.5, 0.2, 0.5},
                                                        {2, 0.6, 0.6},
                                                        {2.51, 0.2, 0.35},
                                                        {3.01, 0.3, 0.3},
                                                        {4.02, 0.2, 0.2},
                                                        {5.4, 0.12, 0.12},
                                                        {6.8, 0.07, 0.08}};
    return strike(partialsOf(random, shorterIfHigh(tone), bronze), {.contact = 0.0004});
}

Wave glass(SoundRandom& random, Tone tone) {
    static const std::vector<RelativePartial> rim = {{.ratio = 1, .gain = 1, .decay = 1},
                                                     {1.004, 0.5, 0.9},
                                                     {2.32, 0.5, 0.55},
                                                     {4.25, 0.3, 0.3},
                                                     {6.63, 0.15, 0.18}};
    double detuning = 0.002;
    return strike(partialsOf(random, shorterIfHigh(tone), rim, detuning), {.contact = 0.0001});
}

Wave coin(SoundRandom& random, Tone tone) {
    static const std::vector<RelativePartial> metal = {{.ratio = 1, .gain = 1, .decay = 1},
                                                       {1.006, 0.6, 0.9},
                                                       {1.73, 0.45, 0.8},
                                                       {2.33, 0.6, 0.6},
                                                       {2.95, 0.3, 0.5},
                                                       {3.91, 0.35, 0.35}};
    double detuning = 0.006;
    Wave click =
        noiseBurst(random, {.hz = tone.hz * 1.6, .resonance = 0.8, .attack = 0.0003, .decay = 0.008});
    return strike(partialsOf(random, tone, metal, detuning), {.contact = 0.00005}) + 0.3 * click;
}

// Plucked strings

const StringInstrument Guitar{
    .decay = 3.2, .damping = 0.08, .pluckedAt = 0.21, .unison = 2, .detuning = 0.0004, .pluckNoise = 0.03};
const StringInstrument Santoor{.decay = 2.6,
                               .damping = 0.045,
                               .pluckedAt = 0.11,
                               .stiffness = 0.0001,
                               .unison = 3,
                               .detuning = 0.0009,
                               .pluckNoise = 0.05};
const StringInstrument Sitar{.decay = 3,
                             .damping = 0.03,
                             .pluckedAt = 0.09,
                             .unison = 2,
                             .detuning = 0.0007,
                             .swell = 0.011,
                             .pluckNoise = 0.05};
const StringInstrument Bass{.decay = 2.2, .damping = 0.3, .pluckedAt = 0.23, .pluckNoise = 0.02};
const StringInstrument Harp{.decay = 3, .damping = 0.16, .pluckedAt = 0.31, .pluckNoise = 0.015};
const StringInstrument Piano{.decay = 4,
                             .damping = 0.12,
                             .pluckedAt = 0.12,
                             .stiffness = 0.0003,
                             .unison = 3,
                             .detuning = 0.0004,
                             .pluckNoise = 0.03};
const StringInstrument Guzheng{
    .decay = 2.8, .damping = 0.05, .pluckedAt = 0.14, .unison = 2, .detuning = 0.0006, .pluckNoise = 0.04};

namespace {

/// Resonances of the wooden body behind the strings.
const std::vector<Partial> bodyResonances = {{.hz = 104, .gain = 0.09, .decay = 0.16},
                                             {.hz = 212, .gain = 0.12, .decay = 0.12},
                                             {.hz = 405, .gain = 0.07, .decay = 0.09},
                                             {.hz = 640, .gain = 0.04, .decay = 0.06}};

/// Returns how much the body amplifies a frequency. Frequencies near a resonance get louder.
double bodyGain(double hz, double body) {
    double gain = 1;
    for (const Partial& resonance : bodyResonances) {
        double width = 0.14 * resonance.hz, distance = (hz - resonance.hz) / width;
        gain += 9 * body * resonance.gain / (1 + distance * distance);
    }
    return gain;
}

/// Distributes voices evenly from -1 to 1. A single voice is at 0.
double spread(int voice, int voices) { return voices == 1 ? 0 : 2.0 * voice / (voices - 1) - 1; }

} // namespace

Wave pluck(SoundRandom& random, const StringInstrument& instrument, Tone tone) {
    std::vector<Partial> partials;
    double lowestDecay = instrument.decay * std::pow(220 / tone.hz, 0.45); // high notes are shorter
    double pluckedAt = instrument.pluckedAt * random.aroundOne(0.08);
    for (int string = 0; string < instrument.unison; string++) {
        double detuning = spread(string, instrument.unison) * instrument.detuning * random.aroundOne(0.3);
        double stringHz = tone.hz * (1 + detuning);
        bool isAftersound = string % 2; // every other string is quieter, but sounds longer
        for (int n = 1; n <= 48; n++) { // the number of the partial
            double hz = stringHz * n * std::sqrt(1 + instrument.stiffness * n * n);
            if (hz > 16000) break;
            // A partial is silent if the string is plucked at a point where this partial doesn't move.
            double gain = std::sin(Pi * n * pluckedAt) / n;
            gain *= std::exp(-instrument.damping * (n - 1));
            gain *= bodyGain(hz, instrument.body);
            gain *= random.aroundOne(0.12);
            if (isAftersound) gain *= 0.4;
            gain /= instrument.unison;

            double decay = lowestDecay / (1 + std::pow(hz / 1900, 1.15)); // high partials are shorter, too
            if (isAftersound) decay *= 1.8;
            decay = std::min(decay, tone.seconds);
            partials.push_back({hz, gain, decay});
            // To let a partial swell up late, add a short inverted copy, which cancels its start.
            if (instrument.swell > 0 && n > 2)
                partials.push_back({hz, -0.85 * gain, std::min(decay, instrument.swell * n * 2)});
        }
    }
    Wave noise = noiseBurst(
        random, {.hz = std::min(5000.0, tone.hz * 6), .resonance = 0.8, .attack = 0.0006, .decay = 0.02});
    return strike(partials, {.contact = 0.00015}) +
           instrument.body * strike(bodyResonances, {.contact = 0.001}) + instrument.pluckNoise * 3 * noise;
}

Wave harp(SoundRandom& random, Tone tone) { return pluck(random, Harp, tone); }

// Sustained tones

const Synth Pad{.voices = 5,
                .detuning = 0.003,
                .outerGain = 0.3,
                .attack = 0.7,
                .release = 1.1,
                .darkHz = 420,
                .brightHz = 900,
                .darkening = 1.5};
const Synth Strings{.voices = 5,
                    .detuning = 0.003,
                    .outerGain = 0.55,
                    .attack = 0.12,
                    .release = 0.25,
                    .darkHz = 900,
                    .brightHz = 2600,
                    .darkening = 0.8,
                    .vibrato = 0.004};
const Synth Brass{.voices = 3,
                  .detuning = 0.002,
                  .outerGain = 0.4,
                  .attack = 0.035,
                  .release = 0.1,
                  .darkHz = 900,
                  .brightHz = 4200,
                  .darkening = 0.22,
                  .vibrato = 0.002};
const Synth Accordion{.voices = 3,
                      .detuning = 0.0055,
                      .attack = 0.03,
                      .release = 0.06,
                      .darkHz = 2400,
                      .brightHz = 3400,
                      .darkening = 0.2};

namespace {

/// A sawtooth wave. Its pitch drifts slowly, like that of a real instrument.
struct Sawtooth {
    double hz, gain;
    double driftHz, driftPhase;
    double phase; ///< position in the current period, 0 to 1

    /// Returns the next sample. `bend` changes the pitch: 0.01 makes it one percent higher.
    double next(double time, double bend) {
        double drift = 0.0006 * std::sin(2 * Pi * driftHz * time + driftPhase);
        double step = hz * (1 + bend + drift) / SampleRate;
        double sample = gain * smoothed(step);
        if ((phase += step) >= 1) phase -= 1;
        return sample;
    }

private:
    /// Rounds off the jump at the end of each period (PolyBLEP). Otherwise, its harmonics would be too high
    /// for the sample rate, and sound wrong.
    double smoothed(double step) const {
        double sawtooth = 2 * phase - 1;
        if (phase < step) {
            double afterJump = phase / step;
            return sawtooth - (2 * afterJump - afterJump * afterJump - 1);
        }
        if (phase > 1 - step) {
            double beforeJump = (phase - 1) / step;
            return sawtooth - (beforeJump * beforeJump + 2 * beforeJump + 1);
        }
        return sawtooth;
    }
};

} // namespace

Wave sustain(SoundRandom& random, const Synth& synth, Tone tone) {
    std::vector<Sawtooth> voices;
    for (int i = 0; i < synth.voices; i++) {
        double offset = spread(i, synth.voices), phase = random.uniform();
        voices.push_back({.hz = tone.hz * (1 + synth.detuning * offset),
                          .gain = offset == 0 ? 1 : synth.outerGain,
                          .driftHz = random.between(0.2, 0.7),
                          .driftPhase = random.between(0, 6),
                          .phase = phase});
    }
    Wave out(size_t((tone.seconds + synth.release) * SampleRate));
    Filter lowPass(Filter::LowPass, {.hz = synth.darkHz, .resonance = 0.8});
    Filter softer(Filter::LowPass, {.hz = synth.darkHz * 2, .resonance = 0.6});
    for (size_t i = 0; i < out.size(); i++) {
        double time = double(i) / SampleRate, sum = 0;
        double vibrato = synth.vibrato * std::min(1.0, time / 0.5) * std::sin(2 * Pi * 5.3 * time);
        for (Sawtooth& voice : voices) sum += voice.next(time, vibrato);

        double attack = std::min(1.0, time / synth.attack);
        double release = time < tone.seconds ? 1 : 1 - (time - tone.seconds) / synth.release;
        double smoothAttack = attack * attack * (3 - 2 * attack);
        double volume = smoothAttack * release * release;
        if (i % Filter::TuningInterval == 0) {
            double brightness =
                time < synth.attack ? attack : std::exp(-(time - synth.attack) / synth.darkening);
            double hz = synth.darkHz + (synth.brightHz - synth.darkHz) * brightness;
            hz *= std::pow(tone.hz / 440, 0.3); // high notes are brighter
            lowPass.tune(hz), softer.tune(hz * 1.8);
        }
        out[i] = float(softer(lowPass(sum)) * volume / std::sqrt(synth.voices) * 0.4);
    }
    return out;
}

Wave trumpet(SoundRandom& random, Tone tone) { return sustain(random, Brass, tone); }
Wave violins(SoundRandom& random, Tone tone) { return sustain(random, Strings, tone); }

const SoloInstrument Flute{
    .harmonics = {1, 0.32, 0.16, 0.05, 0.03, 0.01}, .breath = 0.10, .vibrato = 0.005, .scoop = 0.035};
const SoloInstrument Fiddle{.harmonics = {1, 0.62, 0.45, 0.36, 0.22, 0.16, 0.12, 0.07, 0.05, 0.03},
                            .breath = 0.02,
                            .vibrato = 0.009,
                            .scoop = 0.045};
const SoloInstrument Whistle{.harmonics = {1, 0.03, 0.02}, .breath = 0.05, .vibrato = 0.006, .scoop = 0.03};

namespace {

/// Returns how much of the way to its target a value moves in one sample. It moves most of the way in
/// `seconds`.
double approach(double seconds) { return 1 - std::exp(-1 / (seconds * SampleRate)); }

/// Returns the sum of an instrument's harmonics. Loud notes have stronger high harmonics.
double harmonicsAt(const SoloInstrument& instrument, double phase, double hz, double volume) {
    double sum = 0, brightness = 1;
    for (size_t i = 0; i < instrument.harmonics.size(); i++) {
        auto multiple = double(i + 1);
        if (hz * multiple >= 15000) break;
        sum += instrument.harmonics[i] * brightness * std::sin(2 * Pi * phase * multiple);
        brightness *= 0.6 + 0.4 * volume;
    }
    return sum;
}

} // namespace

Wave legato(SoundRandom& random, const SoloInstrument& instrument, const std::vector<Note>& notes) {
    double end = 0;
    for (const Note& note : notes) end = std::max(end, note.start + note.seconds + 0.25);
    Wave out(size_t(end * SampleRate));
    double phase = 0, hz = notes.front().hz * (1 - instrument.scoop), volume = 0;
    Filter noiseAtPitch(Filter::BandPass, {.hz = hz, .resonance = 3});
    Filter hiss(Filter::BandPass, {.hz = 3000, .resonance = 0.6});
    size_t current = 0;
    for (size_t i = 0; i < out.size(); i++) {
        double time = double(i) / SampleRate;
        while (current + 1 < notes.size() && time >= notes[current + 1].start) current++;
        const Note& note = notes[current];
        double sinceStart = time - note.start;

        // The pitch slides to the note. At first, it aims a little too low.
        double targetHz = sinceStart < 0.05 ? note.hz * (1 - instrument.scoop * 0.4) : note.hz;
        hz += (targetHz - hz) * approach(0.018);
        // The volume swells up during the first 0.35 seconds of the note, and falls after its end.
        double swell = 0.72 + 0.28 * std::sin(std::min(1.0, sinceStart / 0.35) * Pi / 2);
        bool isSounding = sinceStart >= 0 && sinceStart < note.seconds;
        double targetVolume = isSounding ? note.volume * swell : 0;
        volume += (targetVolume - volume) * approach(targetVolume > volume ? 0.022 : 0.05);
        // The vibrato begins late in the note. Short notes have none.
        double vibratoDepth = std::clamp((sinceStart - 0.22) / 0.35, 0.0, 1.0);
        double vibrato = vibratoDepth * std::sin(2 * Pi * 5.1 * time);
        phase += hz * (1 + instrument.vibrato * vibrato) / SampleRate;
        phase -= std::floor(phase);
        double tone = harmonicsAt(instrument, phase, hz, volume) * (1 + 0.08 * vibrato);

        // The breath is noise at the pitch of the note, and some hiss, which is louder when the note starts.
        if (i % Filter::TuningInterval == 0) noiseAtPitch.tune(hz * 1.01);
        double noise = random.noise(), hissGain = sinceStart < 0.06 ? 2.5 : 1;
        double breath = instrument.breath * (noiseAtPitch(noise) * 2.2 + hiss(noise) * 0.22 * hissGain);
        out[i] = float((tone + breath) * volume * 0.5);
    }
    return out;
}

// Drums

Wave tabla(SoundRandom& random, TablaStroke stroke, double hz) {
    double tuning = random.aroundOne(0.004);
    hz *= tuning;
    // The sound of the hand on the skin.
    auto slap = [&](double slapHz, double decay) {
        return noiseBurst(random, {.hz = slapHz, .resonance = 1.1, .attack = 0.0005, .decay = decay});
    };
    switch (stroke) {
    case TablaStroke::Na:
        return strike({{.hz = hz, .gain = 0.12, .decay = 0.25},
                       {hz * 2.01, 0.8, 0.42},
                       {hz * 3.02, 0.55, 0.36},
                       {hz * 4.05, 0.22, 0.2},
                       {hz * 5.1, 0.12, 0.1}},
                      {.contact = 0.0004}) +
               0.5 * slap(3200, 0.03);
    case TablaStroke::Tin:
        return strike(
                   {{.hz = hz, .gain = 0.5, .decay = 0.5}, {hz * 2.01, 0.6, 0.55}, {hz * 3.02, 0.15, 0.25}},
                   {.contact = 0.0008}) +
               0.2 * slap(1800, 0.03);
    case TablaStroke::Tun:
        return pitchGlide({.fromHz = hz * 1.03, .toHz = hz, .glideSeconds = 0.08, .decay = 0.75}) +
               strike({{.hz = hz * 2.01, .gain = 0.14, .decay = 0.3}}, {.contact = 0.0015}) +
               0.2 * slap(900, 0.03);
    case TablaStroke::Te:
        return strike({{.hz = hz * 1.31, .gain = 0.3, .decay = 0.05}, {hz * 2.3, 0.3, 0.04}},
                      {.contact = 0.0006}) +
               0.8 * slap(1500, 0.035);
    case TablaStroke::Ge: { // the hand slides over the skin, which raises the pitch
        Wave skin =
            pitchGlide({.fromHz = 66 * tuning, .toHz = 98 * tuning, .glideSeconds = 0.45, .decay = 0.6});
        Wave overtone =
            pitchGlide({.fromHz = 132 * tuning, .toHz = 196 * tuning, .glideSeconds = 0.45, .decay = 0.25});
        return skin + 0.35 * overtone + 0.35 * slap(420, 0.04);
    }
    default:
        return strike({{.hz = 190, .gain = 0.5, .decay = 0.06}, {330, 0.3, 0.05}}, {.contact = 0.001}) +
               0.9 * slap(700, 0.045);
    }
}

Wave shaker(SoundRandom& random) {
    Wave noise = noiseBurst(random, {.hz = 6800, .resonance = 0.9, .attack = 0.0225, .decay = 0.09});
    return 0.6 * filtered(noise, Filter::HighPass, {.hz = 3500});
}

Wave fingerCymbal(SoundRandom& random) {
    static const std::vector<RelativePartial> metal = {{.ratio = 1, .gain = 1, .decay = 1},
                                                       {1.004, 0.7, 1},
                                                       {2.3, 0.4, 0.6},
                                                       {2.76, 0.4, 0.5},
                                                       {4.1, 0.2, 0.3}};
    double detuning = 0.002;
    return strike(partialsOf(random, {.hz = 2350, .seconds = 1.3}, metal, detuning), {.contact = 0.0001});
}

Wave clap(SoundRandom& random) {
    Sound hands;
    for (double start : {0.0, 0.009, 0.019}) { // two short bursts, and a longer one
        double hz = 1300 * random.aroundOne(0.1), decay = start > 0.01 ? 0.16 : 0.02;
        hands.add(noiseBurst(random, {.hz = hz, .resonance = 1.3, .attack = 0.0008, .decay = decay}),
                  {.start = start});
    }
    return hands.left; // both channels are the same
}

Wave kick() { return pitchGlide({.fromHz = 150, .toHz = 52, .glideSeconds = 0.06, .decay = 0.35}); }

Wave snare(SoundRandom& random) {
    return 0.5 * pitchGlide({.fromHz = 240, .toHz = 185, .glideSeconds = 0.03, .decay = 0.14}) +
           0.8 * noiseBurst(random, {.hz = 3200, .resonance = 0.5, .attack = 0.0006, .decay = 0.2});
}

Wave cymbal(SoundRandom& random, Duration duration) {
    std::vector<Partial> partials;
    for (int i = 0; i < 140; i++) {
        // From 700 Hz to 14 kHz. The root prefers high frequencies.
        double hz = 700 * std::pow(20, std::sqrt(random.uniform()));
        double gain = random.aroundOne(0.7) * 0.03;
        double decay = duration.seconds * random.aroundOne(0.4) * std::pow(3000 / hz, 0.3);
        partials.push_back({hz, gain, decay});
    }
    Wave hiss =
        noiseBurst(random, {.hz = 7500, .resonance = 0.5, .attack = 0.003, .decay = duration.seconds * 0.7});
    return strike(partials, {.contact = 0.00005}) + 0.3 * filtered(hiss, Filter::HighPass, {.hz = 3000});
}

// Discs on the board

namespace {

struct Wood {
    int partials;
    double lowHz, highHz;
    double periodsToFade; ///< number of vibrations until a partial fades out
};

/// Returns random partials of a piece of wood. Wood vibrates at many frequencies at the same time.
std::vector<Partial> partialsOf(SoundRandom& random, const Wood& wood) {
    std::vector<Partial> partials;
    for (int i = 0; i < wood.partials; i++) {
        double position = (i + random.uniform()) / wood.partials; // from 0 for `lowHz` to 1 for `highHz`
        double hz = wood.lowHz * std::pow(wood.highHz / wood.lowHz, position);
        double strength = random.aroundOne(0.5), sign = random.uniform() < 0.5 ? -1 : 1;
        double decay = std::min(0.28, wood.periodsToFade * random.aroundOne(0.25) / hz);
        partials.push_back({.hz = hz, .gain = strength * sign / std::sqrt(wood.partials), .decay = decay});
    }
    return partials;
}

/// Returns the sound of the board itself, which is part of the sound of each collision.
Wave board(SoundRandom& random, double highestHz) {
    return strike(
        partialsOf(random, {.partials = 40, .lowHz = 130, .highHz = highestHz, .periodsToFade = 55}),
        {.contact = 0.0005});
}

} // namespace

Wave discHitsDisc(SoundRandom& random, Hit hit) {
    // A fast disc touches more briefly, and so sounds brighter.
    Mallet disc{.contact = 0.0003 - 0.0002 * hit.strength};
    Wave boardSound = board(random, 1200 + 1800 * hit.strength);
    Wave click = noiseBurst(
        random, {.hz = 3800, .resonance = 0.6, .attack = 0.0001, .decay = 0.005 + 0.004 * hit.strength});
    Wave low =
        strike(partialsOf(random, {.partials = 3, .lowHz = 900, .highHz = 1300, .periodsToFade = 38}), disc);
    Wave high = strike(
        partialsOf(random, {.partials = 12, .lowHz = 1500, .highHz = 8000, .periodsToFade = 50}), disc);
    return 2.2 * high + 0.7 * low + (0.3 + 0.6 * hit.strength) * click + 0.32 * boardSound;
}

Wave discHitsFrame(SoundRandom& random, Hit hit) {
    Mallet disc{.contact = 0.0004 - 0.0002 * hit.strength};
    Wave boardSound = board(random, 1100);
    Wave click = noiseBurst(random, {.hz = 1900, .resonance = 0.7, .attack = 0.0003, .decay = 0.01});
    Wave frame =
        strike(partialsOf(random, {.partials = 14, .lowHz = 420, .highHz = 5500, .periodsToFade = 60}), disc);
    return 2 * frame + (0.3 + 0.3 * hit.strength) * click + 0.4 * boardSound;
}
