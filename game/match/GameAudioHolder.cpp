/*
 * Plays the sounds of a match on four audio sources. Single sounds go through `play`, which checks
 * the sound setting, while the ticking is a loop on `Main` that a flag keeps from starting twice.
 */
#include "match/GameAudioHolder.h"

#include "platform/App.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/session/ChosenMatch.h"

#include <algorithm>

// The constructor reads the setting for sound effects. So a change during a match applies from the next match
// on.
GameAudioHolder::GameAudioHolder() : isSoundOn(Prefs::IsSfxOn) {}

// Without this, a ticking loop could outlive the match.
void GameAudioHolder::destroyed() {
    if (auto* audio = find<Audio>())
        for (AudioSource source : {Main, Slides, Hits, Result}) audio->stop(source);
}

void GameAudioHolder::play(AudioSource source, std::string_view clip, float volume) {
    if (!isSoundOn) return;
    // Volumes outside 0 to 1 are clamped: 1.4 plays as 1.
    if (auto* audio = find<Audio>()) audio->playOnce(source, clip, std::clamp(volume, 0.f, 1.f));
}

void GameAudioHolder::PlayTurnTimer() {
    // Repeated calls leave the running loop alone instead of restarting it.
    if (!isSoundOn || isTickSoundPlaing) return;
    isTickSoundPlaing = true;
    bool online = chosenMatch().GameType == GameTypeEnum::MULTIPLAYER;
    if (auto* audio = find<Audio>())
        audio->start(Main, online ? "turn-timer-online" : "turn-timer", {.loop = true});
}

void GameAudioHolder::StopPlayTurnTimer() {
    // Without this check, a call with no ticking would cut off other sounds on `Main`.
    if (!isTickSoundPlaing) return;
    isTickSoundPlaing = false;
    if (auto* audio = find<Audio>()) audio->stop(Main);
}

void GameAudioHolder::PlayGiftSound(std::string_view giftId) {
    static constexpr struct {
        std::string_view id, clip;
    } gifts[] = {
        {"c1", "gift-tomato"}, {"c2", "gift-wine"},      {"c3", "gift-thumbs-up"}, {"c4", "gift-timer"},
        {"c5", "gift-heart"},  {"c6", "gift-sunflower"}, {"c7", "gift-skull"},     {"c8", "gift-thumbs-down"},
        {"c9", "gift-crown"},  {"c10", "gift-donkey"},   {"c11", "gift-boom"},     {"c12", "gift-beer"},
    };
    // An unknown id plays nothing.
    for (auto& gift : gifts)
        if (gift.id == giftId) play(Main, gift.clip, /*volume=*/0.7f);
}

void GameAudioHolder::PlayEmojiSound(int index) {
    static constexpr std::string_view emoji[] = {"emoji-laugh", "emoji-love", "emoji-angry",
                                                 "emoji-cry",   "emoji-cool", "emoji-surprise"};
    // Valid indices are 0 to 5; -1 or 6 plays nothing.
    if (index >= 0 && index < int(std::size(emoji))) play(Main, emoji[index], 0.7f);
}
