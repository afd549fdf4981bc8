#include "shell/sound/SoundManager.h"

#include "FakeAudio.h"
#include "drive/MatchByHand.h"
#include "platform/Screen.h"
#include "shared/services/Clips.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <regex>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Fixture for the app's music and sound effects. `audio.calls` has each call of the audio output as text:
/// "start" plays a sound, and "over" plays it in addition to the current ones. The test sets the sources that
/// are still playing: `audio.playingSources`.
struct SoundManagerTest : testing::Test {
    App game{{}};
    App::Enter in{game};
    FakeAudio& audio = game.make<FakeAudio>();
    SoundManager& sound = game.make<SoundManager>();
};

TEST_F(SoundManagerTest, HasAFileForEverythingItPlays) {
    // Plays all sound effects. They are declared in the files that use them.
    std::regex declaration(R"re(SoundEffect \w+\{"([^"]+)")re");
    for (auto& entry : std::filesystem::recursive_directory_iterator("game")) {
        if (!entry.is_regular_file()) continue;
        std::ifstream file(entry.path());
        std::smatch found;
        for (std::string line; std::getline(file, line);)
            if (line.find("SoundEffect ") != line.npos && std::regex_search(line, found, declaration))
                sound.play({found[1].str()});
    }

    // Plays everything else.
    for (int i = 0; i < 5; i++) {
        sound.PlayConfettiSound(i);
        sound.PlayConfettiCheerSound(i);
        sound.PlayBetCityMusic(i, 1);
    }
    for (const char* chest : {"p", "e", "m", "gm"}) // pro, elite, master, grand master
        sound.PlayChestIdleSound(chest);
    sound.PlayConfettiSound();
    matchByHand().GameVsType = GameVSTypeEnum::VS2;
    sound.PlayConfettiSound();
    sound.PlayHomeMusic();
    sound.PlayGameMusic();
    sound.PlayDailyBonusMusic();
    sound.PlayProffileRollingSound();
    sound.playHotWheelSpinningSound();

    EXPECT_GT(audio.calls.size(), 80u) << "the search has found too few effects";
    EXPECT_THAT(audio.missing(), IsEmpty());
}

TEST_F(SoundManagerTest, PlayingMusicIsNotRestarted) {
    sound.PlayHomeMusic();
    EXPECT_THAT(audio.calls, ElementsAre("start home-music looped"));
    audio.playingSources = {AudioSource::Music};
    audio.calls.clear();
    sound.PlayHomeMusic();
    EXPECT_THAT(audio.calls, IsEmpty()) << "this music is already playing";

    const char* startMatchMusic = "start match-music 0.4 looped"; // 0.4 is the volume
    sound.PlayGameMusic();
    EXPECT_THAT(audio.calls, ElementsAre(startMatchMusic));
    audio.playingSources.clear(); // the music has stopped
    sound.PlayGameMusic();
    EXPECT_THAT(audio.calls, ElementsAre(startMatchMusic, startMatchMusic));
}

TEST_F(SoundManagerTest, PressedControlsMakeASound) {
    struct Page : Screen {
        Page() : Screen("Page", Layer::Scene) {}
        Button button{*this, "button"};
        Toggle toggle{*this, "toggle"};
    };
    auto& page = game.make<Page>();
    page.toggle.isOn = true; // changed by code, not by a press
    page.button.interactable = false;
    page.button.press();
    EXPECT_THAT(audio.calls, IsEmpty());

    page.button.interactable = true;
    page.button.press();
    page.toggle.press();
    EXPECT_EQ(audio.calls.size(), 2u) << "one sound for each press";
}

TEST_F(SoundManagerTest, EffectsAndMusicHaveSwitchesOfTheirOwn) {
    sound.ToggleSound(); // off
    sound.play(Clip::Button);
    sound.PlayConfettiSound();
    sound.PlayChestIdleSound("gm");
    EXPECT_THAT(audio.calls, IsEmpty());
    sound.PlayProffileRollingSound();
    sound.play(Clip::HotWheelSpinComplete);
    EXPECT_THAT(audio.calls, ElementsAre("start reels pitch 2 looped", "over wheel-stop"))
        << "reels and wheels follow the music";
    audio.calls.clear();

    sound.ToggleMusic(); // off
    sound.PlayGameMusic();
    sound.PauseBgMusic(false);
    sound.PlayBetCityMusic(2, 1);
    EXPECT_THAT(audio.calls, ElementsAre("pause music"));
    sound.StopProffileRollingSound();
    EXPECT_EQ(audio.calls.back(), "stop loops") << "a loop that began before the switch must still stop";

    sound.ToggleMusic(); // on again
    EXPECT_EQ(audio.calls.back(), "start home-music looped");
    sound.ToggleSound(); // on again
    sound.play(Clip::Button);
    EXPECT_EQ(audio.calls.back(), "start button");
}

// While another effect is playing, the score counter stays silent, and the chest is played in addition.
// `audio` records clips that don't stop others as "over".
TEST_F(SoundManagerTest, SomeEffectsGiveWayToOthers) {
    sound.play(Clip::ScoreCounter);
    sound.play(Clip::TaskChestOpen);
    EXPECT_THAT(audio.calls, ElementsAre("over score-counter", "over task-chest-open"));
    EXPECT_THAT(audio.sources, ElementsAre(AudioSource::Layers, AudioSource::Effects));

    audio.playingSources = {AudioSource::Effects};
    audio.calls.clear();
    sound.play(Clip::ScoreCounter);
    EXPECT_THAT(audio.calls, IsEmpty());
    sound.play(Clip::TaskChestOpen);
    EXPECT_EQ(audio.calls.size(), 1u);
    EXPECT_EQ(audio.sources.back(), AudioSource::Layers) << "so it doesn't end the other effect";
}

TEST_F(SoundManagerTest, UnknownNumbersAreSilent) {
    sound.PlayChestIdleSound("x");
    sound.PlayConfettiSound(4); // there are sounds from 0 to 3
    sound.PlayConfettiSound(-1);
    sound.PlayConfettiCheerSound(2); // there are sounds from 0 to 1
    EXPECT_THAT(audio.calls, IsEmpty());

    constexpr int UnknownCity = 5;
    sound.PlayBetCityMusic(UnknownCity, 1);
    EXPECT_THAT(audio.calls, ElementsAre("stop music")) << "the music of the last city must still end";
}

} // namespace
