#include "Clips.h"
#include "Instruments.h"

#include <algorithm>
#include <cmath>

// Effects with a pitch use D major without its fourth and seventh note. So they harmonise with each other,
// and with the music of the home screen and of the match.

namespace {

const Room SmallRoom{0.3, 0.55}, LargeRoom{0.8, 0.45}, Hall{1.7, 0.35};

const SawSynth Growl{
    .voices = 3, .apart = 0.012, .attack = 0.03, .release = 0.2, .dark = 900, .bright = 3000, .settle = 0.3};
const SawSynth SadTrombone{.voices = 1,
                           .attack = 0.05,
                           .release = 0.08,
                           .dark = 400,
                           .bright = 1700,
                           .settle = 0.12,
                           .vibrato = 0.012};

using Instrument = Wave (*)(SoundRandom&, double hz, double seconds);

/// Plays notes one after another. Earlier notes continue to sound under the later notes.
Sound melody(SoundRandom& random, Instrument play, const std::vector<const char*>& notes, double gap,
             double seconds = 1.2) {
    Sound out;
    double at = 0;
    for (const char* note : notes) {
        double pan = notes.size() < 2 ? 0 : 0.5 * (2 * at / (gap * double(notes.size() - 1)) - 1);
        out.add(play(random, noteHz(note), seconds), at + random.between(0, 0.004), random.aroundOne(0.08),
                pan);
        at += gap;
    }
    return out;
}

Wave harp(SoundRandom& random, double hz, double seconds) { return pluck(random, Harp, hz, seconds); }
Wave trumpet(SoundRandom& random, double hz, double seconds) { return sustain(random, Brass, hz, seconds); }
Wave violins(SoundRandom& random, double hz, double seconds) { return sustain(random, Strings, hz, seconds); }

/// Plays short, high notes at random, which get rarer towards the end.
Sound sparkle(SoundRandom& random, double seconds, int points, Instrument play = glass) {
    static const char* const notes[] = {"D7", "E7", "F#7", "A7", "B7", "D8", "E8", "A6"};
    Sound out;
    for (int i = 0; i < points; i++) {
        double at = seconds * std::pow(random.uniform(), 1.5);
        out.add(play(random, noteHz(notes[size_t(random.uniform() * 8)]), 0.5), at,
                0.25 * random.aroundOne(0.6) * (1.1 - at / seconds), random.between(-0.8, 0.8));
    }
    return out;
}

Sound fallingCoins(SoundRandom& random, double seconds, int count, double thinning = 1) {
    Sound out;
    for (int i = 0; i < count; i++) {
        double at = seconds * std::pow((i + random.uniform()) / count, thinning),
               pitch = random.between(3300, 5200);
        double pan = random.between(-0.6, 0.6), loud = random.aroundOne(0.5);
        for (int bounce = 0; bounce < 3; bounce++) { // each coin falls, bounces and then lies still
            out.add(coin(random, pitch, 0.3 / (bounce + 1)), at, loud / (1 + 1.5 * bounce), pan);
            at += 0.07 / (1 + 0.7 * bounce) * random.aroundOne(0.3);
        }
    }
    return out;
}

/// The sound of a party popper: a paper tube bursts, and confetti flutters down.
Sound partyPopper(SoundRandom& random, double flutter) {
    Sound out;
    out.add(pitchGlide(520, 130, 0.03, 0.12), 0, 1.4);
    out.add(noiseBurst(random, 1500, 0.5, 0.0003, 0.09), 0, 2.2);
    out.add(whoosh(random, 0.5, 900, 3800, 0.15, 0.8), 0.005, 0.5);
    for (int i = 0; i < int(flutter * 130); i++) {
        double at = 0.08 + flutter * std::pow(random.uniform(), 1.6);
        out.add(noiseBurst(random, random.between(3000, 8500), 1.5, 0.002, 0.018), at,
                0.22 * random.aroundOne(0.6) * (1.1 - at / (flutter + 0.1)), random.between(-0.9, 0.9));
    }
    return out;
}

/// The voice of one person in a crowd: the vocal cords, and two resonances that form the vowel.
Wave shout(SoundRandom& random, double seconds) {
    double low = random.between(130, 330), rise = random.between(1.15, 1.5), phase = 0;
    bool open = random.uniform() < 0.6;
    double size = 1 + (low - 130) / 1200;
    Filter first(Filter::Band, (open ? 720 : 420) * size, 5),
        second(Filter::Band, (open ? 1250 : 1900) * size, 7), third(Filter::Band, 2700 * size, 7);
    Wave out(size_t(seconds * SampleRate));
    for (size_t i = 0; i < out.size(); i++) {
        double t = double(i) / double(out.size());
        double pitch = low * (1 + (rise - 1) * std::sin(Pi * std::pow(t, 0.6))) *
                       (1 + 0.012 * std::sin(t * seconds * 34));
        phase += pitch / SampleRate;
        phase -= std::floor(phase);
        double throat = (phase < 0.4 ? std::sin(Pi * phase / 0.4) : 0) - 0.25 + 0.12 * random.noise();
        double volume = std::min(1.0, t / 0.12) * std::pow(1 - t, 0.8);
        out[i] = float((first(throat) + 0.7 * second(throat) + 0.35 * third(throat)) * volume);
    }
    return out;
}

Sound cheeringCrowd(SoundRandom& random, double seconds, int voices, int claps) {
    Sound out;
    for (int i = 0; i < voices; i++) {
        double length = seconds * random.between(0.35, 0.7);
        out.add(shout(random, length), random.uniform() * (seconds - length) * 0.6,
                0.3 * random.aroundOne(0.5), random.between(-0.9, 0.9));
    }
    for (int i = 0; i < claps; i++) {
        double at = 0.1 + (seconds - 0.4) * random.uniform();
        out.add(noiseBurst(random, random.between(900, 2300), 1.6, 0.0006, 0.035), at,
                0.5 * random.aroundOne(0.5) * (1.1 - at / seconds), random.between(-1, 1));
    }
    return withReverb(Hall, out, 0.35);
}

/// The sound of an opening chest: a lock, the lid, and high notes for the treasure. Better chests have more
/// notes; `grade` is 0 to 3.
Sound openChest(SoundRandom& random, int grade) {
    static const std::vector<const char*> light[] = {
        {"D5", "F#5", "A5", "D6"},
        {"D5", "F#5", "A5", "D6", "F#6"},
        {"A4", "D5", "F#5", "A5", "D6", "F#6", "A6"},
        {"D4", "A4", "D5", "F#5", "A5", "D6", "F#6", "A6", "D7"}};
    Sound out;
    out.add(coin(random, 1900, 0.12), 0, 0.5);
    out.add(discHitsFrame(random, 0.8), 0.06, 0.8);
    out.add(whoosh(random, 0.55, 180, 700, 0.7, 3), 0.1, 0.8); // the lid opens
    out.add(pitchGlide(170, 60, 0.1, 0.5), 0.5, 0.9 + 0.2 * grade);
    out.add(melody(random, harp, light[grade], 0.065, 1.8), 0.48, 0.8);
    out.add(melody(random, glockenspiel, light[grade], 0.065, 1.4), 0.5, 0.3);
    out.add(sparkle(random, 1.1 + 0.25 * grade, 8 + 6 * grade), 0.8, 0.8);
    for (const char* note : {"D4", "F#4", "A4", "D5"})
        if (grade > 0) out.add(violins(random, noteHz(note), 0.7 + 0.3 * grade), 0.55, 0.10 * grade);
    if (grade > 1) out.add(cymbal(random, 1.5), 0.5, 0.3);
    if (grade > 2)
        for (const char* note : {"D4", "A4", "D5"}) out.add(trumpet(random, noteHz(note), 1.1), 0.55, 0.3);
    return withReverb(Hall, out, 0.4);
}

/// The sound of a chest that waits to be opened: the chest moves, and something glitters inside.
Sound idleChest(SoundRandom& random, int grade) {
    Sound out;
    double at = 0;
    for (int i = 0; i < 3 + grade; i++) {
        out.add(discHitsFrame(random, 0.2), at, 0.5 * random.aroundOne(0.3));
        if (grade > 0) out.add(coin(random, random.between(3000, 4500), 0.15), at + 0.02, 0.1 * grade);
        at += random.between(0.07, 0.13);
    }
    out.add(sparkle(random, 0.9, 3 + 3 * grade, glockenspiel), 0.25, 0.6);
    return withReverb(LargeRoom, out, 0.4);
}

/// The sound of a disc in a pocket. The disc leaves the board, hits the pocket's rim and falls into the net.
Sound fallIntoPocket(SoundRandom& random) {
    Sound out;
    out.add(discHitsFrame(random, 0.55), 0, 0.8);
    double fall = random.between(0.055, 0.075);
    out.add(pitchGlide(520 * random.aroundOne(0.05), 260, 0.03, 0.12), fall, 0.5);
    out.add(noiseBurst(random, 800, 0.9, 0.006, 0.12), fall, 1.8);
    out.add(noiseBurst(random, 2400, 0.7, 0.004, 0.07), fall + 0.01, 0.6); // the threads of the net
    out.add(discHitsDisc(random, 0.25), fall + random.between(0.06, 0.09), 0.35);
    return withReverb(SmallRoom, out, 0.25);
}

/// The sound of a disc that slides over the board. There is powder between the disc and the lacquer.
Sound discSlide(SoundRandom& random, double seconds) {
    Wave rub(size_t(seconds * SampleRate));
    Filter low(Filter::Band, 700, 0.8), high(Filter::Band, 2900, 0.9), roof(Filter::Low, 2500);
    for (size_t i = 0; i < rub.size(); i++) {
        double t = double(i) / double(rub.size()), speed = std::sin(Pi * std::pow(t, 0.7));
        if (i % 16 == 0) low.tune(400 + 500 * speed), high.tune(1800 + 1800 * speed);
        double noise = roof(random.noise()) * (1 + 0.3 * std::sin(t * seconds * 190));
        rub[i] = float((low(noise) + 0.5 * high(noise)) * std::pow(speed, 1.4));
    }
    Sound out;
    out.add(rub);
    out.add(discHitsDisc(random, 0.1), seconds * 0.96, 0.12);
    return withReverb(SmallRoom, out, 0.2);
}

Sound tick(SoundRandom& random, double hz, double loud = 1) {
    Sound out;
    out.add(strike({{hz, 1, 0.045}, {hz * 2.7, 0.4, 0.02}, {hz * 0.5, 0.25, 0.05}}, 0.0002), 0, loud);
    out.add(noiseBurst(random, hz * 2, 1, 0.0003, 0.006), 0, 0.3 * loud);
    return out;
}

Sound thump(SoundRandom& random, double low, double seconds) {
    Sound out;
    out.add(pitchGlide(low * 3, low, 0.05, seconds));
    out.add(noiseBurst(random, low * 7, 0.8, 0.001, seconds * 0.25), 0, 0.5);
    return out;
}

Sound fanfare(SoundRandom& random, const std::vector<std::pair<double, std::vector<const char*>>>& chords,
              double beat) {
    Sound out;
    double at = 0;
    for (auto& [beats, notes] : chords) {
        for (const char* note : notes)
            out.add(trumpet(random, noteHz(note), beats * beat * 0.85), at, 0.5, random.between(-0.5, 0.5));
        at += beats * beat;
    }
    return out;
}

} // namespace

const std::vector<ClipRecipe> effects = {
    // Discs on the board. These clips are heard thousands of times, at volumes that depend on the speed.

    {"striker-hits-token", -21, ClipRecipe::Mono, 6, [](SoundRandom& random) {
         Sound out;
         out.add(discHitsDisc(random, random.between(0.65, 0.95)));
         return withReverb(SmallRoom, out, 0.15);
     }},
    // A soft touch has its own clip, because it sounds duller than a hard hit, and not only quieter.
    {"striker-touches-token", -21, ClipRecipe::Mono, 4,
     [](SoundRandom& random) {
         Sound out;
         out.add(discHitsDisc(random, random.between(0.05, 0.25)));
         return withReverb(SmallRoom, out, 0.12);
     }},
    {"token-at-pocket", -22, ClipRecipe::Mono, 4, [](SoundRandom& random) {
         Sound out;
         out.add(discHitsDisc(random, 0.35));
         out.add(discHitsFrame(random, 0.3), 0.004, 0.6);
         return withReverb(SmallRoom, out, 0.15);
     }},
    {"hits-frame", -21, ClipRecipe::Mono, 5, [](SoundRandom& random) {
         Sound out;
         out.add(discHitsFrame(random, random.between(0.5, 0.9)));
         return withReverb(SmallRoom, out, 0.15);
     }},
    {"touches-frame", -21, ClipRecipe::Mono, 6,
     [](SoundRandom& random) {
         Sound out;
         out.add(discHitsFrame(random, random.between(0, 0.2)));
         return withReverb(SmallRoom, out, 0.12);
     }},
    {"token-pocketed", -20, ClipRecipe::Mono, 4, fallIntoPocket},
    {"queen-pocketed", -18, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = fallIntoPocket(random);
         out.add(melody(random, musicBox, {"A5", "D6", "F#6", "A6"}, 0.07, 1.5), 0.09, 0.5);
         return withReverb(Hall, out, 0.25);
     }},
    {"queen-returned", -21, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = melody(random, musicBox, {"A6", "F#6", "D6", "B5"}, 0.09, 1);
         out.add(discHitsDisc(random, 0.3), 0.38, 0.7);
         return withReverb(LargeRoom, out, 0.3);
     }},
    {"striker-slides", -27, ClipRecipe::Mono, 3, [](SoundRandom& random) { return discSlide(random, 0.55); }},

    // The course of a match

    {"turn-change", -24, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         return withReverb(LargeRoom, melody(random, marimba, {"A4", "D5"}, 0.1, 0.7), 0.25);
     }},
    {"turn-timer", -27, ClipRecipe::Loop, 1, [](SoundRandom& random) {
         Sound out(1);
         out.add(tick(random, 1150));
         out.add(tick(random, 880), 0.5, 0.8);
         return out;
     }},
    {"turn-timer-online", -27, ClipRecipe::Loop, 1, [](SoundRandom& random) {
         Sound out(1);
         for (double at : {0.0, 0.5}) {
             out.add(tick(random, 1320), at);
             out.add(tick(random, 990), at + 0.16, 0.55);
         }
         return out;
     }},
    {"time-up", -21, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = melody(random, marimba, {"A4", "A4", "E4"}, 0.14, 0.8);
         return withReverb(LargeRoom, out, 0.25);
     }},
    {"foul", -21, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = melody(random, marimba, {"F5", "B4"}, 0.16, 0.8);
         out.add(discHitsFrame(random, 0.3), 0, 0.5);
         out.add(sustain(random, Growl, noteHz("B3"), 0.3), 0.16, 0.5);
         return withReverb(LargeRoom, out, 0.25);
     }},
    // The next two clips are louder than others, because the app plays them at a fifth of their volume.
    {"awesome", -12, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = melody(random, glockenspiel, {"D5", "F#5", "A5", "D6"}, 0.07);
         out.add(melody(random, marimba, {"D4", "F#4", "A4", "D5"}, 0.07), 0, 0.8);
         out.add(sparkle(random, 0.7, 8), 0.25, 0.6);
         return withReverb(Hall, out, 0.3);
     }},
    {"streak", -12, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = melody(random, marimba, {"D5", "E5", "F#5", "A5", "B5"}, 0.055);
         out.add(whoosh(random, 0.45, 400, 2600, 0.8), 0, 0.4);
         out.add(melody(random, glockenspiel, {"D6"}, 0), 0.28, 0.6);
         return withReverb(Hall, out, 0.3);
     }},
    {"fantastic", -17, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = melody(random, harp, {"D4", "F#4", "A4", "B4", "D5", "F#5", "A5", "D6"}, 0.045, 1.8);
         for (const char* note : {"D5", "F#5", "A5"}) out.add(bell(random, noteHz(note), 2), 0.38, 0.35);
         out.add(melody(random, glockenspiel, {"A6", "D7"}, 0.09), 0.42, 0.4);
         return withReverb(Hall, out, 0.35);
     }},
    {"power-aim", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, 0.4, 500, 3500, 0.9, 2), 0, 0.7);
         out.add(melody(random, glass, {"A5", "E6", "A6"}, 0.06, 0.9), 0.3, 0.6);
         return withReverb(LargeRoom, out, 0.35);
     }},
    {"extra-life", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = melody(random, kalimba, {"D5", "A5", "F#5", "D6"}, 0.085);
         out.add(sparkle(random, 0.5, 5), 0.3, 0.7);
         return withReverb(LargeRoom, out, 0.35);
     }},
    {"glove", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, 0.3, 300, 1500, 0.7), 0, 1.1);
         out.add(thump(random, 110, 0.2), 0.22);
         out.add(clap(random), 0.22, 0.3);
         return withReverb(SmallRoom, out, 0.2);
     }},

    // Results of matches and levels

    {"level-complete", -16, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = fanfare(random, {{0.5, {"D4", "F#4", "A4"}}, {0.5, {"D4", "F#4", "A4"}}, {1, {"G4", "B4", "D5"}},
                                      {3, {"F#4", "A4", "D5", "F#5"}}}, 0.24);
         out.add(melody(random, glockenspiel, {"D6", "F#6", "A6", "D7"}, 0.06), 0.5, 0.35);
         for (const char* note : {"D3", "A3", "D4", "F#4"}) out.add(violins(random, noteHz(note), 0.8), 0.48, 0.3);
         out.add(cymbal(random, 1.4), 0.48, 0.35);
         out.add(thump(random, 62, 0.5), 0.48, 0.7);
         return withReverb(Hall, out, 0.35);
     }},
    {"star-pop", -18, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = thump(random, 180, 0.1);
         out.add(melody(random, glockenspiel, {"A5", "D6"}, 0.035, 1), 0.01, 0.7);
         out.add(sparkle(random, 0.35, 6), 0.04, 0.8);
         return withReverb(LargeRoom, out, 0.3);
     }},
    {"level-failed-timer", -25, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = tick(random, 740);
         out.add(marimba(random, noteHz("A4"), 0.25), 0, 0.7);
         return out;
     }},
    {"level-failed", -20, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = melody(random, marimba, {"A4", "F#4", "E4", "B3"}, 0.2, 1);
         for (const char* note : {"G3", "B3", "D4"}) out.add(violins(random, noteHz(note), 0.9), 0.6, 0.18);
         return withReverb(Hall, out, 0.35);
     }},
    {"match-won", -16, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = thump(random, 55, 0.7);
         out.add(cymbal(random, 1.6), 0, 0.45);
         for (const char* note : {"D4", "A4", "D5", "F#5"}) out.add(trumpet(random, noteHz(note), 0.55), 0, 0.4);
         out.add(melody(random, harp, {"D5", "F#5", "A5", "D6", "F#6"}, 0.05, 1.5), 0.05, 0.4);
         return withReverb(Hall, out, 0.35);
     }},
    {"profile-shine", -23, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, 0.8, 2200, 7000, 0.5, 3), 0, 0.5);
         out.add(melody(random, glass, {"D6", "E6", "F#6", "A6", "B6", "D7"}, 0.07, 0.7), 0.08, 0.4);
         return withReverb(LargeRoom, out, 0.4);
     }},
    {"coins-at-start", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) { return withReverb(LargeRoom, fallingCoins(random, 0.95, 14), 0.2); }},
    {"coin-collect", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = fallingCoins(random, 0.35, 6);
         out.add(melody(random, glockenspiel, {"A5", "D6"}, 0.08, 0.9), 0.05, 0.5);
         return withReverb(LargeRoom, out, 0.25);
     }},
    {"gem-collect", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = melody(random, glass, {"D6", "A6", "F#6", "D7"}, 0.065, 1.1);
         out.add(sparkle(random, 0.4, 5), 0.2, 0.6);
         return withReverb(Hall, out, 0.25);
     }},
    {"chest-received", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = thump(random, 90, 0.3);
         out.add(discHitsFrame(random, 0.7), 0, 0.8);
         out.add(melody(random, harp, {"D5", "A5", "D6"}, 0.06), 0.1, 0.7);
         return withReverb(LargeRoom, out, 0.35);
     }},

    // Chat, emoji and gifts

    {"chat-received", -23, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         return withReverb(SmallRoom, melody(random, kalimba, {"F#5", "B5"}, 0.07, 0.5), 0.2);
     }},
    {"emoji-received", -22, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(pitchGlide(380, 820, 0.09, 0.16), 0, 0.8);
         out.add(kalimba(random, noteHz("D6"), 0.5), 0.09, 0.6);
         return withReverb(SmallRoom, out, 0.2);
     }},
    {"emoji-laugh", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         std::vector<Note> notes;
         for (int i = 0; i < 7; i++) notes.push_back({i * 0.12, 0.065, 640 - i * 32 + (i % 2 ? 0 : 60.0), 1 - i * 0.09});
         return [&] {
             Sound out;
             out.add(filtered(legato(random, Fiddle, notes), Filter::Band, 1150, 1.2), 0, 2);
             return withReverb(SmallRoom, out, 0.2);
         }();
     }},
    {"emoji-love", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = melody(random, harp, {"D5", "F#5", "A5", "B5", "D6"}, 0.06, 1.3);
         out.add(pitchGlide(1100, 1900, 0.03, 0.06), 0.38, 0.8); // the sound of a kiss
         out.add(noiseBurst(random, 2600, 2, 0.004, 0.04), 0.38, 0.7);
         return withReverb(LargeRoom, out, 0.3);
     }},
    {"emoji-angry", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(sustain(random, Growl, 184, 0.55), 0, 1);
         out.add(sustain(random, Growl, 194, 0.55), 0, 0.7);
         out.add(thump(random, 75, 0.3), 0.02);
         return withReverb(SmallRoom, out, 0.2);
     }},
    {"emoji-cry", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(legato(random, Fiddle, {{0, 0.28, noteHz("A5")}, {0.28, 0.2, noteHz("G5")}, {0.55, 0.25, noteHz("F#5")}, {0.8, 0.45, noteHz("D5")}}));
         return withReverb(LargeRoom, out, 0.25);
     }},
    {"emoji-cool", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(pluck(random, Bass, noteHz("D3"), 0.8), 0, 1.3);
         out.add(pluck(random, Bass, noteHz("A3"), 0.6), 0.17, 1);
         out.add(pluck(random, Bass, noteHz("C4"), 0.7), 0.34, 1.2);
         for (double at : {0.17, 0.51}) out.add(clap(random), at, 0.6);
         return withReverb(SmallRoom, out, 0.2);
     }},
    {"emoji-surprise", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         std::vector<Note> up;
         for (int i = 0; i < 24; i++) up.push_back({i * 0.018, 0.03, 480 * std::pow(2.9, i / 23.0)});
         out.add(legato(random, Whistle, up));
         out.add(thump(random, 240, 0.1), 0.46, 0.8);
         return withReverb(SmallRoom, out, 0.2);
     }},
    {"gift-tomato", -18, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, 0.3, 400, 1700, 0.8), 0, 0.6);
         out.add(thump(random, 100, 0.16), 0.28);
         for (int i = 0; i < 14; i++) // splashing juice
             out.add(pitchGlide(random.between(500, 1500), random.between(250, 500), 0.02, 0.05), 0.28 + 0.25 * random.uniform() * random.uniform(), 0.35);
         out.add(noiseBurst(random, 900, 0.6, 0.002, 0.18), 0.28, 1.4);
         return withReverb(SmallRoom, out, 0.2);
     }},
    {"gift-wine", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(glass(random, 1650, 1.5), 0, 1, -0.3);
         out.add(glass(random, 1840, 1.5), 0.006, 0.9, 0.3);
         return withReverb(LargeRoom, out, 0.3);
     }},
    {"gift-thumbs-up", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(pitchGlide(300, 700, 0.05, 0.1), 0, 1);
         out.add(melody(random, marimba, {"D5", "A5"}, 0.08, 0.7), 0.08, 0.9);
         return withReverb(LargeRoom, out, 0.25);
     }},
    {"gift-timer", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 4; i++) out.add(tick(random, i % 2 ? 1500 : 1900), i * 0.13);
         for (int i = 0; i < 14; i++) out.add(coin(random, i % 2 ? 2100 : 2350, 0.2), 0.55 + i * 0.042, 0.5);
         return withReverb(LargeRoom, out, 0.2);
     }},
    {"gift-heart", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         for (double at : {0.0, 0.17, 0.62, 0.79}) out.add(thump(random, 65, 0.22), at, at == 0 || at == 0.62 ? 1 : 0.7);
         out.add(melody(random, harp, {"F#5", "A5", "D6"}, 0.08, 1.2), 0.8, 0.6);
         return withReverb(LargeRoom, out, 0.25);
     }},
    {"gift-sunflower", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(legato(random, Flute, {{0, 0.14, noteHz("A5")}, {0.14, 0.14, noteHz("B5")}, {0.28, 0.14, noteHz("D6")}, {0.42, 0.5, noteHz("F#6")}}));
         out.add(sparkle(random, 0.7, 8, glockenspiel), 0.4, 0.6);
         return withReverb(LargeRoom, out, 0.35);
     }},
    {"gift-skull", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 9; i++) // rattling bones
             out.add(strike({{random.between(900, 1900), 1, 0.07}, {random.between(2100, 3300), 0.5, 0.04}}), i * 0.055 + random.between(0, 0.02), 0.7);
         out.add(legato(random, Whistle, {{0.45, 0.35, 520}, {0.8, 0.5, 490}}), 0, 0.5);
         return withReverb(Hall, out, 0.45);
     }},
    {"gift-thumbs-down", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         double at = 0;
         for (const char* note : {"D4", "C#4", "C4"}) {
             out.add(sustain(random, SadTrombone, noteHz(note), at > 0.5 ? 0.6 : 0.22), at);
             at += 0.29;
         }
         return withReverb(LargeRoom, out, 0.25);
     }},
    {"gift-crown", -17, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = fanfare(random, {{1, {"A4"}}, {0.5, {"A4"}}, {0.5, {"A4"}}, {3, {"D4", "F#4", "A4", "D5"}}}, 0.2);
         out.add(sparkle(random, 0.5, 6), 0.45, 0.5);
         return withReverb(Hall, out, 0.3);
     }},
    {"gift-donkey", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         std::vector<Note> notes;
         for (int i = 0; i < 2; i++) { // a donkey's "hee" and "haw"
             notes.push_back({i * 0.62, 0.26, 640});
             notes.push_back({i * 0.62 + 0.3, 0.28, 235});
         }
         Wave bray = legato(random, {{1, 0.9, 0.9, 0.8, 0.7, 0.55, 0.4, 0.3, 0.2, 0.15, 0.1, 0.08}, 0.25, 0.03, 0.12}, notes);
         Sound out;
         out.add(filtered(bray, Filter::Band, 1100, 1) + 0.6 * filtered(bray, Filter::Band, 2300, 2), 0, 1.5);
         return withReverb(LargeRoom, out, 0.2);
     }},
    {"gift-boom", -16, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 7; i++) out.add(noiseBurst(random, 4200, 1, 0.004, 0.03), i * 0.05, 0.5); // a lit fuse
         out.add(pitchGlide(190, 34, 0.16, 1.1), 0.38, 1.6);
         out.add(noiseBurst(random, 900, 0.4, 0.001, 0.7), 0.38, 4, -0.3);
         out.add(noiseBurst(random, 160, 0.5, 0.003, 1.1), 0.38, 3, 0.3);
         return withReverb(Hall, out, 0.3);
     }},
    {"gift-beer", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(glass(random, 880, 0.5), 0, 1);
         out.add(glass(random, 960, 0.5), 0.004, 0.9);
         out.add(thump(random, 130, 0.12), 0, 0.8);
         for (int i = 0; i < 60; i++) // bubbling froth
             out.add(pitchGlide(random.between(1800, 4200), random.between(4200, 6000), 0.01, 0.02), 0.12 + 0.8 * random.uniform(), 0.07 * random.aroundOne(0.7));
         out.add(filtered(noiseBurst(random, 6000, 0.5, 0.08, 1), Filter::High, 3500), 0.1, 0.3);
         return withReverb(SmallRoom, out, 0.2);
     }},

    // Clips for all screens

    {"button", -27, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = tick(random, 1175, 0.6);
         out.add(marimba(random, noteHz("D5"), 0.14), 0, 0.7);
         return withReverb(SmallRoom, out, 0.1);
     }},
    {"swoosh", -26, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, 0.36, 350, 1900, 0.45));
         return out;
     }},
    {"level-up", -17, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = melody(random, marimba, {"D4", "A4", "D5", "F#5", "A5", "D6"}, 0.085, 1);
         out.add(melody(random, glockenspiel, {"D6", "A6", "D7"}, 0.085), 0.42, 0.4);
         for (const char* note : {"D4", "F#4", "A4"}) out.add(violins(random, noteHz(note), 0.8), 0.42, 0.22);
         return withReverb(Hall, out, 0.35);
     }},
    {"countdown-tick", -25, ClipRecipe::Mono, 1, [](SoundRandom& random) { return withReverb(SmallRoom, tick(random, 980), 0.15); }},
    {"thump", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = thump(random, 85, 0.26);
         out.add(discHitsFrame(random, 0.4), 0, 1.2);
         return withReverb(SmallRoom, out, 0.2);
     }},

    // Matchmaking

    {"bet-room", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = melody(random, harp, {"A4", "D5", "E5", "A5"}, 0.08, 1.5);
         out.add(fallingCoins(random, 0.3, 4), 0.3, 0.3);
         return withReverb(Hall, out, 0.3);
     }},
    {"reels", -26, ClipRecipe::Loop, 1, [](SoundRandom& random) { // the app plays this clip at twice its speed
         Sound out(1.6);
         static const char* const notes[] = {"D4", "A4", "E4", "B4", "F#4", "A4", "E4", "B4"};
         for (int i = 0; i < 8; i++) {
             out.addToLoop((0.9 * tick(random, 620)).left, i * 0.2, 1, 0);
             out.addToLoop(marimba(random, noteHz(notes[i]), 0.3), i * 0.2, 0.35, 0);
             out.addToLoop(whoosh(random, 0.2, 300, 800, 0.5), i * 0.2, 0.25, 0);
         }
         return out;
     }},
    {"opponent-found", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = thump(random, 110, 0.16);
         out.add(melody(random, glockenspiel, {"A5", "D6", "F#6"}, 0.075, 1.1), 0.03, 0.7);
         return withReverb(LargeRoom, out, 0.3);
     }},
    {"versus", -16, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, 0.42, 250, 2400, 0.92), 0, 0.8, -0.7);
         out.add(whoosh(random, 0.42, 250, 2400, 0.92), 0, 0.8, 0.7);
         out.add(thump(random, 52, 0.8), 0.4, 1.3);
         out.add(discHitsDisc(random, 1), 0.4, 1.2);
         out.add(cymbal(random, 1.2), 0.4, 0.4);
         for (const char* note : {"D3", "A3", "D4"}) out.add(trumpet(random, noteHz(note), 0.35), 0.4, 0.4);
         return withReverb(Hall, out, 0.3);
     }},

    // Reward wheels

    {"spin-start", -22, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(thump(random, 140, 0.12));
         out.add(whoosh(random, 0.5, 250, 1400, 0.5), 0.02, 0.9);
         return out;
     }},
    {"spinning", -35, ClipRecipe::Mono, 4, [](SoundRandom& random) { // the click of one peg of the wheel
         return withReverb(SmallRoom, tick(random, 1500 * random.aroundOne(0.05)), 0.15);
     }},
    {"wheel-loop", -25, ClipRecipe::Loop, 1, [](SoundRandom& random) {
         Sound out(1);
         for (int i = 0; i < 12; i++) out.addToLoop(tick(random, 1500 * random.aroundOne(0.03)).left, i / 12.0, random.aroundOne(0.1), 0);
         return out;
     }},
    {"wheel-stop", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = tick(random, 1300);
         out.add(thump(random, 120, 0.2), 0.05);
         out.add(melody(random, glockenspiel, {"A5"}, 0), 0.05, 0.4);
         return withReverb(LargeRoom, out, 0.25);
     }},
    {"spin-reward", -17, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = melody(random, glockenspiel, {"D5", "F#5", "A5", "D6", "A5", "D6"}, 0.09, 1.1);
         out.add(melody(random, marimba, {"D4", "F#4", "A4", "D5", "A4", "D5"}, 0.09, 0.9), 0, 0.8);
         out.add(sparkle(random, 0.8, 10), 0.5, 0.6);
         return withReverb(Hall, out, 0.3);
     }},
    {"bets-closed", -19, ClipRecipe::Stereo, 1, [](SoundRandom& random) { // two strokes of a bell, and a thump
         Sound out;
         for (double at : {0.0, 0.16}) {
             out.add(glass(random, noteHz("D6"), 0.9), at, 0.9);
             out.add(glockenspiel(random, noteHz("A5"), 0.9), at, 0.7);
         }
         out.add(thump(random, 62, 0.5), 0.16, 0.9);
         return withReverb(Hall, out, 0.3);
     }},
    {"heartbeat", -25, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(thump(random, 58, 0.18));
         out.add(thump(random, 48, 0.24), 0.17, 0.7);
         return out;
     }},
    {"wheel-flip", -22, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, 0.45, 220, 1300, 0.6), 0, 1.1);
         out.add(discHitsFrame(random, 0.4), 0.48, 0.6);
         return withReverb(SmallRoom, out, 0.2);
     }},
    {"coin-flip", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 9; i++) // the coin rings as it spins
             out.add(coin(random, 3900, 0.16), i * 0.045, 0.9 - i * 0.08);
         return withReverb(LargeRoom, out, 0.2);
     }},
    {"coin-appear", -22, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(coin(random, 3600, 0.35));
         out.add(glockenspiel(random, noteHz("A6"), 0.6), 0.03, 0.5);
         return withReverb(LargeRoom, out, 0.2);
     }},
    {"coins-falling", -25, ClipRecipe::Mono, 1, [](SoundRandom& random) { return withReverb(LargeRoom, fallingCoins(random, 3.6, 70, 1.25), 0.2); }},
    {"score-received", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = melody(random, kalimba, {"A5", "B5", "D6", "F#6"}, 0.06, 1);
         out.add(fallingCoins(random, 0.3, 4), 0.05, 0.35);
         return withReverb(LargeRoom, out, 0.3);
     }},
    {"score-counter", -29, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = tick(random, 2100, 0.7);
         out.add(marimba(random, noteHz("A5"), 0.07), 0, 0.5);
         return out;
     }},

    // Chests, cards and the item store

    {"chest-prompt", -21, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = idleChest(random, 1);
         out.add(melody(random, harp, {"A5", "D6"}, 0.09), 0.45, 0.6);
         return out;
     }},
    {"chest-unlock-timer", -23, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(coin(random, 1700, 0.1), 0, 0.7); // a key turns in the lock
         for (int i = 0; i < 5; i++) out.add(tick(random, 1600), 0.08 + i * 0.06, 0.7);
         return withReverb(SmallRoom, out, 0.2);
     }},
    {"chest-unlocked", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(coin(random, 1500, 0.16), 0, 0.8);
         out.add(discHitsFrame(random, 0.7), 0.07);
         out.add(melody(random, glockenspiel, {"D6", "F#6", "A6"}, 0.07), 0.16, 0.5);
         return withReverb(LargeRoom, out, 0.3);
     }},
    {"chest-won", -18, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, 0.35, 200, 1200, 0.85), 0, 0.8);
         out.add(thump(random, 70, 0.4), 0.3, 1.1);
         out.add(discHitsFrame(random, 0.8), 0.3);
         out.add(melody(random, harp, {"D5", "F#5", "A5", "D6"}, 0.06, 1.5), 0.42, 0.7);
         return withReverb(Hall, out, 0.3);
     }},
    {"chest-open-pro", -18, ClipRecipe::Stereo, 1, [](SoundRandom& random) { return openChest(random, 0); }},
    {"chest-open-elite", -17, ClipRecipe::Stereo, 1, [](SoundRandom& random) { return openChest(random, 1); }},
    {"chest-open-master", -17, ClipRecipe::Stereo, 1, [](SoundRandom& random) { return openChest(random, 2); }},
    {"chest-open-grand-master", -16, ClipRecipe::Stereo, 1, [](SoundRandom& random) { return openChest(random, 3); }},
    {"chest-idle-pro", -26, ClipRecipe::Mono, 1, [](SoundRandom& random) { return idleChest(random, 0); }},
    {"chest-idle-elite", -26, ClipRecipe::Mono, 1, [](SoundRandom& random) { return idleChest(random, 1); }},
    {"chest-idle-master", -25, ClipRecipe::Mono, 1, [](SoundRandom& random) { return idleChest(random, 2); }},
    {"chest-idle-grand-master", -25, ClipRecipe::Mono, 1, [](SoundRandom& random) { return idleChest(random, 3); }},
    {"card-throw", -23, ClipRecipe::Mono, 2, [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, 0.26, 700, 3200, 0.35));
         return out;
     }},
    {"card-flip", -22, ClipRecipe::Mono, 2, [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, 0.2, 600, 2400, 0.7), 0, 0.7);
         out.add(noiseBurst(random, 2300, 0.7, 0.0005, 0.03), 0.17, 1.2); // the stiff edge of the card snaps
         out.add(strike({{420, 0.6, 0.05}, {980, 0.4, 0.03}}), 0.17);
         return withReverb(SmallRoom, out, 0.2);
     }},
    {"store-opens", -21, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = melody(random, kalimba, {"D5", "E5", "A5", "B5"}, 0.07, 1.2);
         out.add(whoosh(random, 0.4, 300, 1500, 0.5), 0, 0.35);
         return withReverb(Hall, out, 0.3);
     }},
    {"striker-shine", -21, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, 0.5, 1800, 6500, 0.6, 3), 0, 0.5);
         out.add(melody(random, glass, {"A6", "D7", "E7"}, 0.06, 0.9), 0.22, 0.6);
         return withReverb(Hall, out, 0.3);
     }},

    // Seven-day reward

    {"welcome-reward", -18, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = melody(random, harp, {"D4", "A4", "D5", "E5", "F#5", "A5"}, 0.07, 1.8);
         out.add(whoosh(random, 0.5, 250, 1600, 0.6), 0, 0.5);
         for (const char* note : {"D4", "F#4", "A4"}) out.add(violins(random, noteHz(note), 0.7), 0.35, 0.2);
         return withReverb(Hall, out, 0.35);
     }},
    {"card-active", -21, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         return withReverb(LargeRoom, melody(random, musicBox, {"F#5", "A5", "D6"}, 0.07, 1.1), 0.3);
     }},
    {"woosh-impact", -18, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, 0.45, 250, 2200, 0.9), 0, 1);
         out.add(thump(random, 60, 0.5), 0.42, 1.2);
         out.add(sparkle(random, 0.6, 8), 0.45, 0.6);
         return withReverb(Hall, out, 0.3);
     }},

    // Daily tasks, piggy bank, leagues

    {"task-chest-drop", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = thump(random, 80, 0.25);
         for (double at : {0.0, 0.16, 0.25}) out.add(discHitsFrame(random, 0.7), at, 1 - at * 2.4);
         return withReverb(LargeRoom, out, 0.2);
     }},
    {"task-chest-open", -18, ClipRecipe::Mono, 1, [](SoundRandom& random) { return openChest(random, 0); }},
    {"task-chest-reward", -18, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = melody(random, glockenspiel, {"D6", "A5", "D6", "F#6"}, 0.07, 1.1);
         out.add(fallingCoins(random, 0.3, 5), 0.1, 0.4);
         return withReverb(LargeRoom, out, 0.3);
     }},
    {"reward-activated", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         return withReverb(LargeRoom, melody(random, musicBox, {"D5", "A5", "D6"}, 0.08, 1.2), 0.3);
     }},
    {"piggy-pop", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(pitchGlide(260, 620, 0.06, 0.12), 0, 1);
         out.add(thump(random, 150, 0.1), 0.02, 0.6);
         return withReverb(SmallRoom, out, 0.2);
     }},
    {"piggy-coins", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) { // four coins, one after another
         Sound out;
         for (int i = 0; i < 4; i++) {
             out.add(coin(random, 3300 + 250 * i, 0.3), 0.25 + i * 0.35);
             out.add(discHitsFrame(random, 0.1), 0.27 + i * 0.35, 0.4);
         }
         return withReverb(SmallRoom, out, 0.2);
     }},
    {"piggy-door", -22, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, 0.22, 300, 900, 0.7, 3), 0, 0.8);
         out.add(discHitsFrame(random, 0.6), 0.2);
         return withReverb(SmallRoom, out, 0.2);
     }},
    {"piggy-lever", -22, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 4; i++) out.add(tick(random, 900 + 90 * i), i * 0.045);
         out.add(coin(random, 1500, 0.12), 0.19, 0.6);
         return withReverb(SmallRoom, out, 0.2);
     }},
    {"league-up", -17, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = fanfare(random, {{1, {"A4"}}, {1, {"D5"}}, {3, {"A4", "D5", "F#5"}}}, 0.18);
         out.add(melody(random, harp, {"D5", "F#5", "A5", "D6", "F#6", "A6"}, 0.05, 1.4), 0.36, 0.5);
         out.add(cymbal(random, 1.2), 0.36, 0.3);
         return withReverb(Hall, out, 0.35);
     }},
    {"league-down", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         return withReverb(Hall, melody(random, kalimba, {"A5", "F#5", "E5", "B4"}, 0.17, 1.3), 0.35);
     }},

    // Tutorial and levels

    {"welcome", -18, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = melody(random, kalimba, {"D5", "F#5", "A5", "B5", "A5", "D6"}, 0.13, 1.5);
         for (const char* note : {"D4", "F#4", "A4"}) out.add(violins(random, noteHz(note), 1.1), 0.1, 0.16);
         return withReverb(Hall, out, 0.35);
     }},
    {"bulls-eye", -17, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = thump(random, 95, 0.2);
         out.add(melody(random, glockenspiel, {"A5", "D6", "A6"}, 0.06), 0.02, 0.7);
         out.add(partyPopper(random, 0.7), 0.12, 0.35);
         return withReverb(Hall, out, 0.3);
     }},
    {"striker-breaks", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(discHitsDisc(random, 1), 0, 1.4);
         for (int i = 0; i < 22; i++) { // splinters of the broken striker
             double at = 0.02 + 0.4 * std::pow(random.uniform(), 1.8);
             out.add(strike({{random.between(2000, 6000), 1, 0.05}, {random.between(3000, 8000), 0.6, 0.04}}), at, 0.45 * (1 - at * 2) * random.aroundOne(0.5));
         }
         return withReverb(SmallRoom, out, 0.25);
     }},

    // Celebrations

    {"confetti", -23, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = partyPopper(random, 1.3);
         out.add(partyPopper(random, 1), 0.19, 0.8);
         out.add(melody(random, harp, {"D5", "F#5", "A5", "D6"}, 0.06, 1.5), 0.2, 0.3);
         return withReverb(Hall, out, 0.25);
     }},
    {"confetti-four", -23, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 4; i++) out.add(partyPopper(random, 1.1), i * 0.16 + random.between(0, 0.03), 0.8);
         return withReverb(Hall, out, 0.25);
     }},
    {"confetti-0", -24, ClipRecipe::Stereo, 1, [](SoundRandom& random) { return withReverb(Hall, partyPopper(random, 1.5), 0.25); }},
    {"confetti-1", -24, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out;
         out.add(partyPopper(random, 1.2));
         out.add(partyPopper(random, 1.2), 0.04);
         return withReverb(Hall, out, 0.3);
     }},
    {"confetti-2", -24, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = partyPopper(random, 0.9);
         for (int i = 0; i < 5; i++) out.add(partyPopper(random, 0.3), 0.25 + i * 0.12 * random.aroundOne(0.3), 0.5);
         return withReverb(Hall, out, 0.25);
     }},
    {"confetti-3", -24, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = partyPopper(random, 1.2);
         out.add(sparkle(random, 1.2, 22, glockenspiel), 0.1, 0.6);
         return withReverb(Hall, out, 0.3);
     }},
    {"cheer-0", -24, ClipRecipe::Stereo, 1, [](SoundRandom& random) { return cheeringCrowd(random, 2.6, 34, 150); }},
    {"cheer-1", -24, ClipRecipe::Stereo, 1, [](SoundRandom& random) { return cheeringCrowd(random, 2.2, 20, 230); }},

    // Trick-shot challenge

    {"board-appears", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, 0.6, 220, 1300, 0.75), 0, 1);
         out.add(thump(random, 70, 0.3), 0.55);
         return withReverb(LargeRoom, out, 0.25);
     }},
    {"board-shakes", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 4; i++) out.add(discHitsFrame(random, 0.5), i * 0.08 * random.aroundOne(0.2), 1 - i * 0.18);
         out.add(thump(random, 75, 0.25), 0, 0.8);
         return withReverb(SmallRoom, out, 0.2);
     }},
    {"board-slides", -22, ClipRecipe::Mono, 1, [](SoundRandom& random) { return discSlide(random, 0.7); }},
    {"bumper-popup", -18, ClipRecipe::Stereo, 1, [](SoundRandom& random) {
         Sound out = fanfare(random, {{0.5, {"A4", "D5"}}, {2, {"A4", "D5", "F#5"}}}, 0.2);
         out.add(sparkle(random, 0.6, 8), 0.15, 0.6);
         return withReverb(Hall, out, 0.3);
     }},
    {"bumper-drum", -18, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 16; i++) out.add(snare(random), i * 0.055, 0.25 + 0.04 * i);
         out.add(thump(random, 60, 0.5), 0.9, 1.2);
         out.add(cymbal(random, 1.1), 0.9, 0.5);
         return withReverb(LargeRoom, out, 0.25);
     }},
    {"panel-slides", -24, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, 0.24, 400, 1800, 0.7));
         out.add(tick(random, 800), 0.2, 0.5);
         return out;
     }},
    {"targets-appear", -20, ClipRecipe::Mono, 1, [](SoundRandom&) {
         Sound out;
         for (int i = 0; i < 3; i++) out.add(pitchGlide(260 + 90 * i, 560 + 160 * i, 0.07, 0.16), i * 0.07, 0.8);
         return withReverb(LargeRoom, out, 0.3);
     }},
    {"target-hit", -18, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = melody(random, glass, {"D6", "F#6", "A6", "D7"}, 0.05, 1);
         out.add(whoosh(random, 0.5, 900, 4500, 0.4, 2), 0, 0.5);
         return withReverb(Hall, out, 0.35);
     }},
    {"callout", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = melody(random, marimba, {"D5", "A5"}, 0.07, 0.8);
         out.add(whoosh(random, 0.25, 500, 2000, 0.6), 0, 0.5);
         return withReverb(LargeRoom, out, 0.3);
     }},
    {"shot-missed", -21, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         return withReverb(LargeRoom, melody(random, marimba, {"E4", "C4"}, 0.14, 0.7), 0.25);
     }},
    {"reward-done", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         return withReverb(LargeRoom, melody(random, glockenspiel, {"A5", "D6"}, 0.09, 1.1), 0.3);
     }},
    {"coins-gems-collect", -19, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         Sound out = fallingCoins(random, 0.9, 9);
         out.add(melody(random, glass, {"A6", "B6", "D7", "E7"}, 0.2, 0.6), 0, 0.35);
         return withReverb(LargeRoom, out, 0.25);
     }},

    // Voice calls

    {"call-ring", -20, ClipRecipe::Mono, 1, [](SoundRandom& random) {
         return withReverb(LargeRoom, melody(random, marimba, {"D5", "A5", "F#5", "A5", "D5", "A5", "F#5", "A5"}, 0.13, 0.6), 0.25);
     }},
    {"call-dial", -26, ClipRecipe::Mono, 1, [](SoundRandom&) {
         Sound out;
         out.add(pitchGlide(440, 440, 1, 9) + pitchGlide(480, 480, 1, 9));
         out.left.resize(size_t(0.8 * SampleRate)), out.right.resize(out.left.size());
         fadeIn(out, 0.03), fadeOut(out, 0.05);
         return out;
     }},
};
