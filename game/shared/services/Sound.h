#pragma once

#include "platform/App.h"
#include "platform/Audio.h"

#include <string_view>

/// A sound effect that screens play: its file in assets/sounds, and what happens if another sound is already
/// playing.
struct SoundEffect {
    enum Overlap {
        Replace,       ///< replaces the sound that the source is playing
        Mix,           ///< is added to the sounds that the source is playing
        IfSilent,      ///< is played only while the source `Effects` is silent
        UseFreeSource, ///< is played on the source `Layers` if its own source is busy
    };
    std::string_view file;
    AudioSource source = AudioSource::Layers;
    Overlap overlap = Mix;
};

/// Plays sounds and music for the screens, unless the player has switched them off.
class Sound {
public:
    virtual ~Sound() = default;

    // --- Sound effects

    virtual void play(const SoundEffect& clip) = 0;
    /// Plays the confetti sound that all celebrations on the result screen share.
    virtual void PlayConfettiSound() = 0;
    /// Plays the sound of one of the four celebrations on the result screen. `index` is from 0 to 3.
    virtual void PlayConfettiSound(int index) = 0;
    /// Plays the cheering crowd of a celebration. There are two recordings, 0 and 1.
    virtual void PlayConfettiCheerSound(int index) = 0;
    /// Plays the quiet sound of a closed chest. `chestType` is "p" (pro), "e" (elite), "m" (master) or "gm"
    /// (grand master).
    virtual void PlayChestIdleSound(std::string_view chestType) = 0;
    virtual void StopBetSound() = 0;
    /// Stops all sounds of `AudioSource::Effects` and `AudioSource::Layers`.
    virtual void StopEffects() = 0;

    // --- Music. Only one piece plays at a time.

    virtual void PlayHomeMusic() = 0;
    virtual void PlayGameMusic() = 0;
    virtual void PlayDailyBonusMusic() = 0;
    /// Plays the music of a city once. `city` is an index in `BetRoomItemList`.
    virtual void PlayBetCityMusic(int city, float volume) = 0;
    virtual void PlayChestHomePromptHome(float volume) = 0;
    virtual void StopHomeMusic() = 0;
    virtual void PauseBgMusic(bool isPause) = 0;

    // --- Sounds of spinning reels and wheels. The player's switch for music applies to them.

    virtual void PlayProffileRollingSound() = 0;
    virtual void StopProffileRollingSound() = 0;
    virtual void playHotWheelSpinningSound() = 0;
    virtual void SetAudio_Pitch(float value) = 0;
    virtual void stopHotWheelSpinningSound() = 0;

    // --- The player's switches for sounds and music, stored in the preferences

    virtual void EnableSound(bool enable) = 0;
    virtual void ToggleSound() = 0;
    virtual void EnableMusic(bool enable) = 0;
    virtual void ToggleMusic() = 0;
};

/// Plays a sound effect, if the app has an implementation of `Sound`.
inline void playClip(const SoundEffect& clip) {
    if (auto* sound = find<Sound>()) sound->play(clip);
}
