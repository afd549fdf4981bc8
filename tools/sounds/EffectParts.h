#pragma once

#include "Instruments.h"

#include <vector>

// Sounds that several effects consist of.

inline constexpr Room SmallRoom{.reverbSeconds = 0.3, .damping = 0.55};
inline constexpr Room LargeRoom{.reverbSeconds = 0.8, .damping = 0.45};
inline constexpr Room Hall{.reverbSeconds = 1.7, .damping = 0.35};

// Notes

struct MelodyTiming {
    double spacing = 0;       ///< seconds from the start of a note to the start of the next note
    double noteSeconds = 1.2; ///< how long each note sounds, also while the next notes begin
};
/// Plays notes one after another, from left to right.
Sound melody(SoundRandom& random, Instrument instrument, const std::vector<const char*>& notes,
             MelodyTiming timing = {});

struct ChordMix {
    double seconds, start = 0, gain = 1;
};
/// Adds notes that sound together.
void addChord(Sound& sound, SoundRandom& random, Instrument instrument, const std::vector<const char*>& notes,
              ChordMix mix);

struct Fanfare {
    double secondsPerBeat;
    struct Chord {
        double beats;
        std::vector<const char*> notes;
    };
    std::vector<Chord> chords;
};
/// Plays chords on trumpets, one after another.
Sound fanfare(SoundRandom& random, const Fanfare& fanfare);

struct Sparkle {
    double seconds;
    int notes;
};
/// Plays short, high notes at random, which get rarer towards the end.
Sound sparkle(SoundRandom& random, Sparkle sparkle, Instrument instrument = glass);

// Objects

struct Pulse {
    double hz, gain = 1;
};
/// Returns the tick of a clock, or the click of a small object.
Sound tick(SoundRandom& random, Pulse pulse);

struct Thump {
    double hz, decay;
};
/// Returns the dull sound of something heavy that falls.
Sound thump(SoundRandom& random, Thump thump);

struct FallingCoins {
    double seconds;
    int count;
    double thinning = 1; ///< if above 1, fewer coins fall towards the end
};
Sound fallingCoins(SoundRandom& random, FallingCoins coins);

/// Returns the sound of a party popper: a paper tube bursts, and confetti flutters down for some time.
Sound partyPopper(SoundRandom& random, Duration confetti);

struct Crowd {
    double seconds;
    int voices, claps;
};
Sound cheeringCrowd(SoundRandom& random, Crowd crowd);

/// The kinds of chests, from the cheapest to the best.
enum ChestGrade { Pro, Elite, Master, GrandMaster };
/// Returns the sound of an opening chest: a lock, the lid, and high notes for the treasure. Better chests
/// have more notes. `grade` is a `ChestGrade`.
Sound openChest(SoundRandom& random, int grade);
/// Returns the sound of a chest that waits to be opened: the chest moves, and something glitters inside.
Sound idleChest(SoundRandom& random, int grade);

/// Returns the sound of a disc in a pocket. The disc leaves the board, hits the pocket's rim and falls into
/// the net.
Sound discFallsIntoPocket(SoundRandom& random);
/// Returns the sound of a disc that slides over the board. There is powder between the disc and the lacquer.
Sound discSlides(SoundRandom& random, Duration duration);
