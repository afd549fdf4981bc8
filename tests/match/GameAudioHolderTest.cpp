/*
 * Checks which clips and stop commands the sound methods of a match send to the audio, by calling
 * them directly and reading the log that the fake audio keeps in `calls`. Apart from the first
 * test, which counts entries and looks for missing files, the tests compare the whole log in
 * order, so a surplus call fails them just like a lacking one.
 */
#include "match/GameAudioHolder.h"

#include "FakeAudio.h"
#include "drive/MatchByHand.h"

#include <functional>
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct GameAudioHolderTest : testing::Test {
    App game{{}};
    // Members are initialized in the order of their declaration, so the app is entered before the
    // two objects below are made. Destruction runs backwards, so it is left before `game` goes
    // away.
    App::Enter in{game};
    FakeAudio& audio = game.make<FakeAudio>();
    GameAudioHolder& sounds = game.make<GameAudioHolder>();
};

TEST_F(GameAudioHolderTest, HasAFileForEverythingItPlays) {
    using Holder = GameAudioHolder;
    // Uses `std::invoke`, because gcc miscompiles (sounds.*play)() with its sanitizer.
    for (auto play :
         {&Holder::PlayStrickerHitCoin1Sound, &Holder::PlayStrickerHitCoin2Sound, &Holder::PlaytokenHitFrame})
        for (float volume : {0.1f, 1.f}) std::invoke(play, sounds, volume);
    // A braced list needs one common pointer type, so methods that take an argument have loops of
    // their own.
    for (auto play : {&Holder::PlayStrikerMovementSound,
                      &Holder::PlaytokenPocketed,
                      &Holder::PlayQueenPocketed,
                      &Holder::PlayQueenRevieved,
                      &Holder::playerTurnChangeSound,
                      &Holder::PlayTimer_complete_sfx,
                      &Holder::PlayFoul,
                      &Holder::PlayAwesome,
                      &Holder::PlayFantastic,
                      &Holder::PlayStreak,
                      &Holder::PlayPowerAimCollect,
                      &Holder::PlayExtraLifeSound,
                      &Holder::PlayGloveSound,
                      &Holder::playOpponentFound,
                      &Holder::CoinCollect_OnStart,
                      &Holder::PlayLevelComplete,
                      &Holder::PlayStarPopSound,
                      &Holder::PlaylevelFailedTimer,
                      &Holder::PlaylevelFailed,
                      &Holder::GameWin,
                      &Holder::ProfileShine,
                      &Holder::CoinCollect,
                      &Holder::Swoosh,
                      &Holder::PlayChestRecievedSound,
                      &Holder::PlayChatRecievedSound,
                      &Holder::PlayEmojiRecievedSound})
        std::invoke(play, sounds);
    for (int i = 1; i <= 12; i++) sounds.PlayGiftSound("c" + std::to_string(i));
    for (int i = 0; i < 6; i++) sounds.PlayEmojiSound(i);
    // The count shows that no method stayed silent, which an empty `missing()` alone would not
    // reveal.
    EXPECT_EQ(audio.calls.size(), 50u) << "6 for hits, 26 others, 12 for gifts and 6 for emoji";
    EXPECT_THAT(audio.missing(), IsEmpty());
}

TEST_F(GameAudioHolderTest, HitsHaveAVolumeAndUnknownGiftsNoSound) {
    // 0.125 is exact in binary, so the log shows it without rounding.
    sounds.PlaytokenHitFrame(0.125f);
    sounds.PlayStrickerHitCoin1Sound(1.6f); // more than the full volume, which is 1
    // There are 12 gifts ("c1" to "c12") and 6 emoji (0 to 5). Others have no sound.
    sounds.PlayGiftSound("c13");
    sounds.PlayEmojiSound(6);
    sounds.PlayEmojiSound(-1);
    // "over" plays a clip over others. The number is its volume, unless that is 1.
    EXPECT_THAT(audio.calls, ElementsAre("over touches-frame 0.125", "over striker-hits-token"));
}

// Four of the calls before the change of game type leave just two entries: a repeated start and a
// stop without a running sound add nothing. The same holder then picks another clip, so the game
// type is looked up when the sound starts.
TEST_F(GameAudioHolderTest, TurnTimerSoundLoopsUntilItIsStopped) {
    sounds.StopPlayTurnTimer();                     // has no effect yet
    matchByHand().GameType = GameTypeEnum::PRIVATE; // against friends, it sounds as in offline matches
    sounds.PlayTurnTimer();
    sounds.PlayTurnTimer(); // it already plays
    sounds.StopPlayTurnTimer();
    sounds.StopPlayTurnTimer();

    matchByHand().GameType = GameTypeEnum::MULTIPLAYER;
    sounds.PlayTurnTimer();
    // "match" is the audio source of both sounds.
    EXPECT_THAT(audio.calls,
                ElementsAre("start turn-timer looped", "stop match", "start turn-timer-online looped"));
}

// No sound was played before, so the stops are sent whether or not a source is in use.
TEST_F(GameAudioHolderTest, AllSoundsStopWithTheMatch) {
    sounds.destroy();
    game.tick(0.01, 0);
    EXPECT_THAT(audio.calls, ElementsAre("stop match", "stop slides", "stop hits", "stop result"))
        << "one for each audio source of the match";
}

} // namespace
