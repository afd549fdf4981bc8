#include "EffectParts.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

/// Returns a volume that falls during an effect, so that the effect fades out.
double quieterLater(double start, double seconds) { return 1.1 - start / seconds; }

} // namespace

// Notes

Sound melody(SoundRandom& random, Instrument instrument, const std::vector<const char*>& notes,
             MelodyTiming timing) {
    Sound out;
    double start = 0, lastStart = timing.spacing * double(notes.size() - 1);
    for (const char* note : notes) {
        double pan = notes.size() < 2 ? 0 : 0.5 * (2 * start / lastStart - 1); // from -0.5 to 0.5
        double gain = random.aroundOne(0.08), delay = random.between(0, 0.004);
        out.add(instrument(random, {.hz = noteHz(note), .seconds = timing.noteSeconds}),
                {.start = start + delay, .gain = gain, .pan = pan});
        start += timing.spacing;
    }
    return out;
}

void addChord(Sound& sound, SoundRandom& random, Instrument instrument, const std::vector<const char*>& notes,
              ChordMix mix) {
    for (const char* note : notes)
        sound.add(instrument(random, {.hz = noteHz(note), .seconds = mix.seconds}),
                  {.start = mix.start, .gain = mix.gain});
}

Sound fanfare(SoundRandom& random, const Fanfare& fanfare) {
    Sound out;
    double start = 0;
    for (const Fanfare::Chord& chord : fanfare.chords) {
        double seconds = chord.beats * fanfare.secondsPerBeat;
        for (const char* note : chord.notes) {
            double pan = random.between(-0.5, 0.5);
            out.add(trumpet(random, {.hz = noteHz(note), .seconds = 0.85 * seconds}),
                    {.start = start, .gain = 0.5, .pan = pan});
        }
        start += seconds;
    }
    return out;
}

Sound sparkle(SoundRandom& random, Sparkle sparkle, Instrument instrument) {
    static const char* const notes[] = {"D7", "E7", "F#7", "A7", "B7", "D8", "E8", "A6"};
    Sound out;
    for (int i = 0; i < sparkle.notes; i++) {
        double start = sparkle.seconds * std::pow(random.uniform(), 1.5); // the power prefers early notes
        double pan = random.between(-0.8, 0.8);
        double gain = 0.25 * random.aroundOne(0.6) * quieterLater(start, sparkle.seconds);
        const char* note = notes[size_t(random.uniform() * std::size(notes))];
        out.add(instrument(random, {.hz = noteHz(note), .seconds = 0.5}),
                {.start = start, .gain = gain, .pan = pan});
    }
    return out;
}

// Objects

Sound tick(SoundRandom& random, Pulse pulse) {
    Sound out;
    out.add(strike({{.hz = pulse.hz, .gain = 1, .decay = 0.045},
                    {.hz = pulse.hz * 2.7, .gain = 0.4, .decay = 0.02},
                    {.hz = pulse.hz * 0.5, .gain = 0.25, .decay = 0.05}}),
            {.gain = pulse.gain});
    out.add(noiseBurst(random, {.hz = pulse.hz * 2, .attack = 0.0003, .decay = 0.006}),
            {.gain = 0.3 * pulse.gain});
    return out;
}

Sound thump(SoundRandom& random, Thump thump) {
    Sound out;
    out.add(
        pitchGlide({.fromHz = thump.hz * 3, .toHz = thump.hz, .glideSeconds = 0.05, .decay = thump.decay}));
    out.add(noiseBurst(random,
                       {.hz = thump.hz * 7, .resonance = 0.8, .attack = 0.001, .decay = thump.decay * 0.25}),
            {.gain = 0.5});
    return out;
}

Sound fallingCoins(SoundRandom& random, FallingCoins coins) {
    Sound out;
    for (int i = 0; i < coins.count; i++) {
        double start = coins.seconds * std::pow((i + random.uniform()) / coins.count, coins.thinning);
        double hz = random.between(3300, 5200), pan = random.between(-0.6, 0.6), gain = random.aroundOne(0.5);
        for (int bounce = 0; bounce < 3; bounce++) { // each bounce is shorter and quieter
            out.add(coin(random, {.hz = hz, .seconds = 0.3 / (bounce + 1)}),
                    {.start = start, .gain = gain / (1 + 1.5 * bounce), .pan = pan});
            start += 0.07 / (1 + 0.7 * bounce) * random.aroundOne(0.3);
        }
    }
    return out;
}

Sound partyPopper(SoundRandom& random, Duration confetti) {
    Sound out;
    out.add(pitchGlide({.fromHz = 520, .toHz = 130, .glideSeconds = 0.03, .decay = 0.12}), {.gain = 1.4});
    out.add(noiseBurst(random, {.hz = 1500, .resonance = 0.5, .attack = 0.0003, .decay = 0.09}),
            {.gain = 2.2});
    out.add(whoosh(random, {.seconds = 0.5, .lowHz = 900, .highHz = 3800, .peakAt = 0.15, .resonance = 0.8}),
            {.start = 0.005, .gain = 0.5});
    int pieces = int(confetti.seconds * 130);
    for (int i = 0; i < pieces; i++) {
        double start = 0.08 + confetti.seconds * std::pow(random.uniform(), 1.6);
        double pan = random.between(-0.9, 0.9);
        double gain = 0.22 * random.aroundOne(0.6) * quieterLater(start, confetti.seconds + 0.1);
        double hz = random.between(3000, 8500);
        out.add(noiseBurst(random, {.hz = hz, .resonance = 1.5, .attack = 0.002, .decay = 0.018}),
                {.start = start, .gain = gain, .pan = pan});
    }
    return out;
}

namespace {

/// Returns the voice of one person in a crowd: pulses of the vocal cords, and three resonances of the throat
/// and mouth, which form the vowel.
Wave shout(SoundRandom& random, double seconds) {
    double lowestHz = random.between(130, 330), rise = random.between(1.15, 1.5);
    bool isMouthOpen = random.uniform() < 0.6;
    double firstHz = isMouthOpen ? 720 : 420, secondHz = isMouthOpen ? 1250 : 1900, thirdHz = 2700;
    double ratio = 1 + (lowestHz - 130) / 1200; // people with a high voice also have higher resonances
    Filter first(Filter::BandPass, {.hz = firstHz * ratio, .resonance = 5});
    Filter second(Filter::BandPass, {.hz = secondHz * ratio, .resonance = 7});
    Filter third(Filter::BandPass, {.hz = thirdHz * ratio, .resonance = 7});

    Wave out(size_t(seconds * SampleRate));
    double phase = 0;
    for (size_t i = 0; i < out.size(); i++) {
        double progress = double(i) / double(out.size());
        double melody = 1 + (rise - 1) * std::sin(Pi * std::pow(progress, 0.6)); // the pitch rises and falls
        double vibrato = 1 + 0.012 * std::sin(progress * seconds * 34);
        phase += lowestHz * melody * vibrato / SampleRate;
        phase -= std::floor(phase);
        // The vocal cords let air through in the first part of each period.
        double pulse = phase < 0.4 ? std::sin(Pi * phase / 0.4) : 0;
        double air = pulse - 0.25 + 0.12 * random.noise(); // 0.25 is the average of the pulses
        double volume = std::min(1.0, progress / 0.12) * std::pow(1 - progress, 0.8);
        out[i] = float((first(air) + 0.7 * second(air) + 0.35 * third(air)) * volume);
    }
    return out;
}

} // namespace

Sound cheeringCrowd(SoundRandom& random, Crowd crowd) {
    Sound out;
    for (int i = 0; i < crowd.voices; i++) {
        double seconds = crowd.seconds * random.between(0.35, 0.7);
        double pan = random.between(-0.9, 0.9), gain = 0.3 * random.aroundOne(0.5);
        double start = random.uniform() * (crowd.seconds - seconds) * 0.6;
        out.add(shout(random, seconds), {.start = start, .gain = gain, .pan = pan});
    }
    for (int i = 0; i < crowd.claps; i++) {
        double start = 0.1 + (crowd.seconds - 0.4) * random.uniform(), pan = random.between(-1, 1);
        double gain = 0.5 * random.aroundOne(0.5) * quieterLater(start, crowd.seconds);
        double hz = random.between(900, 2300);
        out.add(noiseBurst(random, {.hz = hz, .resonance = 1.6, .attack = 0.0006, .decay = 0.035}),
                {.start = start, .gain = gain, .pan = pan});
    }
    return withReverb(out, Hall, {.gain = 0.35});
}

Sound openChest(SoundRandom& random, int grade) {
    static const std::vector<const char*> treasureNotes[] = {
        {"D5", "F#5", "A5", "D6"},
        {"D5", "F#5", "A5", "D6", "F#6"},
        {"A4", "D5", "F#5", "A5", "D6", "F#6", "A6"},
        {"D4", "A4", "D5", "F#5", "A5", "D6", "F#6", "A6", "D7"}};
    const auto& notes = treasureNotes[grade];
    Sound out;
    // The lock clicks, and the heavy lid opens.
    out.add(coin(random, {.hz = 1900, .seconds = 0.12}), {.gain = 0.5});
    out.add(discHitsFrame(random, {.strength = 0.8}), {.start = 0.06, .gain = 0.8});
    out.add(whoosh(random, {.seconds = 0.55, .lowHz = 180, .highHz = 700, .peakAt = 0.7, .resonance = 3}),
            {.start = 0.1, .gain = 0.8});
    out.add(pitchGlide({.fromHz = 170, .toHz = 60, .glideSeconds = 0.1, .decay = 0.5}),
            {.start = 0.5, .gain = 0.9 + 0.2 * grade});

    out.add(melody(random, harp, notes, {.spacing = 0.065, .noteSeconds = 1.8}),
            {.start = 0.48, .gain = 0.8});
    out.add(melody(random, glockenspiel, notes, {.spacing = 0.065, .noteSeconds = 1.4}),
            {.start = 0.5, .gain = 0.3});
    out.add(sparkle(random, {.seconds = 1.1 + 0.25 * grade, .notes = 8 + 6 * grade}),
            {.start = 0.8, .gain = 0.8});
    if (grade >= Elite)
        addChord(out, random, violins, {"D4", "F#4", "A4", "D5"},
                 {.seconds = 0.7 + 0.3 * grade, .start = 0.55, .gain = 0.10 * grade});
    if (grade >= Master) out.add(cymbal(random, {.seconds = 1.5}), {.start = 0.5, .gain = 0.3});
    if (grade >= GrandMaster)
        addChord(out, random, trumpet, {"D4", "A4", "D5"}, {.seconds = 1.1, .start = 0.55, .gain = 0.3});
    return withReverb(out, Hall, {.gain = 0.4});
}

// A closed chest rattles: wood hits wood, and precious chests also have coins in them.
Sound idleChest(SoundRandom& random, int grade) {
    Sound out;
    double start = 0;
    for (int i = 0; i < 3 + grade; i++) {
        double gain = 0.5 * random.aroundOne(0.3);
        out.add(discHitsFrame(random, {.strength = 0.2}), {.start = start, .gain = gain});
        if (grade >= Elite)
            out.add(coin(random, {.hz = random.between(3000, 4500), .seconds = 0.15}),
                    {.start = start + 0.02, .gain = 0.1 * grade});
        start += random.between(0.07, 0.13);
    }
    out.add(sparkle(random, {.seconds = 0.9, .notes = 3 + 3 * grade}, glockenspiel),
            {.start = 0.25, .gain = 0.6});
    return withReverb(out, LargeRoom, {.gain = 0.4});
}

Sound discFallsIntoPocket(SoundRandom& random) {
    Sound out;
    out.add(discHitsFrame(random, {.strength = 0.55}), {.gain = 0.8});
    double inNet = random.between(0.055, 0.075); // when the disc reaches the net
    double fallHz = 520 * random.aroundOne(0.05);
    out.add(pitchGlide({.fromHz = fallHz, .toHz = 260, .glideSeconds = 0.03, .decay = 0.12}),
            {.start = inNet, .gain = 0.5});
    out.add(noiseBurst(random, {.hz = 800, .resonance = 0.9, .attack = 0.006, .decay = 0.12}),
            {.start = inNet, .gain = 1.8});
    out.add(noiseBurst(random, {.hz = 2400, .resonance = 0.7, .attack = 0.004, .decay = 0.07}),
            {.start = inNet + 0.01, .gain = 0.6}); // the threads of the net
    double landing = inNet + random.between(0.06, 0.09);
    out.add(discHitsDisc(random, {.strength = 0.25}), {.start = landing, .gain = 0.35});
    return withReverb(out, SmallRoom, {.gain = 0.25});
}

Sound discSlides(SoundRandom& random, Duration duration) {
    Wave friction(size_t(duration.seconds * SampleRate));
    Filter low(Filter::BandPass, {.hz = 700, .resonance = 0.8});
    Filter high(Filter::BandPass, {.hz = 2900, .resonance = 0.9});
    Filter highCut(Filter::LowPass, {.hz = 2500});
    for (size_t i = 0; i < friction.size(); i++) {
        double progress = double(i) / double(friction.size());
        double speed = std::sin(Pi * std::pow(progress, 0.7)); // the disc accelerates, and comes to a stop
        if (i % Filter::TuningInterval == 0) low.tune(400 + 500 * speed), high.tune(1800 + 1800 * speed);
        double roughness = 1 + 0.3 * std::sin(progress * duration.seconds * 190);
        double noise = highCut(random.noise()) * roughness;
        friction[i] = float((low(noise) + 0.5 * high(noise)) * std::pow(speed, 1.4));
    }
    Sound out;
    out.add(friction);
    out.add(discHitsDisc(random, {.strength = 0.1}), {.start = duration.seconds * 0.96, .gain = 0.12});
    return withReverb(out, SmallRoom, {.gain = 0.2});
}
