/*
 * Plays effects and music on a few shared audio sources. A clip finds its file, source and manner
 * of playing in a table, while tunes and some extra effects are named by file and go through small
 * helpers. The stored switches are read whenever something is to start, but stopping ignores them.
 * Where there is no Audio, calls pass without a sound. Since sources are shared, starting or
 * stopping one sound can end another on the same source.
 */
#include "shell/SoundManager.h"

#include "platform/App.h"
#include "shared/Prefs.h"
#include "shared/UserPrefs.h"

#include <iterator>

namespace {

using enum AudioSource;

// How a clip treats what is already sounding. Instead restarts the source; the other three add the
// clip with playOnce and differ only in the check made before.
enum Way {
    Instead,     ///< of what the source was playing
    Over,        ///< whatever it plays
    OverSilence, ///< only while no effect sounds
    Beside,      ///< on a source that is free, if there is one
};

// A row that names just clip and file gets the defaults: it sounds on Layers, over whatever plays
// there.
struct ClipRow {
    Clip clip;
    std::string_view file;
    AudioSource source = Layers;
    Way way = Over;
};

// Looked up by the clip's number, so a row must stand at the same place as its clip in the enum.
constexpr ClipRow clips[] = {
    {Clip::Button, "button", Effects, Instead},
    {Clip::Swoosh, "swoosh", Popups, Instead},
    {Clip::CoinCollect, "coin-collect", Effects, Instead},
    {Clip::GemCollect, "gem-collect", Effects, Instead},
    {Clip::LevelIngame, "level-up"},
    {Clip::TurnTimer, "countdown-tick"},

    {Clip::Bet, "bet-room", Effects, Instead},
    {Clip::Thump, "thump", Effects, Over},
    {Clip::OpponentFound, "opponent-found"},
    {Clip::MatchFound, "match-found"},
    {Clip::VS, "versus"},

    {Clip::SpinStart, "spin-start"},
    {Clip::Spinning, "spinning"},
    {Clip::SpinReward, "spin-reward"},
    {Clip::HotWheelSpinComplete, "wheel-stop"},
    {Clip::WheelFlip, "wheel-flip"},
    {Clip::CoinFlip, "coin-flip"},
    {Clip::CoinAppear, "coin-appear"},
    {Clip::CoinFalling, "coins-falling"},
    {Clip::ScoreReceived, "score-received"},
    {Clip::ScoreCounter, "score-counter", Layers, OverSilence},

    {Clip::ChestPromptHome, "chest-prompt"},
    {Clip::ChestUnlockTimer, "chest-unlock-timer"},
    {Clip::ChestUnlocked, "chest-unlocked"},
    {Clip::ChestAchieveGameOver, "chest-won"},
    {Clip::ProChestAction, "chest-open-pro"},
    {Clip::EliteChestAction, "chest-open-elite"},
    {Clip::MasterChestAction, "chest-open-master"},
    {Clip::GMasterChestAction, "chest-open-grand-master"},
    {Clip::CardThrow, "card-throw"},
    {Clip::CardFlip, "card-flip"},
    {Clip::AssetsStoreScreenOpen, "store-opens"},
    {Clip::StrikerShine, "striker-shine"},

    {Clip::FTUPopup, "welcome-reward", Loops, Instead},
    {Clip::ActiveCard, "card-active", Effects, Instead},
    {Clip::WooshImpact, "woosh-impact", Loops, Instead},

    {Clip::TaskChestDrop, "task-chest-drop", Effects, Beside},
    {Clip::TaskChestOpen, "task-chest-open", Effects, Beside},
    {Clip::TaskChestReward, "task-chest-reward", Effects, Beside},
    {Clip::RewardActivated, "reward-activated"},
    {Clip::PiggyPop, "piggy-pop"},
    {Clip::PiggyCoins, "piggy-coins"},
    {Clip::PiggyDoor, "piggy-door"},
    {Clip::PiggyLever, "piggy-lever"},
    {Clip::LeagueUp, "league-up"},
    {Clip::LeagueDown, "league-down"},

    {Clip::WelcomeTutorial, "welcome"},
    {Clip::BullsEye, "bulls-eye"},
    {Clip::TutorialBCheer, "cheer-0"},
    {Clip::TutorialBConfetti, "confetti-0"},
    {Clip::StrikerBreak, "striker-breaks"},

    {Clip::BoardAppear, "board-appears", Loops, Instead},
    {Clip::BoardShake, "board-shakes", Effects, Instead},
    {Clip::BumperBoardSlide, "board-slides", Effects, Instead},
    {Clip::BumperPopup, "bumper-popup", Effects, Instead},
    {Clip::BumperDrum, "bumper-drum", Effects, Instead},
    {Clip::TopSlidePopup, "panel-slides", Loops, Instead},
    {Clip::Target, "targets-appear", Effects, Instead},
    {Clip::Potted, "target-hit", Effects, Instead},
    {Clip::CallOutMsg, "callout", Effects, Instead},
    {Clip::ShotMissed, "shot-missed", Effects, Instead},
    {Clip::RewardDone, "reward-done", Effects, Instead},
    {Clip::CoinsGemsCollect, "coins-gems-collect", Loops, Instead},

    {Clip::VoiceCallRing, "call-ring"},
    {Clip::DialTone, "call-dial"},
};
static_assert(
    [] {
        for (size_t i = 0; i < std::size(clips); i++)
            if (size_t(clips[i].clip) != i) return false;
        // The number of clips is taken from DialTone, which therefore has to stay the last one in
        // the enum.
        return std::size(clips) == size_t(Clip::DialTone) + 1;
    }(),
    "a row for each clip, in their order");

} // namespace

SoundManager::SoundManager() { provide<Sound>(*this); }

// Effects

void SoundManager::play(Clip clip) {
    // The wheel's end belongs to its spinning, which follows the music's switch.
    if (!(clip == Clip::HotWheelSpinComplete ? Prefs::IsMusicOn : Prefs::IsSfxOn)) return;
    auto* audio = find<Audio>();
    if (!audio) return;
    // These are copies of the row's values, so source can be changed below without touching the
    // table.
    auto [which, file, source, way] = clips[size_t(clip)];
    if (way == Instead) return audio->start(source, file, {});
    // The check is on Effects, though the clip itself sounds on Layers: a counter's ticks give way
    // to a real effect.
    if (way == OverSilence && audio->isPlaying(Effects)) return;
    // A busy source isn't interrupted; the clip moves to Layers. A second chest sound during the
    // first is heard there.
    if (way == Beside && audio->isPlaying(source)) source = Layers;
    audio->playOnce(source, file, 1);
}

// Plays a file by its name, past the table, for sounds that are picked by an index or a type.
void SoundManager::layer(std::string_view clip) {
    if (!Prefs::IsSfxOn) return;
    if (auto* audio = find<Audio>()) audio->playOnce(Layers, clip, 1);
}

// Uses start on Effects, so it cuts the effect there and is itself cut by the next clip marked
// Instead.
void SoundManager::PlayConfettiSound() {
    if (!Prefs::IsSfxOn) return;
    if (auto* audio = find<Audio>())
        audio->start(Effects, userPrefs().IsGame2VS2() ? "confetti-four" : "confetti", {});
}

void SoundManager::PlayConfettiSound(int index) {
    static constexpr std::string_view confetti[] = {"confetti-0", "confetti-1", "confetti-2", "confetti-3"};
    // An index outside 0 to 3 is silent.
    if (index >= 0 && index < int(std::size(confetti))) layer(confetti[index]);
}

void SoundManager::PlayConfettiCheerSound(int index) {
    // Only 0 and 1 have a cheer; any other index is silent, so callers may pass the same index as
    // for the confetti.
    if (index == 0) layer("cheer-0");
    if (index == 1) layer("cheer-1");
}

// A type other than these four plays nothing. The sounds go to Layers, so StopEffects ends them.
void SoundManager::PlayChestIdleSound(std::string_view chestType) {
    if (chestType == "p") layer("chest-idle-pro");
    if (chestType == "e") layer("chest-idle-elite");
    if (chestType == "m") layer("chest-idle-master");
    if (chestType == "gm") layer("chest-idle-grand-master");
}

// Ends whatever is on Effects, not just the bet clip, which plays there.
void SoundManager::StopBetSound() { stop(Effects); }

// Clips that the table puts on Loops or Popups play on.
void SoundManager::StopEffects() {
    stop(Effects);
    stop(Layers);
}

// Music

void SoundManager::music(AudioSource source, std::string_view clip, Audio::How how) {
    if (!Prefs::IsMusicOn) return;
    if (auto* audio = find<Audio>()) audio->start(source, clip, how);
}

// What plays can be stopped whatever the switches say: they may have changed since it began.
void SoundManager::stop(AudioSource source) {
    if (auto* audio = find<Audio>()) audio->stop(source);
}

// All tunes share the source Music, so starting one replaces the one before.
void SoundManager::PlayHomeMusic() { music(Music, "home-music", {.loop = true}); }
void SoundManager::PlayGameMusic() { music(Music, "match-music", {.loop = true, .volume = 0.4f}); }
void SoundManager::PlayDailyBonusMusic() {
    music(Music, "daily-bonus-music", {.loop = true, .volume = 0.4f});
}
void SoundManager::StopHomeMusic() { stop(Music); }

void SoundManager::PlayBetCityMusic(BETCITY city, float volume) {
    // In the order of BETCITY's numbers, which index it.
    static constexpr std::string_view tunes[] = {"bet-city-india", "bet-city-singapore", "bet-city-france",
                                                 "bet-city-london", "bet-city-usa"};
    // Stopping first leaves silence for a city without a tune, instead of the previous music. With
    // the switch off nothing is touched.
    if (Prefs::IsMusicOn) stop(Music);
    // The cast turns a negative number into a huge one, so this one comparison refuses both ends:
    // -1 fails as 5 does.
    if (size_t(city) < std::size(tunes)) music(Music, tunes[size_t(city)], {.volume = volume});
}

// The same file as the clip ChestPromptHome, but here it replaces the music and follows the
// music's switch.
void SoundManager::PlayChestHomePromptHome(float volume) { music(Music, "chest-prompt", {.volume = volume}); }

void SoundManager::PauseBgMusic(bool isPause) {
    auto* audio = find<Audio>();
    // With the switch off, a resume must not bring back the tune that EnableMusic has paused.
    if (!audio || !Prefs::IsMusicOn) return;
    if (isPause)
        audio->pause(Music);
    else
        audio->resume(Music);
}

// Spinning

void SoundManager::PlayProffileRollingSound() { music(Loops, "reels", {.loop = true, .pitch = 2}); }
// The reels and the wheel share Loops, so stopping either also ends the other, and any clip that
// the table puts there.
void SoundManager::StopProffileRollingSound() { stop(Loops); }
void SoundManager::playHotWheelSpinningSound() { music(Loops, "wheel-loop", {.loop = true}); }
void SoundManager::stopHotWheelSpinningSound() { stop(Loops); }

// Changes the source itself, so it acts on whatever sounds on Loops, whichever way the switches
// stand.
void SoundManager::SetAudio_Pitch(float value) {
    if (auto* audio = find<Audio>()) audio->setPitch(Loops, value);
}

Routine SoundManager::resetPitch() {
    co_await seconds(3);
    if (auto* audio = find<Audio>()) audio->setPitch(Effects, 1);
}

// Switches

void SoundManager::EnableSound(bool enable) { Prefs::IsSfxOn = enable; }
void SoundManager::ToggleSound() { EnableSound(!Prefs::IsSfxOn); }

void SoundManager::EnableMusic(bool enable) {
    // Must come first: PlayHomeMusic reads the switch and would stay silent. Switching on starts
    // the home tune afresh rather than resuming what was paused. Switching off pauses the source
    // directly, because PauseBgMusic does nothing once the switch is off.
    Prefs::IsMusicOn = enable;
    if (enable)
        PlayHomeMusic();
    else if (auto* audio = find<Audio>())
        audio->pause(Music);
}
void SoundManager::ToggleMusic() { EnableMusic(!Prefs::IsMusicOn); }
