#include "Clips.h"
#include "EffectParts.h"

#include <cmath>

// The recipes of all effects. Effects with a pitch use D major without its fourth and seventh note. So they
// harmonise with each other, and with the music of the home screen and of the match.

namespace {

const Synth Growl{.voices = 3,
                  .detuning = 0.012,
                  .attack = 0.03,
                  .release = 0.2,
                  .darkHz = 900,
                  .brightHz = 3000,
                  .darkening = 0.3};
const Synth SadTrombone{.voices = 1,
                        .attack = 0.05,
                        .release = 0.08,
                        .darkHz = 400,
                        .brightHz = 1700,
                        .darkening = 0.12,
                        .vibrato = 0.012};

// Discs on the board. These clips are heard thousands of times, at volumes that depend on the speed.
const std::vector<ClipRecipe> boardClips = {
    {"striker-hits-token",
     {.loudness = -21, .variants = 6},
     [](SoundRandom& random) {
         Sound out;
         out.add(discHitsDisc(random, {.strength = random.between(0.65, 0.95)}));
         return withReverb(out, SmallRoom, {.gain = 0.15});
     }},
    // A soft touch has its own clip, because it sounds duller than a hard hit, and not only quieter.
    {"striker-touches-token",
     {.loudness = -21, .variants = 4},
     [](SoundRandom& random) {
         Sound out;
         out.add(discHitsDisc(random, {.strength = random.between(0.05, 0.25)}));
         return withReverb(out, SmallRoom, {.gain = 0.12});
     }},
    {"token-at-pocket",
     {.loudness = -22, .variants = 4},
     [](SoundRandom& random) {
         Sound out;
         out.add(discHitsDisc(random, {.strength = 0.35}));
         out.add(discHitsFrame(random, {.strength = 0.3}), {.start = 0.004, .gain = 0.6});
         return withReverb(out, SmallRoom, {.gain = 0.15});
     }},
    {"hits-frame",
     {.loudness = -21, .variants = 5},
     [](SoundRandom& random) {
         Sound out;
         out.add(discHitsFrame(random, {.strength = random.between(0.5, 0.9)}));
         return withReverb(out, SmallRoom, {.gain = 0.15});
     }},
    {"touches-frame",
     {.loudness = -21, .variants = 6},
     [](SoundRandom& random) {
         Sound out;
         out.add(discHitsFrame(random, {.strength = random.between(0, 0.2)}));
         return withReverb(out, SmallRoom, {.gain = 0.12});
     }},
    {"token-pocketed", {.loudness = -20, .variants = 4}, discFallsIntoPocket},
    {"queen-pocketed",
     {.loudness = -18, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = discFallsIntoPocket(random);
         out.add(melody(random, musicBox, {"A5", "D6", "F#6", "A6"}, {.spacing = 0.07, .noteSeconds = 1.5}),
                 {.start = 0.09, .gain = 0.5});
         return withReverb(out, Hall, {.gain = 0.25});
     }},
    {"queen-returned",
     {.loudness = -21},
     [](SoundRandom& random) {
         Sound out = melody(random, musicBox, {"A6", "F#6", "D6", "B5"}, {.spacing = 0.09, .noteSeconds = 1});
         out.add(discHitsDisc(random, {.strength = 0.3}), {.start = 0.38, .gain = 0.7});
         return withReverb(out, LargeRoom, {.gain = 0.3});
     }},
    {"striker-slides",
     {.loudness = -27, .variants = 3},
     [](SoundRandom& random) { return discSlides(random, {.seconds = 0.55}); }},
};

// The course of a match
const std::vector<ClipRecipe> matchClips = {
    {"turn-change",
     {.loudness = -24},
     [](SoundRandom& random) {
         return withReverb(melody(random, marimba, {"A4", "D5"}, {.spacing = 0.1, .noteSeconds = 0.7}),
                           LargeRoom, {.gain = 0.25});
     }},
    {"turn-timer",
     {.loudness = -27, .kind = ClipFormat::Loop},
     [](SoundRandom& random) {
         Sound out = silence(1);
         out.add(tick(random, {.hz = 1150}));
         out.add(tick(random, {.hz = 880}), {.start = 0.5, .gain = 0.8});
         return out;
     }},
    {"turn-timer-online",
     {.loudness = -27, .kind = ClipFormat::Loop},
     [](SoundRandom& random) {
         Sound out = silence(1);
         for (double start : {0.0, 0.5}) {
             out.add(tick(random, {.hz = 1320}), {.start = start});
             out.add(tick(random, {.hz = 990}), {.start = start + 0.16, .gain = 0.55});
         }
         return out;
     }},
    {"time-up",
     {.loudness = -21},
     [](SoundRandom& random) {
         Sound out = melody(random, marimba, {"A4", "A4", "E4"}, {.spacing = 0.14, .noteSeconds = 0.8});
         return withReverb(out, LargeRoom, {.gain = 0.25});
     }},
    {"foul",
     {.loudness = -21},
     [](SoundRandom& random) {
         Sound out = melody(random, marimba, {"F5", "B4"}, {.spacing = 0.16, .noteSeconds = 0.8});
         out.add(discHitsFrame(random, {.strength = 0.3}), {.gain = 0.5});
         out.add(sustain(random, Growl, {.hz = noteHz("B3"), .seconds = 0.3}), {.start = 0.16, .gain = 0.5});
         return withReverb(out, LargeRoom, {.gain = 0.25});
     }},
    // The next two clips are louder than others, because the app plays them at a fifth of their volume.
    {"awesome",
     {.loudness = -12, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = melody(random, glockenspiel, {"D5", "F#5", "A5", "D6"}, {.spacing = 0.07});
         out.add(melody(random, marimba, {"D4", "F#4", "A4", "D5"}, {.spacing = 0.07}), {.gain = 0.8});
         out.add(sparkle(random, {.seconds = 0.7, .notes = 8}), {.start = 0.25, .gain = 0.6});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
    {"streak",
     {.loudness = -12},
     [](SoundRandom& random) {
         Sound out = melody(random, marimba, {"D5", "E5", "F#5", "A5", "B5"}, {.spacing = 0.055});
         out.add(whoosh(random, {.seconds = 0.45, .lowHz = 400, .highHz = 2600, .peakAt = 0.8}),
                 {.gain = 0.4});
         out.add(melody(random, glockenspiel, {"D6"}), {.start = 0.28, .gain = 0.6});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
    {"fantastic",
     {.loudness = -17, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = melody(random, harp, {"D4", "F#4", "A4", "B4", "D5", "F#5", "A5", "D6"},
                            {.spacing = 0.045, .noteSeconds = 1.8});
         addChord(out, random, bell, {"D5", "F#5", "A5"}, {.seconds = 2, .start = 0.38, .gain = 0.35});
         out.add(melody(random, glockenspiel, {"A6", "D7"}, {.spacing = 0.09}), {.start = 0.42, .gain = 0.4});
         return withReverb(out, Hall, {.gain = 0.35});
     }},
    {"power-aim",
     {.loudness = -20},
     [](SoundRandom& random) {
         Sound out;
         out.add(
             whoosh(random, {.seconds = 0.4, .lowHz = 500, .highHz = 3500, .peakAt = 0.9, .resonance = 2}),
             {.gain = 0.7});
         out.add(melody(random, glass, {"A5", "E6", "A6"}, {.spacing = 0.06, .noteSeconds = 0.9}),
                 {.start = 0.3, .gain = 0.6});
         return withReverb(out, LargeRoom, {.gain = 0.35});
     }},
    {"extra-life",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out = melody(random, kalimba, {"D5", "A5", "F#5", "D6"}, {.spacing = 0.085});
         out.add(sparkle(random, {.seconds = 0.5, .notes = 5}), {.start = 0.3, .gain = 0.7});
         return withReverb(out, LargeRoom, {.gain = 0.35});
     }},
    {"glove",
     {.loudness = -20},
     [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, {.seconds = 0.3, .lowHz = 300, .highHz = 1500, .peakAt = 0.7}),
                 {.gain = 1.1});
         out.add(thump(random, {.hz = 110, .decay = 0.2}), {.start = 0.22});
         out.add(clap(random), {.start = 0.22, .gain = 0.3});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
};

// Results of matches and levels
const std::vector<ClipRecipe> resultClips = {
    {"level-complete",
     {.loudness = -16, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = fanfare(random, {.secondsPerBeat = 0.24,
                                      .chords = {{.beats = 0.5, .notes = {"D4", "F#4", "A4"}},
                                                 {0.5, {"D4", "F#4", "A4"}},
                                                 {1, {"G4", "B4", "D5"}},
                                                 {3, {"F#4", "A4", "D5", "F#5"}}}});
         out.add(melody(random, glockenspiel, {"D6", "F#6", "A6", "D7"}, {.spacing = 0.06}),
                 {.start = 0.5, .gain = 0.35});
         addChord(out, random, violins, {"D3", "A3", "D4", "F#4"},
                  {.seconds = 0.8, .start = 0.48, .gain = 0.3});
         out.add(cymbal(random, {.seconds = 1.4}), {.start = 0.48, .gain = 0.35});
         out.add(thump(random, {.hz = 62, .decay = 0.5}), {.start = 0.48, .gain = 0.7});
         return withReverb(out, Hall, {.gain = 0.35});
     }},
    {"star-pop",
     {.loudness = -18},
     [](SoundRandom& random) {
         Sound out = thump(random, {.hz = 180, .decay = 0.1});
         out.add(melody(random, glockenspiel, {"A5", "D6"}, {.spacing = 0.035, .noteSeconds = 1}),
                 {.start = 0.01, .gain = 0.7});
         out.add(sparkle(random, {.seconds = 0.35, .notes = 6}), {.start = 0.04, .gain = 0.8});
         return withReverb(out, LargeRoom, {.gain = 0.3});
     }},
    {"level-failed-timer",
     {.loudness = -25},
     [](SoundRandom& random) {
         Sound out = tick(random, {.hz = 740});
         out.add(marimba(random, {.hz = noteHz("A4"), .seconds = 0.25}), {.gain = 0.7});
         return out;
     }},
    {"level-failed",
     {.loudness = -20, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = melody(random, marimba, {"A4", "F#4", "E4", "B3"}, {.spacing = 0.2, .noteSeconds = 1});
         addChord(out, random, violins, {"G3", "B3", "D4"}, {.seconds = 0.9, .start = 0.6, .gain = 0.18});
         return withReverb(out, Hall, {.gain = 0.35});
     }},
    {"match-won",
     {.loudness = -16, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = thump(random, {.hz = 55, .decay = 0.7});
         out.add(cymbal(random, {.seconds = 1.6}), {.gain = 0.45});
         addChord(out, random, trumpet, {"D4", "A4", "D5", "F#5"}, {.seconds = 0.55, .gain = 0.4});
         out.add(
             melody(random, harp, {"D5", "F#5", "A5", "D6", "F#6"}, {.spacing = 0.05, .noteSeconds = 1.5}),
             {.start = 0.05, .gain = 0.4});
         return withReverb(out, Hall, {.gain = 0.35});
     }},
    {"profile-shine",
     {.loudness = -23, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out;
         out.add(
             whoosh(random, {.seconds = 0.8, .lowHz = 2200, .highHz = 7000, .peakAt = 0.5, .resonance = 3}),
             {.gain = 0.5});
         out.add(melody(random, glass, {"D6", "E6", "F#6", "A6", "B6", "D7"},
                        {.spacing = 0.07, .noteSeconds = 0.7}),
                 {.start = 0.08, .gain = 0.4});
         return withReverb(out, LargeRoom, {.gain = 0.4});
     }},
    {"coins-at-start",
     {.loudness = -19},
     [](SoundRandom& random) {
         return withReverb(fallingCoins(random, {.seconds = 0.95, .count = 14}), LargeRoom, {.gain = 0.2});
     }},
    {"coin-collect",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out = fallingCoins(random, {.seconds = 0.35, .count = 6});
         out.add(melody(random, glockenspiel, {"A5", "D6"}, {.spacing = 0.08, .noteSeconds = 0.9}),
                 {.start = 0.05, .gain = 0.5});
         return withReverb(out, LargeRoom, {.gain = 0.25});
     }},
    {"gem-collect",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out = melody(random, glass, {"D6", "A6", "F#6", "D7"}, {.spacing = 0.065, .noteSeconds = 1.1});
         out.add(sparkle(random, {.seconds = 0.4, .notes = 5}), {.start = 0.2, .gain = 0.6});
         return withReverb(out, Hall, {.gain = 0.25});
     }},
    {"chest-received",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out = thump(random, {.hz = 90, .decay = 0.3});
         out.add(discHitsFrame(random, {.strength = 0.7}), {.gain = 0.8});
         out.add(melody(random, harp, {"D5", "A5", "D6"}, {.spacing = 0.06}), {.start = 0.1, .gain = 0.7});
         return withReverb(out, LargeRoom, {.gain = 0.35});
     }},
};

// Chat, emoji and gifts
const std::vector<ClipRecipe> chatClips = {
    {"chat-received",
     {.loudness = -23},
     [](SoundRandom& random) {
         return withReverb(melody(random, kalimba, {"F#5", "B5"}, {.spacing = 0.07, .noteSeconds = 0.5}),
                           SmallRoom, {.gain = 0.2});
     }},
    {"emoji-received",
     {.loudness = -22},
     [](SoundRandom& random) {
         Sound out;
         out.add(pitchGlide({.fromHz = 380, .toHz = 820, .glideSeconds = 0.09, .decay = 0.16}),
                 {.gain = 0.8});
         out.add(kalimba(random, {.hz = noteHz("D6"), .seconds = 0.5}), {.start = 0.09, .gain = 0.6});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
    {"emoji-laugh",
     {.loudness = -19},
     [](SoundRandom& random) {
         // A high and a low "ha" alternate. Both get lower and quieter.
         std::vector<Note> notes;
         for (int i = 0; i < 7; i++)
             notes.push_back({.start = i * 0.12,
                              .seconds = 0.065,
                              .hz = 640.0 - i * 32 + (i % 2 ? 0 : 60),
                              .volume = 1 - i * 0.09});
         Sound out;
         out.add(filtered(legato(random, Fiddle, notes), Filter::BandPass, {.hz = 1150, .resonance = 1.2}),
                 {.gain = 2});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
    {"emoji-love",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out =
             melody(random, harp, {"D5", "F#5", "A5", "B5", "D6"}, {.spacing = 0.06, .noteSeconds = 1.3});
         out.add(pitchGlide({.fromHz = 1100, .toHz = 1900, .glideSeconds = 0.03, .decay = 0.06}),
                 {.start = 0.38, .gain = 0.8}); // the sound of a kiss
         out.add(noiseBurst(random, {.hz = 2600, .resonance = 2, .attack = 0.004, .decay = 0.04}),
                 {.start = 0.38, .gain = 0.7});
         return withReverb(out, LargeRoom, {.gain = 0.3});
     }},
    {"emoji-angry",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out;
         out.add(sustain(random, Growl, {.hz = 184, .seconds = 0.55}));
         out.add(sustain(random, Growl, {.hz = 194, .seconds = 0.55}), {.gain = 0.7});
         out.add(thump(random, {.hz = 75, .decay = 0.3}), {.start = 0.02});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
    {"emoji-cry",
     {.loudness = -20},
     [](SoundRandom& random) {
         Sound out;
         out.add(legato(random, Fiddle,
                        {{.start = 0, .seconds = 0.28, .hz = noteHz("A5")},
                         {0.28, 0.2, noteHz("G5")},
                         {0.55, 0.25, noteHz("F#5")},
                         {0.8, 0.45, noteHz("D5")}}));
         return withReverb(out, LargeRoom, {.gain = 0.25});
     }},
    {"emoji-cool",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out;
         out.add(pluck(random, Bass, {.hz = noteHz("D3"), .seconds = 0.8}), {.gain = 1.3});
         out.add(pluck(random, Bass, {.hz = noteHz("A3"), .seconds = 0.6}), {.start = 0.17});
         out.add(pluck(random, Bass, {.hz = noteHz("C4"), .seconds = 0.7}), {.start = 0.34, .gain = 1.2});
         for (double start : {0.17, 0.51}) out.add(clap(random), {.start = start, .gain = 0.6});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
    {"emoji-surprise",
     {.loudness = -20},
     [](SoundRandom& random) {
         Sound out;
         std::vector<Note> rising; // from 480 Hz to 2.9 times as much
         for (int i = 0; i < 24; i++)
             rising.push_back({.start = i * 0.018, .seconds = 0.03, .hz = 480 * std::pow(2.9, i / 23.0)});
         out.add(legato(random, Whistle, rising));
         out.add(thump(random, {.hz = 240, .decay = 0.1}), {.start = 0.46, .gain = 0.8});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
    {"gift-tomato",
     {.loudness = -18},
     [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, {.seconds = 0.3, .lowHz = 400, .highHz = 1700, .peakAt = 0.8}),
                 {.gain = 0.6});
         out.add(thump(random, {.hz = 100, .decay = 0.16}), {.start = 0.28});
         for (int i = 0; i < 14; i++) { // splashing juice
             double start = 0.28 + 0.25 * random.uniform() * random.uniform();
             double toHz = random.between(250, 500), fromHz = random.between(500, 1500);
             out.add(pitchGlide({.fromHz = fromHz, .toHz = toHz, .glideSeconds = 0.02, .decay = 0.05}),
                     {.start = start, .gain = 0.35});
         }
         out.add(noiseBurst(random, {.hz = 900, .resonance = 0.6, .attack = 0.002, .decay = 0.18}),
                 {.start = 0.28, .gain = 1.4});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
    {"gift-wine",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out;
         out.add(glass(random, {.hz = 1650, .seconds = 1.5}), {.pan = -0.3});
         out.add(glass(random, {.hz = 1840, .seconds = 1.5}), {.start = 0.006, .gain = 0.9, .pan = 0.3});
         return withReverb(out, LargeRoom, {.gain = 0.3});
     }},
    {"gift-thumbs-up",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out;
         out.add(pitchGlide({.fromHz = 300, .toHz = 700, .glideSeconds = 0.05, .decay = 0.1}));
         out.add(melody(random, marimba, {"D5", "A5"}, {.spacing = 0.08, .noteSeconds = 0.7}),
                 {.start = 0.08, .gain = 0.9});
         return withReverb(out, LargeRoom, {.gain = 0.25});
     }},
    {"gift-timer",
     {.loudness = -20},
     [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 4; i++)
             out.add(tick(random, {.hz = i % 2 ? 1500.0 : 1900.0}), {.start = i * 0.13});
         for (int i = 0; i < 14; i++)
             out.add(coin(random, {.hz = i % 2 ? 2100.0 : 2350.0, .seconds = 0.2}),
                     {.start = 0.55 + i * 0.042, .gain = 0.5});
         return withReverb(out, LargeRoom, {.gain = 0.2});
     }},
    {"gift-heart",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out;
         for (double beat : {0.0, 0.62}) { // each heartbeat has two thumps
             out.add(thump(random, {.hz = 65, .decay = 0.22}), {.start = beat});
             out.add(thump(random, {.hz = 65, .decay = 0.22}), {.start = beat + 0.17, .gain = 0.7});
         }
         out.add(melody(random, harp, {"F#5", "A5", "D6"}, {.spacing = 0.08, .noteSeconds = 1.2}),
                 {.start = 0.8, .gain = 0.6});
         return withReverb(out, LargeRoom, {.gain = 0.25});
     }},
    {"gift-sunflower",
     {.loudness = -20},
     [](SoundRandom& random) {
         Sound out;
         out.add(legato(random, Flute,
                        {{.start = 0, .seconds = 0.14, .hz = noteHz("A5")},
                         {0.14, 0.14, noteHz("B5")},
                         {0.28, 0.14, noteHz("D6")},
                         {0.42, 0.5, noteHz("F#6")}}));
         out.add(sparkle(random, {.seconds = 0.7, .notes = 8}, glockenspiel), {.start = 0.4, .gain = 0.6});
         return withReverb(out, LargeRoom, {.gain = 0.35});
     }},
    {"gift-skull",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 9; i++) { // rattling bones
             double start = i * 0.055 + random.between(0, 0.02);
             out.add(strike({{.hz = random.between(900, 1900), .gain = 1, .decay = 0.07},
                             {.hz = random.between(2100, 3300), .gain = 0.5, .decay = 0.04}}),
                     {.start = start, .gain = 0.7});
         }
         out.add(legato(random, Whistle, {{.start = 0.45, .seconds = 0.35, .hz = 520}, {0.8, 0.5, 490}}),
                 {.gain = 0.5});
         return withReverb(out, Hall, {.gain = 0.45});
     }},
    {"gift-thumbs-down",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out;
         out.add(sustain(random, SadTrombone, {.hz = noteHz("D4"), .seconds = 0.22}));
         out.add(sustain(random, SadTrombone, {.hz = noteHz("C#4"), .seconds = 0.22}), {.start = 0.29});
         out.add(sustain(random, SadTrombone, {.hz = noteHz("C4"), .seconds = 0.6}), {.start = 0.58});
         return withReverb(out, LargeRoom, {.gain = 0.25});
     }},
    {"gift-crown",
     {.loudness = -17, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = fanfare(random, {.secondsPerBeat = 0.2,
                                      .chords = {{.beats = 1, .notes = {"A4"}},
                                                 {0.5, {"A4"}},
                                                 {0.5, {"A4"}},
                                                 {3, {"D4", "F#4", "A4", "D5"}}}});
         out.add(sparkle(random, {.seconds = 0.5, .notes = 6}), {.start = 0.45, .gain = 0.5});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
    {"gift-donkey",
     {.loudness = -19},
     [](SoundRandom& random) {
         static const SoloInstrument Donkey{
             .harmonics = {1, 0.9, 0.9, 0.8, 0.7, 0.55, 0.4, 0.3, 0.2, 0.15, 0.1, 0.08},
             .breath = 0.25,
             .vibrato = 0.03,
             .scoop = 0.12};
         std::vector<Note> notes;
         for (double start : {0.0, 0.62}) { // a donkey's "hee" and "haw"
             notes.push_back({.start = start, .seconds = 0.26, .hz = 640});
             notes.push_back({.start = start + 0.3, .seconds = 0.28, .hz = 235});
         }
         Wave bray = legato(random, Donkey, notes);
         Sound out;
         Wave low = filtered(bray, Filter::BandPass, {.hz = 1100, .resonance = 1});
         Wave high = filtered(bray, Filter::BandPass, {.hz = 2300, .resonance = 2});
         out.add(low + 0.6 * high, {.gain = 1.5});
         return withReverb(out, LargeRoom, {.gain = 0.2});
     }},
    {"gift-boom",
     {.loudness = -16, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 7; i++)
             out.add(noiseBurst(random, {.hz = 4200, .attack = 0.004, .decay = 0.03}),
                     {.start = i * 0.05, .gain = 0.5}); // a lit fuse
         out.add(pitchGlide({.fromHz = 190, .toHz = 34, .glideSeconds = 0.16, .decay = 1.1}),
                 {.start = 0.38, .gain = 1.6});
         out.add(noiseBurst(random, {.hz = 900, .resonance = 0.4, .attack = 0.001, .decay = 0.7}),
                 {.start = 0.38, .gain = 4, .pan = -0.3});
         out.add(noiseBurst(random, {.hz = 160, .resonance = 0.5, .attack = 0.003, .decay = 1.1}),
                 {.start = 0.38, .gain = 3, .pan = 0.3});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
    {"gift-beer",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out;
         out.add(glass(random, {.hz = 880, .seconds = 0.5}));
         out.add(glass(random, {.hz = 960, .seconds = 0.5}), {.start = 0.004, .gain = 0.9});
         out.add(thump(random, {.hz = 130, .decay = 0.12}), {.gain = 0.8});
         for (int i = 0; i < 60; i++) { // bubbling froth
             double gain = 0.07 * random.aroundOne(0.7), start = 0.12 + 0.8 * random.uniform();
             double toHz = random.between(4200, 6000), fromHz = random.between(1800, 4200);
             out.add(pitchGlide({.fromHz = fromHz, .toHz = toHz, .glideSeconds = 0.01, .decay = 0.02}),
                     {.start = start, .gain = gain});
         }
         out.add(filtered(noiseBurst(random, {.hz = 6000, .resonance = 0.5, .attack = 0.08, .decay = 1}),
                          Filter::HighPass, {.hz = 3500}),
                 {.start = 0.1, .gain = 0.3});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
};

// Clips for all screens
const std::vector<ClipRecipe> screenClips = {
    {"button",
     {.loudness = -27},
     [](SoundRandom& random) {
         Sound out = tick(random, {.hz = 1175, .gain = 0.6});
         out.add(marimba(random, {.hz = noteHz("D5"), .seconds = 0.14}), {.gain = 0.7});
         return withReverb(out, SmallRoom, {.gain = 0.1});
     }},
    {"swoosh",
     {.loudness = -26},
     [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, {.seconds = 0.36, .lowHz = 350, .highHz = 1900, .peakAt = 0.45}));
         return out;
     }},
    {"level-up",
     {.loudness = -17, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = melody(random, marimba, {"D4", "A4", "D5", "F#5", "A5", "D6"},
                            {.spacing = 0.085, .noteSeconds = 1});
         out.add(melody(random, glockenspiel, {"D6", "A6", "D7"}, {.spacing = 0.085}),
                 {.start = 0.42, .gain = 0.4});
         addChord(out, random, violins, {"D4", "F#4", "A4"}, {.seconds = 0.8, .start = 0.42, .gain = 0.22});
         return withReverb(out, Hall, {.gain = 0.35});
     }},
    {"countdown-tick",
     {.loudness = -25},
     [](SoundRandom& random) { return withReverb(tick(random, {.hz = 980}), SmallRoom, {.gain = 0.15}); }},
    {"thump",
     {.loudness = -20},
     [](SoundRandom& random) {
         Sound out = thump(random, {.hz = 85, .decay = 0.26});
         out.add(discHitsFrame(random, {.strength = 0.4}), {.gain = 1.2});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
};

// Matchmaking
const std::vector<ClipRecipe> matchmakingClips = {
    {"bet-room",
     {.loudness = -20},
     [](SoundRandom& random) {
         Sound out = melody(random, harp, {"A4", "D5", "E5", "A5"}, {.spacing = 0.08, .noteSeconds = 1.5});
         out.add(fallingCoins(random, {.seconds = 0.3, .count = 4}), {.start = 0.3, .gain = 0.3});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
    {"reels",
     {.loudness = -26, .kind = ClipFormat::Loop},
     [](SoundRandom& random) { // the app plays this clip at twice its speed
         Sound out = silence(1.6);
         static const char* const notes[] = {"D4", "A4", "E4", "B4", "F#4", "A4", "E4", "B4"};
         for (int i = 0; i < 8; i++) {
             out.addToLoop((0.9 * tick(random, {.hz = 620})).left, {.start = i * 0.2});
             out.addToLoop(marimba(random, {.hz = noteHz(notes[i]), .seconds = 0.3}),
                           {.start = i * 0.2, .gain = 0.35});
             out.addToLoop(whoosh(random, {.seconds = 0.2, .lowHz = 300, .highHz = 800, .peakAt = 0.5}),
                           {.start = i * 0.2, .gain = 0.25});
         }
         return out;
     }},
    {"opponent-found",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out = thump(random, {.hz = 110, .decay = 0.16});
         out.add(melody(random, glockenspiel, {"A5", "D6", "F#6"}, {.spacing = 0.075, .noteSeconds = 1.1}),
                 {.start = 0.03, .gain = 0.7});
         return withReverb(out, LargeRoom, {.gain = 0.3});
     }},
    {"versus",
     {.loudness = -16, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, {.seconds = 0.42, .lowHz = 250, .highHz = 2400, .peakAt = 0.92}),
                 {.gain = 0.8, .pan = -0.7});
         out.add(whoosh(random, {.seconds = 0.42, .lowHz = 250, .highHz = 2400, .peakAt = 0.92}),
                 {.gain = 0.8, .pan = 0.7});
         out.add(thump(random, {.hz = 52, .decay = 0.8}), {.start = 0.4, .gain = 1.3});
         out.add(discHitsDisc(random, {.strength = 1}), {.start = 0.4, .gain = 1.2});
         out.add(cymbal(random, {.seconds = 1.2}), {.start = 0.4, .gain = 0.4});
         addChord(out, random, trumpet, {"D3", "A3", "D4"}, {.seconds = 0.35, .start = 0.4, .gain = 0.4});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
};

// Reward wheels
const std::vector<ClipRecipe> wheelClips = {
    {"spin-start",
     {.loudness = -22},
     [](SoundRandom& random) {
         Sound out;
         out.add(thump(random, {.hz = 140, .decay = 0.12}));
         out.add(whoosh(random, {.seconds = 0.5, .lowHz = 250, .highHz = 1400, .peakAt = 0.5}),
                 {.start = 0.02, .gain = 0.9});
         return out;
     }},
    {"spinning",
     {.loudness = -35, .variants = 4},
     [](SoundRandom& random) { // the click of one peg of the wheel
         return withReverb(tick(random, {.hz = 1500 * random.aroundOne(0.05)}), SmallRoom, {.gain = 0.15});
     }},
    {"wheel-loop",
     {.loudness = -25, .kind = ClipFormat::Loop},
     [](SoundRandom& random) {
         Sound out = silence(1);
         for (int i = 0; i < 12; i++) {
             double gain = random.aroundOne(0.1), hz = 1500 * random.aroundOne(0.03);
             out.addToLoop(tick(random, {.hz = hz}).left, {.start = i / 12.0, .gain = gain});
         }
         return out;
     }},
    {"wheel-stop",
     {.loudness = -20},
     [](SoundRandom& random) {
         Sound out = tick(random, {.hz = 1300});
         out.add(thump(random, {.hz = 120, .decay = 0.2}), {.start = 0.05});
         out.add(melody(random, glockenspiel, {"A5"}), {.start = 0.05, .gain = 0.4});
         return withReverb(out, LargeRoom, {.gain = 0.25});
     }},
    {"spin-reward",
     {.loudness = -17, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = melody(random, glockenspiel, {"D5", "F#5", "A5", "D6", "A5", "D6"},
                            {.spacing = 0.09, .noteSeconds = 1.1});
         out.add(melody(random, marimba, {"D4", "F#4", "A4", "D5", "A4", "D5"},
                        {.spacing = 0.09, .noteSeconds = 0.9}),
                 {.gain = 0.8});
         out.add(sparkle(random, {.seconds = 0.8, .notes = 10}), {.start = 0.5, .gain = 0.6});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
    {"bets-closed",
     {.loudness = -19, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) { // two strokes of a bell, and a thump
         Sound out;
         for (double start : {0.0, 0.16}) {
             out.add(glass(random, {.hz = noteHz("D6"), .seconds = 0.9}), {.start = start, .gain = 0.9});
             out.add(glockenspiel(random, {.hz = noteHz("A5"), .seconds = 0.9}),
                     {.start = start, .gain = 0.7});
         }
         out.add(thump(random, {.hz = 62, .decay = 0.5}), {.start = 0.16, .gain = 0.9});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
    {"heartbeat",
     {.loudness = -25},
     [](SoundRandom& random) {
         Sound out;
         out.add(thump(random, {.hz = 58, .decay = 0.18}));
         out.add(thump(random, {.hz = 48, .decay = 0.24}), {.start = 0.17, .gain = 0.7});
         return out;
     }},
    {"wheel-flip",
     {.loudness = -22},
     [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, {.seconds = 0.45, .lowHz = 220, .highHz = 1300, .peakAt = 0.6}),
                 {.gain = 1.1});
         out.add(discHitsFrame(random, {.strength = 0.4}), {.start = 0.48, .gain = 0.6});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
    {"coin-flip",
     {.loudness = -20},
     [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 9; i++) // the coin rings as it spins
             out.add(coin(random, {.hz = 3900, .seconds = 0.16}),
                     {.start = i * 0.045, .gain = 0.9 - i * 0.08});
         return withReverb(out, LargeRoom, {.gain = 0.2});
     }},
    {"coin-appear",
     {.loudness = -22},
     [](SoundRandom& random) {
         Sound out;
         out.add(coin(random, {.hz = 3600, .seconds = 0.35}));
         out.add(glockenspiel(random, {.hz = noteHz("A6"), .seconds = 0.6}), {.start = 0.03, .gain = 0.5});
         return withReverb(out, LargeRoom, {.gain = 0.2});
     }},
    {"coins-falling",
     {.loudness = -25},
     [](SoundRandom& random) {
         return withReverb(fallingCoins(random, {.seconds = 3.6, .count = 70, .thinning = 1.25}), LargeRoom,
                           {.gain = 0.2});
     }},
    {"score-received",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out = melody(random, kalimba, {"A5", "B5", "D6", "F#6"}, {.spacing = 0.06, .noteSeconds = 1});
         out.add(fallingCoins(random, {.seconds = 0.3, .count = 4}), {.start = 0.05, .gain = 0.35});
         return withReverb(out, LargeRoom, {.gain = 0.3});
     }},
    {"score-counter",
     {.loudness = -29},
     [](SoundRandom& random) {
         Sound out = tick(random, {.hz = 2100, .gain = 0.7});
         out.add(marimba(random, {.hz = noteHz("A5"), .seconds = 0.07}), {.gain = 0.5});
         return out;
     }},
};

// Chests, cards and the item store
const std::vector<ClipRecipe> chestClips = {
    {"chest-prompt",
     {.loudness = -21},
     [](SoundRandom& random) {
         Sound out = idleChest(random, Elite);
         out.add(melody(random, harp, {"A5", "D6"}, {.spacing = 0.09}), {.start = 0.45, .gain = 0.6});
         return out;
     }},
    {"chest-unlock-timer",
     {.loudness = -23},
     [](SoundRandom& random) {
         Sound out;
         out.add(coin(random, {.hz = 1700, .seconds = 0.1}), {.gain = 0.7}); // a key turns in the lock
         for (int i = 0; i < 5; i++)
             out.add(tick(random, {.hz = 1600}), {.start = 0.08 + i * 0.06, .gain = 0.7});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
    {"chest-unlocked",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out;
         out.add(coin(random, {.hz = 1500, .seconds = 0.16}), {.gain = 0.8});
         out.add(discHitsFrame(random, {.strength = 0.7}), {.start = 0.07});
         out.add(melody(random, glockenspiel, {"D6", "F#6", "A6"}, {.spacing = 0.07}),
                 {.start = 0.16, .gain = 0.5});
         return withReverb(out, LargeRoom, {.gain = 0.3});
     }},
    {"chest-won",
     {.loudness = -18, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, {.seconds = 0.35, .lowHz = 200, .highHz = 1200, .peakAt = 0.85}),
                 {.gain = 0.8});
         out.add(thump(random, {.hz = 70, .decay = 0.4}), {.start = 0.3, .gain = 1.1});
         out.add(discHitsFrame(random, {.strength = 0.8}), {.start = 0.3});
         out.add(melody(random, harp, {"D5", "F#5", "A5", "D6"}, {.spacing = 0.06, .noteSeconds = 1.5}),
                 {.start = 0.42, .gain = 0.7});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
    {"chest-open-pro",
     {.loudness = -18, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) { return openChest(random, Pro); }},
    {"chest-open-elite",
     {.loudness = -17, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) { return openChest(random, Elite); }},
    {"chest-open-master",
     {.loudness = -17, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) { return openChest(random, Master); }},
    {"chest-open-grand-master",
     {.loudness = -16, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) { return openChest(random, GrandMaster); }},
    {"chest-idle-pro", {.loudness = -26}, [](SoundRandom& random) { return idleChest(random, Pro); }},
    {"chest-idle-elite", {.loudness = -26}, [](SoundRandom& random) { return idleChest(random, Elite); }},
    {"chest-idle-master", {.loudness = -25}, [](SoundRandom& random) { return idleChest(random, Master); }},
    {"chest-idle-grand-master",
     {.loudness = -25},
     [](SoundRandom& random) { return idleChest(random, GrandMaster); }},
    {"card-throw",
     {.loudness = -23, .variants = 2},
     [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, {.seconds = 0.26, .lowHz = 700, .highHz = 3200, .peakAt = 0.35}));
         return out;
     }},
    {"card-flip",
     {.loudness = -22, .variants = 2},
     [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, {.seconds = 0.2, .lowHz = 600, .highHz = 2400, .peakAt = 0.7}),
                 {.gain = 0.7});
         out.add(noiseBurst(random, {.hz = 2300, .resonance = 0.7, .attack = 0.0005, .decay = 0.03}),
                 {.start = 0.17, .gain = 1.2}); // the stiff edge of the card snaps
         out.add(strike({{.hz = 420, .gain = 0.6, .decay = 0.05}, {.hz = 980, .gain = 0.4, .decay = 0.03}}),
                 {.start = 0.17});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
    {"store-opens",
     {.loudness = -21},
     [](SoundRandom& random) {
         Sound out = melody(random, kalimba, {"D5", "E5", "A5", "B5"}, {.spacing = 0.07, .noteSeconds = 1.2});
         out.add(whoosh(random, {.seconds = 0.4, .lowHz = 300, .highHz = 1500, .peakAt = 0.5}),
                 {.gain = 0.35});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
    {"striker-shine",
     {.loudness = -21},
     [](SoundRandom& random) {
         Sound out;
         out.add(
             whoosh(random, {.seconds = 0.5, .lowHz = 1800, .highHz = 6500, .peakAt = 0.6, .resonance = 3}),
             {.gain = 0.5});
         out.add(melody(random, glass, {"A6", "D7", "E7"}, {.spacing = 0.06, .noteSeconds = 0.9}),
                 {.start = 0.22, .gain = 0.6});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
};

// Seven-day reward
const std::vector<ClipRecipe> weekClips = {
    {"welcome-reward",
     {.loudness = -18, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = melody(random, harp, {"D4", "A4", "D5", "E5", "F#5", "A5"},
                            {.spacing = 0.07, .noteSeconds = 1.8});
         out.add(whoosh(random, {.seconds = 0.5, .lowHz = 250, .highHz = 1600, .peakAt = 0.6}),
                 {.gain = 0.5});
         addChord(out, random, violins, {"D4", "F#4", "A4"}, {.seconds = 0.7, .start = 0.35, .gain = 0.2});
         return withReverb(out, Hall, {.gain = 0.35});
     }},
    {"card-active",
     {.loudness = -21},
     [](SoundRandom& random) {
         return withReverb(
             melody(random, musicBox, {"F#5", "A5", "D6"}, {.spacing = 0.07, .noteSeconds = 1.1}), LargeRoom,
             {.gain = 0.3});
     }},
    {"woosh-impact",
     {.loudness = -18, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, {.seconds = 0.45, .lowHz = 250, .highHz = 2200, .peakAt = 0.9}));
         out.add(thump(random, {.hz = 60, .decay = 0.5}), {.start = 0.42, .gain = 1.2});
         out.add(sparkle(random, {.seconds = 0.6, .notes = 8}), {.start = 0.45, .gain = 0.6});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
};

// Daily tasks, piggy bank, leagues
const std::vector<ClipRecipe> taskClips = {
    {"task-chest-drop",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out = thump(random, {.hz = 80, .decay = 0.25});
         for (double start : {0.0, 0.16, 0.25})
             out.add(discHitsFrame(random, {.strength = 0.7}), {.start = start, .gain = 1 - start * 2.4});
         return withReverb(out, LargeRoom, {.gain = 0.2});
     }},
    {"task-chest-open", {.loudness = -18}, [](SoundRandom& random) { return openChest(random, Pro); }},
    {"task-chest-reward",
     {.loudness = -18},
     [](SoundRandom& random) {
         Sound out =
             melody(random, glockenspiel, {"D6", "A5", "D6", "F#6"}, {.spacing = 0.07, .noteSeconds = 1.1});
         out.add(fallingCoins(random, {.seconds = 0.3, .count = 5}), {.start = 0.1, .gain = 0.4});
         return withReverb(out, LargeRoom, {.gain = 0.3});
     }},
    {"reward-activated",
     {.loudness = -20},
     [](SoundRandom& random) {
         return withReverb(
             melody(random, musicBox, {"D5", "A5", "D6"}, {.spacing = 0.08, .noteSeconds = 1.2}), LargeRoom,
             {.gain = 0.3});
     }},
    {"piggy-pop",
     {.loudness = -20},
     [](SoundRandom& random) {
         Sound out;
         out.add(pitchGlide({.fromHz = 260, .toHz = 620, .glideSeconds = 0.06, .decay = 0.12}));
         out.add(thump(random, {.hz = 150, .decay = 0.1}), {.start = 0.02, .gain = 0.6});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
    {"piggy-coins",
     {.loudness = -20},
     [](SoundRandom& random) { // four coins, one after another
         Sound out;
         for (int i = 0; i < 4; i++) {
             out.add(coin(random, {.hz = 3300.0 + 250 * i, .seconds = 0.3}), {.start = 0.25 + i * 0.35});
             out.add(discHitsFrame(random, {.strength = 0.1}), {.start = 0.27 + i * 0.35, .gain = 0.4});
         }
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
    {"piggy-door",
     {.loudness = -22},
     [](SoundRandom& random) {
         Sound out;
         out.add(
             whoosh(random, {.seconds = 0.22, .lowHz = 300, .highHz = 900, .peakAt = 0.7, .resonance = 3}),
             {.gain = 0.8});
         out.add(discHitsFrame(random, {.strength = 0.6}), {.start = 0.2});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
    {"piggy-lever",
     {.loudness = -22},
     [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 4; i++) out.add(tick(random, {.hz = 900.0 + 90 * i}), {.start = i * 0.045});
         out.add(coin(random, {.hz = 1500, .seconds = 0.12}), {.start = 0.19, .gain = 0.6});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
    {"league-up",
     {.loudness = -17, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = fanfare(
             random, {.secondsPerBeat = 0.18,
                      .chords = {{.beats = 1, .notes = {"A4"}}, {1, {"D5"}}, {3, {"A4", "D5", "F#5"}}}});
         out.add(melody(random, harp, {"D5", "F#5", "A5", "D6", "F#6", "A6"},
                        {.spacing = 0.05, .noteSeconds = 1.4}),
                 {.start = 0.36, .gain = 0.5});
         out.add(cymbal(random, {.seconds = 1.2}), {.start = 0.36, .gain = 0.3});
         return withReverb(out, Hall, {.gain = 0.35});
     }},
    {"league-down",
     {.loudness = -20},
     [](SoundRandom& random) {
         return withReverb(
             melody(random, kalimba, {"A5", "F#5", "E5", "B4"}, {.spacing = 0.17, .noteSeconds = 1.3}), Hall,
             {.gain = 0.35});
     }},
};

// Tutorial and levels
const std::vector<ClipRecipe> levelClips = {
    {"welcome",
     {.loudness = -18, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = melody(random, kalimba, {"D5", "F#5", "A5", "B5", "A5", "D6"},
                            {.spacing = 0.13, .noteSeconds = 1.5});
         addChord(out, random, violins, {"D4", "F#4", "A4"}, {.seconds = 1.1, .start = 0.1, .gain = 0.16});
         return withReverb(out, Hall, {.gain = 0.35});
     }},
    {"bulls-eye",
     {.loudness = -17, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = thump(random, {.hz = 95, .decay = 0.2});
         out.add(melody(random, glockenspiel, {"A5", "D6", "A6"}, {.spacing = 0.06}),
                 {.start = 0.02, .gain = 0.7});
         out.add(partyPopper(random, {.seconds = 0.7}), {.start = 0.12, .gain = 0.35});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
    {"striker-breaks",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out;
         out.add(discHitsDisc(random, {.strength = 1}), {.gain = 1.4});
         for (int i = 0; i < 22; i++) { // splinters of the broken striker
             double start = 0.02 + 0.4 * std::pow(random.uniform(), 1.8);
             double gain = 0.45 * (1 - start * 2) * random.aroundOne(0.5);
             out.add(strike({{.hz = random.between(2000, 6000), .gain = 1, .decay = 0.05},
                             {.hz = random.between(3000, 8000), .gain = 0.6, .decay = 0.04}}),
                     {.start = start, .gain = gain});
         }
         return withReverb(out, SmallRoom, {.gain = 0.25});
     }},
};

// Celebrations
const std::vector<ClipRecipe> celebrationClips = {
    {"confetti",
     {.loudness = -23, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = partyPopper(random, {.seconds = 1.3});
         out.add(partyPopper(random, {.seconds = 1}), {.start = 0.19, .gain = 0.8});
         out.add(melody(random, harp, {"D5", "F#5", "A5", "D6"}, {.spacing = 0.06, .noteSeconds = 1.5}),
                 {.start = 0.2, .gain = 0.3});
         return withReverb(out, Hall, {.gain = 0.25});
     }},
    {"confetti-four",
     {.loudness = -23, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 4; i++) {
             double start = i * 0.16 + random.between(0, 0.03);
             out.add(partyPopper(random, {.seconds = 1.1}), {.start = start, .gain = 0.8});
         }
         return withReverb(out, Hall, {.gain = 0.25});
     }},
    {"confetti-0",
     {.loudness = -24, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         return withReverb(partyPopper(random, {.seconds = 1.5}), Hall, {.gain = 0.25});
     }},
    {"confetti-1",
     {.loudness = -24, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out;
         out.add(partyPopper(random, {.seconds = 1.2}));
         out.add(partyPopper(random, {.seconds = 1.2}), {.start = 0.04});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
    {"confetti-2",
     {.loudness = -24, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = partyPopper(random, {.seconds = 0.9});
         for (int i = 0; i < 5; i++) {
             double start = 0.25 + i * 0.12 * random.aroundOne(0.3);
             out.add(partyPopper(random, {.seconds = 0.3}), {.start = start, .gain = 0.5});
         }
         return withReverb(out, Hall, {.gain = 0.25});
     }},
    {"confetti-3",
     {.loudness = -24, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out = partyPopper(random, {.seconds = 1.2});
         out.add(sparkle(random, {.seconds = 1.2, .notes = 22}, glockenspiel), {.start = 0.1, .gain = 0.6});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
    {"cheer-0",
     {.loudness = -24, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) { return cheeringCrowd(random, {.seconds = 2.6, .voices = 34, .claps = 150}); }},
    {"cheer-1",
     {.loudness = -24, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) { return cheeringCrowd(random, {.seconds = 2.2, .voices = 20, .claps = 230}); }},
};

// Trick-shot challenge
const std::vector<ClipRecipe> trickShotClips = {
    {"board-appears",
     {.loudness = -20},
     [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, {.seconds = 0.6, .lowHz = 220, .highHz = 1300, .peakAt = 0.75}));
         out.add(thump(random, {.hz = 70, .decay = 0.3}), {.start = 0.55});
         return withReverb(out, LargeRoom, {.gain = 0.25});
     }},
    {"board-shakes",
     {.loudness = -20},
     [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 4; i++) {
             double start = i * 0.08 * random.aroundOne(0.2);
             out.add(discHitsFrame(random, {.strength = 0.5}), {.start = start, .gain = 1 - i * 0.18});
         }
         out.add(thump(random, {.hz = 75, .decay = 0.25}), {.gain = 0.8});
         return withReverb(out, SmallRoom, {.gain = 0.2});
     }},
    {"board-slides",
     {.loudness = -22},
     [](SoundRandom& random) { return discSlides(random, {.seconds = 0.7}); }},
    {"bumper-popup",
     {.loudness = -18, .kind = ClipFormat::Stereo},
     [](SoundRandom& random) {
         Sound out =
             fanfare(random, {.secondsPerBeat = 0.2,
                              .chords = {{.beats = 0.5, .notes = {"A4", "D5"}}, {2, {"A4", "D5", "F#5"}}}});
         out.add(sparkle(random, {.seconds = 0.6, .notes = 8}), {.start = 0.15, .gain = 0.6});
         return withReverb(out, Hall, {.gain = 0.3});
     }},
    {"bumper-drum",
     {.loudness = -18},
     [](SoundRandom& random) {
         Sound out;
         for (int i = 0; i < 16; i++) out.add(snare(random), {.start = i * 0.055, .gain = 0.25 + 0.04 * i});
         out.add(thump(random, {.hz = 60, .decay = 0.5}), {.start = 0.9, .gain = 1.2});
         out.add(cymbal(random, {.seconds = 1.1}), {.start = 0.9, .gain = 0.5});
         return withReverb(out, LargeRoom, {.gain = 0.25});
     }},
    {"panel-slides",
     {.loudness = -24},
     [](SoundRandom& random) {
         Sound out;
         out.add(whoosh(random, {.seconds = 0.24, .lowHz = 400, .highHz = 1800, .peakAt = 0.7}));
         out.add(tick(random, {.hz = 800}), {.start = 0.2, .gain = 0.5});
         return out;
     }},
    {"targets-appear",
     {.loudness = -20},
     [](SoundRandom&) {
         Sound out;
         for (int i = 0; i < 3; i++)
             out.add(pitchGlide({.fromHz = 260.0 + 90 * i,
                                 .toHz = 560.0 + 160 * i,
                                 .glideSeconds = 0.07,
                                 .decay = 0.16}),
                     {.start = i * 0.07, .gain = 0.8});
         return withReverb(out, LargeRoom, {.gain = 0.3});
     }},
    {"target-hit",
     {.loudness = -18},
     [](SoundRandom& random) {
         Sound out = melody(random, glass, {"D6", "F#6", "A6", "D7"}, {.spacing = 0.05, .noteSeconds = 1});
         out.add(
             whoosh(random, {.seconds = 0.5, .lowHz = 900, .highHz = 4500, .peakAt = 0.4, .resonance = 2}),
             {.gain = 0.5});
         return withReverb(out, Hall, {.gain = 0.35});
     }},
    {"callout",
     {.loudness = -20},
     [](SoundRandom& random) {
         Sound out = melody(random, marimba, {"D5", "A5"}, {.spacing = 0.07, .noteSeconds = 0.8});
         out.add(whoosh(random, {.seconds = 0.25, .lowHz = 500, .highHz = 2000, .peakAt = 0.6}),
                 {.gain = 0.5});
         return withReverb(out, LargeRoom, {.gain = 0.3});
     }},
    {"shot-missed",
     {.loudness = -21},
     [](SoundRandom& random) {
         return withReverb(melody(random, marimba, {"E4", "C4"}, {.spacing = 0.14, .noteSeconds = 0.7}),
                           LargeRoom, {.gain = 0.25});
     }},
    {"reward-done",
     {.loudness = -19},
     [](SoundRandom& random) {
         return withReverb(melody(random, glockenspiel, {"A5", "D6"}, {.spacing = 0.09, .noteSeconds = 1.1}),
                           LargeRoom, {.gain = 0.3});
     }},
    {"coins-gems-collect",
     {.loudness = -19},
     [](SoundRandom& random) {
         Sound out = fallingCoins(random, {.seconds = 0.9, .count = 9});
         out.add(melody(random, glass, {"A6", "B6", "D7", "E7"}, {.spacing = 0.2, .noteSeconds = 0.6}),
                 {.gain = 0.35});
         return withReverb(out, LargeRoom, {.gain = 0.25});
     }},
};

// Voice calls
const std::vector<ClipRecipe> callClips = {
    {"call-ring",
     {.loudness = -20},
     [](SoundRandom& random) {
         return withReverb(melody(random, marimba, {"D5", "A5", "F#5", "A5", "D5", "A5", "F#5", "A5"},
                                  {.spacing = 0.13, .noteSeconds = 0.6}),
                           LargeRoom, {.gain = 0.25});
     }},
    {"call-dial",
     {.loudness = -26},
     [](SoundRandom&) {
         Wave tone = pitchGlide({.fromHz = 440, .toHz = 440, .glideSeconds = 1, .decay = 9}) +
                     pitchGlide({.fromHz = 480, .toHz = 480, .glideSeconds = 1, .decay = 9});
         tone.resize(size_t(0.8 * SampleRate)); // it has hardly faded by then
         Sound out;
         out.add(tone);
         fadeIn(out, 0.03), fadeOut(out, 0.05);
         return out;
     }},
};

} // namespace

const std::vector<ClipRecipe> effects = [] {
    std::vector<ClipRecipe> all;
    for (const auto* clips :
         {&boardClips, &matchClips, &resultClips, &chatClips, &screenClips, &matchmakingClips, &wheelClips,
          &chestClips, &weekClips, &taskClips, &levelClips, &celebrationClips, &trickShotClips, &callClips})
        all.insert(all.end(), clips->begin(), clips->end());
    return all;
}();
