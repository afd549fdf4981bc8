#pragma once

#include "platform/App.h"
#include "platform/Audio.h"

#include <string_view>

/// An effect of the screens: its file in assets/sounds, and how it goes with what else is heard.
struct SoundEffect {
    enum Way {
        Instead,     ///< of what the source was playing
        Over,        ///< whatever it plays
        OverSilence, ///< only while no effect sounds
        Beside,      ///< on a source that is free, if there is one
    };
    std::string_view file;
    AudioSource source = AudioSource::Layers;
    Way way = Over;
};

/// What screens ask for sound. Everything here is silent while the player has it switched off.
class Sound {
public:
    virtual ~Sound() = default;

    // Effects

    virtual void play(const SoundEffect& clip) = 0;
    /// The confetti of a match result.
    virtual void PlayConfettiSound() = 0;
    /// The confetti of one of the four celebrations, from 0.
    virtual void PlayConfettiSound(int index) = 0;
    /// The cheer that goes with it, 0 or 1.
    virtual void PlayConfettiCheerSound(int index) = 0;
    /// What a closed chest murmurs: "p", "e", "m" or "gm".
    virtual void PlayChestIdleSound(std::string_view chestType) = 0;
    virtual void StopBetSound() = 0;
    /// Ends all effects that can be cut off, such as a chest's murmur.
    virtual void StopEffects() = 0;

    // Music, one piece at a time

    virtual void PlayHomeMusic() = 0;
    virtual void PlayGameMusic() = 0;
    virtual void PlayDailyBonusMusic() = 0;
    /// The tune of a city by its place in `BetRoomItemList`, once.
    virtual void PlayBetCityMusic(int city, float volume) = 0;
    virtual void PlayChestHomePromptHome(float volume) = 0;
    virtual void StopHomeMusic() = 0;
    virtual void PauseBgMusic(bool isPause) = 0;

    // Spinning reels and wheels. They follow the music's switch.

    virtual void PlayProffileRollingSound() = 0;
    virtual void StopProffileRollingSound() = 0;
    virtual void playHotWheelSpinningSound() = 0;
    virtual void SetAudio_Pitch(float value) = 0;
    virtual void stopHotWheelSpinningSound() = 0;

    // The player's switches, kept in the preferences

    virtual void EnableSound(bool enable) = 0;
    virtual void ToggleSound() = 0;
    virtual void EnableMusic(bool enable) = 0;
    virtual void ToggleMusic() = 0;
};

/// Plays an effect of the screens, if anybody plays sounds.
inline void playClip(const SoundEffect& clip) {
    if (auto* sound = find<Sound>()) sound->play(clip);
}
