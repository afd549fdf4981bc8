#include "shell/sound/SoundManager.h"

#include "platform/App.h"
#include "records/BetRoomItemList.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/services/Clips.h"
#include "shared/session/ChosenMatch.h"

#include <iterator>

using enum AudioSource;
using enum SoundEffect::Way;

SoundManager::SoundManager() {
    provide<Sound>(*this);
    provide<PressFeedback>(*this);
}

void SoundManager::pressed() { play(Clip::Button); }

// --- Sound effects

void SoundManager::play(const SoundEffect& clip) {
    // The switch for music also controls the sounds of the hot wheel.
    if (!(clip.file == Clip::HotWheelSpinComplete.file ? Prefs::IsMusicOn : Prefs::IsSfxOn)) return;
    auto* audio = find<Audio>();
    if (!audio) return;
    auto [file, source, way] = clip;
    if (way == Instead) return audio->start(source, file, {});
    if (way == OverSilence && audio->isPlaying(Effects)) return;
    if (way == Beside && audio->isPlaying(source)) source = Layers;
    audio->playOnce(source, file, 1);
}

void SoundManager::layer(std::string_view clip) {
    if (!Prefs::IsSfxOn) return;
    if (auto* audio = find<Audio>()) audio->playOnce(Layers, clip, 1);
}

void SoundManager::PlayConfettiSound() {
    if (!Prefs::IsSfxOn) return;
    if (auto* audio = find<Audio>())
        audio->start(Effects, chosenMatch().HasFourSeats() ? "confetti-four" : "confetti", {});
}

void SoundManager::PlayConfettiSound(int index) {
    static constexpr std::string_view confetti[] = {"confetti-0", "confetti-1", "confetti-2", "confetti-3"};
    if (index >= 0 && index < int(std::size(confetti))) layer(confetti[index]);
}

void SoundManager::PlayConfettiCheerSound(int index) {
    if (index == 0) layer("cheer-0");
    if (index == 1) layer("cheer-1");
}

void SoundManager::PlayChestIdleSound(std::string_view chestType) {
    if (chestType == "p") layer("chest-idle-pro");
    if (chestType == "e") layer("chest-idle-elite");
    if (chestType == "m") layer("chest-idle-master");
    if (chestType == "gm") layer("chest-idle-grand-master");
}

void SoundManager::StopBetSound() { stop(Effects); }

void SoundManager::StopEffects() {
    stop(Effects);
    stop(Layers);
}

// --- Music

void SoundManager::music(AudioSource source, std::string_view clip, Audio::How how) {
    if (!Prefs::IsMusicOn) return;
    auto* audio = find<Audio>();
    if (!audio) return;
    // If this looped music is already playing, it continues and isn't restarted.
    if (source == Music && std::exchange(piece, clip) == clip && how.loop && audio->isPlaying(Music)) return;
    audio->start(source, clip, how);
}

// Stops the sounds of a source, even if the player has switched sounds off since they began.
void SoundManager::stop(AudioSource source) {
    if (auto* audio = find<Audio>()) audio->stop(source);
}

void SoundManager::PlayHomeMusic() { music(Music, "home-music", {.loop = true}); }
void SoundManager::PlayGameMusic() { music(Music, "match-music", {.loop = true, .volume = 0.4f}); }
void SoundManager::PlayDailyBonusMusic() {
    music(Music, "daily-bonus-music", {.loop = true, .volume = 0.4f});
}
void SoundManager::StopHomeMusic() { stop(Music); }

void SoundManager::PlayBetCityMusic(int city, float volume) {
    if (Prefs::IsMusicOn) stop(Music);
    if (auto* item = BetRoomItemList::at(city))
        music(Music, "bet-city-" + item->fileName(), {.volume = volume});
}

void SoundManager::PlayChestHomePromptHome(float volume) { music(Music, "chest-prompt", {.volume = volume}); }

void SoundManager::PauseBgMusic(bool isPause) {
    auto* audio = find<Audio>();
    if (!audio || !Prefs::IsMusicOn) return;
    if (isPause)
        audio->pause(Music);
    else
        audio->resume(Music);
}

// --- Sounds of spinning reels and wheels

void SoundManager::PlayProffileRollingSound() { music(Loops, "reels", {.loop = true, .pitch = 2}); }
void SoundManager::StopProffileRollingSound() { stop(Loops); }
void SoundManager::playHotWheelSpinningSound() { music(Loops, "wheel-loop", {.loop = true}); }
void SoundManager::stopHotWheelSpinningSound() { stop(Loops); }

void SoundManager::SetAudio_Pitch(float value) {
    if (auto* audio = find<Audio>()) audio->setPitch(Loops, value);
}

// --- The player's switches for sounds and music

void SoundManager::EnableSound(bool enable) { Prefs::IsSfxOn = enable; }
void SoundManager::ToggleSound() { EnableSound(!Prefs::IsSfxOn); }

void SoundManager::EnableMusic(bool enable) {
    Prefs::IsMusicOn = enable;
    if (enable)
        PlayHomeMusic();
    else if (auto* audio = find<Audio>())
        audio->pause(Music);
}
void SoundManager::ToggleMusic() { EnableMusic(!Prefs::IsMusicOn); }
