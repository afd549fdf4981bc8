#include "match/GameAudioHolder.h"

#include "FakeAudio.h"
#include "shared/Prefs.h"
#include "shared/UserPrefs.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct GameAudioHolderTest : testing::Test {
    App game{{}};
    App::Enter in{game};
    FakeAudio& audio = game.make<FakeAudio>();
    GameAudioHolder& sounds = game.make<GameAudioHolder>();
};

TEST_F(GameAudioHolderTest, HitsAreAsLoudAsTheyAreFast) {
    sounds.PlaytokenHitFrame(0.25f);
    sounds.PlayStrickerHitCoin1Sound(1.6f);
    sounds.PlayGiftSound("c13");
    sounds.PlayEmojiSound(6);
    sounds.PlayEmojiSound(-1);
    EXPECT_THAT(audio.heard, ElementsAre("over hits-frame 0.25", "over striker-hits-token"));
}

TEST_F(GameAudioHolderTest, TheTurnTicksOnceUntilItIsStopped) {
    sounds.StopPlayTurnTimer();
    userPrefs().GameType = GameTypeEnum::PRIVATE;
    sounds.PlayTurnTimer();
    sounds.PlayTurnTimer();
    sounds.StopPlayTurnTimer();
    sounds.StopPlayTurnTimer();
    userPrefs().GameType = GameTypeEnum::MULTIPLAYER;
    sounds.PlayTurnTimer();
    EXPECT_THAT(audio.heard,
                ElementsAre("start turn-timer looped", "stop match", "start turn-timer-online looped"));
}

TEST_F(GameAudioHolderTest, FallsSilentWithItsMatch) {
    sounds.destroy();
    game.tick(0.01, 0);
    EXPECT_THAT(audio.heard, ElementsAre("stop match", "stop slides", "stop hits", "stop result"));
}

} // namespace
