#pragma once

#include "platform/Audio.h"
#include "platform/Controls.h"
#include "shared/services/Sound.h"

/// Plays the music and the sound effects of all screens. The board plays its own sounds.
class SoundManager : public Object, public Sound, public PressFeedback {
public:
    SoundManager();

    void play(const SoundEffect& clip) override;
    void PlayConfettiSound() override;
    void PlayConfettiSound(int index) override;
    void PlayConfettiCheerSound(int index) override;
    void PlayChestIdleSound(std::string_view chestType) override;
    void StopBetSound() override;
    void StopEffects() override;

    void PlayHomeMusic() override;
    void PlayGameMusic() override;
    void PlayDailyBonusMusic() override;
    void PlayBetCityMusic(int city, float volume) override;
    void PlayChestHomePromptHome(float volume) override;
    void StopHomeMusic() override;
    void PauseBgMusic(bool isPause) override;

    void PlayProffileRollingSound() override;
    void StopProffileRollingSound() override;
    void playHotWheelSpinningSound() override;
    void SetAudio_Pitch(float value) override;
    void stopHotWheelSpinningSound() override;

    void EnableSound(bool enable) override;
    void ToggleSound() override;
    void EnableMusic(bool enable) override;
    void ToggleMusic() override;

private:
    void pressed() override;
    /// Plays a sound effect in addition to all sounds that are playing.
    void playLayered(std::string_view clip);
    void playMusic(AudioSource source, std::string_view clip, Audio::PlayOptions options);
    void stopSource(AudioSource source);

    std::string currentMusic; ///< the music that was started last
};
