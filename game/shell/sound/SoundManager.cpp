/*
 * Turns requests for sounds into calls to `Audio`, after checking the player's switch for sounds
 * or music. Effects go through `play` or `playLayered`, while music and the looping sounds of
 * reels and wheels go through `playMusic`. Each sound belongs to a source, and stopping or pausing
 * acts on the whole source, whichever clip is on it. Stopping ignores the switches, so a sound
 * that began earlier can still be ended. While no `Audio` exists, nothing is played.
 */
#include "shell/sound/SoundManager.h"

#include "platform/App.h"
#include "records/BetRoomItemList.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/services/Clips.h"
#include "shared/session/ChosenMatch.h"

#include <iterator>

using enum AudioSource;
using enum SoundEffect::Overlap;

SoundManager::SoundManager() {
    provide<Sound>(*this);
    provide<PressFeedback>(*this);
}

void SoundManager::pressed() { play(Clip::Button); }

// --- Sound effects

/// Plays a sound effect. Its `playMode` decides what happens if another sound is still playing.
void SoundManager::play(const SoundEffect& clip) {
    // The switch for music also controls the sounds of the hot wheel.
    bool isOfHotWheel = clip.file == Clip::HotWheelSpinComplete.file;
    bool isOn = isOfHotWheel ? Prefs::IsMusicOn : Prefs::IsSfxOn;
    if (!isOn) return;
    auto* audio = find<Audio>();
    if (!audio) return;
    auto [file, source, playMode] = clip;
    if (playMode == Replace) return audio->start(source, file, {});
    // This checks `Effects` even if the clip itself belongs to another source.
    if (playMode == IfSilent && audio->isPlaying(Effects)) return;
    // If a clip for `Effects` arrives while `Effects` is busy, it goes to `Layers`. `Layers` isn't
    // checked in turn, so a third clip goes there too.
    if (playMode == UseFreeSource && audio->isPlaying(source)) source = Layers; // a second source
    audio->playOnce(source, file, /*volume=*/1);
}

void SoundManager::playLayered(std::string_view clip) {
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
    // An index outside 0 to 3 plays nothing.
    if (index >= 0 && index < int(std::size(confetti))) playLayered(confetti[index]);
}

void SoundManager::PlayConfettiCheerSound(int index) {
    if (index == 0) playLayered("cheer-0");
    if (index == 1) playLayered("cheer-1");
}

void SoundManager::PlayChestIdleSound(std::string_view chestType) {
    if (chestType == "p") playLayered("chest-idle-pro");
    if (chestType == "e") playLayered("chest-idle-elite");
    if (chestType == "m") playLayered("chest-idle-master");
    if (chestType == "gm") playLayered("chest-idle-grand-master");
}

void SoundManager::StopBetSound() { stopSource(Effects); }

void SoundManager::StopEffects() {
    stopSource(Effects);
    stopSource(Layers);
}

// --- Music

void SoundManager::playMusic(AudioSource source, std::string_view clip, Audio::PlayOptions options) {
    if (!Prefs::IsMusicOn) return;
    auto* audio = find<Audio>();
    if (!audio) return;
    // Only `Music` is tracked. A loop on `Loops` must not overwrite `currentMusic`, or the next
    // request for the same music would restart it.
    if (source == Music) {
        bool isSameMusic = currentMusic == clip;
        // Assigned after the comparison, which needs the previous clip. If home music is requested
        // twice, the second call finds the same name and returns while the loop is playing. Music
        // without `loop` starts again on each call.
        currentMusic = clip;
        // If this looped music is already playing, it continues and isn't restarted.
        if (isSameMusic && options.loop && audio->isPlaying(Music)) return;
    }
    audio->start(source, clip, options);
}

// Stops the sounds of a source, even if the player has switched sounds off since they began.
void SoundManager::stopSource(AudioSource source) {
    if (auto* audio = find<Audio>()) audio->stop(source);
}

void SoundManager::PlayHomeMusic() { playMusic(Music, "home-music", {.loop = true}); }
void SoundManager::PlayGameMusic() { playMusic(Music, "match-music", {.loop = true, .volume = 0.4f}); }
void SoundManager::PlayDailyBonusMusic() {
    playMusic(Music, "daily-bonus-music", {.loop = true, .volume = 0.4f});
}
void SoundManager::StopHomeMusic() { stopSource(Music); }

void SoundManager::PlayBetCityMusic(int city, float volume) {
    // Stopping comes before the lookup, so a city without an item gets silence instead of the
    // previous music.
    if (Prefs::IsMusicOn) stopSource(Music);
    if (auto* item = BetRoomItemList::at(city))
        playMusic(Music, "bet-city-" + item->fileName(), {.volume = volume});
}

void SoundManager::PlayChestHomePromptHome(float volume) {
    playMusic(Music, "chest-prompt", {.volume = volume});
}

void SoundManager::PauseBgMusic(bool isPause) {
    auto* audio = find<Audio>();
    // With the music switch off, resuming must do nothing, or it would bring back the music that
    // `EnableMusic` has paused.
    if (!audio || !Prefs::IsMusicOn) return;
    if (isPause)
        audio->pause(Music);
    else
        audio->resume(Music);
}

// --- Sounds of spinning reels and wheels

void SoundManager::PlayProffileRollingSound() { playMusic(Loops, "reels", {.loop = true, .pitch = 2}); }
// Reels and the hot wheel share `Loops`, so this also stops the sound of the wheel.
void SoundManager::StopProffileRollingSound() { stopSource(Loops); }
void SoundManager::playHotWheelSpinningSound() { playMusic(Loops, "wheel-loop", {.loop = true}); }
void SoundManager::stopHotWheelSpinningSound() { stopSource(Loops); }

// Changes the pitch of the whole `Loops` source and doesn't start a sound.
void SoundManager::SetAudio_Pitch(float value) {
    if (auto* audio = find<Audio>()) audio->setPitch(Loops, value);
}

// --- The player's switches for sounds and music

void SoundManager::EnableSound(bool enable) { Prefs::IsSfxOn = enable; }
// Only the setting changes. Effects that are already playing continue unless `StopEffects` is
// called.
void SoundManager::ToggleSound() { EnableSound(!Prefs::IsSfxOn); }

void SoundManager::EnableMusic(bool enable) {
    // The switch must be set first, because `playMusic` reads it and would otherwise refuse to
    // start the home music.
    Prefs::IsMusicOn = enable;
    if (enable)
        PlayHomeMusic();
    else if (auto* audio = find<Audio>())
        audio->pause(Music);
}
void SoundManager::ToggleMusic() { EnableMusic(!Prefs::IsMusicOn); }
