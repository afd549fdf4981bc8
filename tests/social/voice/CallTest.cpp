#include "FakeAudio.h"
#include "ToldToasts.h"
#include "drive/PairedCalls.h"
#include "online/link/RealTimeMultiplayer.h"
#include "platform/Scenes.h"
#include "rooms/friends/PrivateModeManager.h"
#include "server/World.h"
#include "shared/prefs/VoicePrefs.h"
#include "shared/services/PlayerCards.h"
#include "shared/services/Toasts.h"
#include "shared/services/VoiceController.h"
#include "shared/session/Tutorials.h"
#include "shell/SceneManager.h"
#include "social/voice/CallAppUi.h"

using testing::Contains;
using testing::ElementsAre;
using enum CallAppUi::Phase;

namespace {

/// Fixture with several players who can make voice calls. Each has a complete app, and all use the same
/// server.
struct CallTest : World {
    struct Player {
        Game& game;
        PairedCalls* audio;
        ToldToasts& notes;

        CallAppUi* panel() const {
            for (auto* screen : game.app->screens())
                if (auto* found = dynamic_cast<CallAppUi*>(screen); found && found->shown()) return found;
            return nullptr;
        }
        CallAppUi::Phase phase() const { return panel()->phase; }
        std::string reads() const { return panel()->callingText.shown() ? panel()->callingText.term() : ""; }
    };

    std::shared_ptr<PairedCalls::CallMap> exchange = std::make_shared<PairedCalls::CallMap>();
    std::list<Player> players;

    Player& player(bool hasVoice = true) {
        auto& game = guest();
        Game::In in(game);
        VoicePrefs::IsVoiceActive = true;
        tutorials().SetTutorial(false);
        tutorials().SetTutorial2(false);
        return players.emplace_back(game, hasVoice ? &game.app->make<PairedCalls>(exchange) : nullptr,
                                    game.app->make<ToldToasts>());
    }
    /// Starts a match between all players.
    void play() {
        for (auto& one : players) {
            Game::In in(one.game);
            sceneManager().startMatch({.GameVsType = GameVSTypeEnum(players.size()), .Selected_BetID = 5});
        }
        wait(14);
    }
    void press(Player& who, Button CallAppUi::*button) {
        Game::In in(who.game);
        auto& pressed = who.panel()->*button;
        EXPECT_TRUE(pressed.press()) << pressed.path() << " while " << nameOf(who.phase());
    }
    void pause(Player& who, bool on) {
        Game::In in(who.game);
        who.game.app->pause(on);
    }
    /// Presses the call button, and waits until the call has reached the other player.
    void talk(Player& caller) {
        press(caller, &CallAppUi::callIcon);
        wait(1.5);
    }
};

TEST_F(CallTest, OneTapConnectsBothButTheOtherIsMuted) {
    auto &asha = player(), &ravi = player();
    play();
    talk(asha);
    for (auto* one : {&asha, &ravi}) {
        EXPECT_EQ(one->phase(), Talking);
        EXPECT_TRUE(one->audio->isTalking());
        EXPECT_TRUE(one->audio->isLoudspeakerOn);
    }
    EXPECT_FALSE(asha.audio->isMuted);
    EXPECT_TRUE(ravi.audio->isMuted);
    EXPECT_EQ(ravi.reads(), "voice_tap_to_talk");
    press(ravi, &CallAppUi::muteIcon);
    EXPECT_FALSE(ravi.audio->isMuted);
    press(ravi, &CallAppUi::OpponentMic);
    EXPECT_EQ(ravi.audio->volume, 0);
    ravi.audio->isHeadsetOn = true;
    wait(1.2);
    EXPECT_FALSE(ravi.audio->isLoudspeakerOn);

    // After a player has hung up, the next call must ring. It must not connect by itself.
    press(ravi, &CallAppUi::endBtn);
    wait(0.5);
    EXPECT_EQ(asha.reads(), "voice_call_ended");
    EXPECT_FALSE(asha.audio->isTalking());
    talk(asha);
    EXPECT_EQ(ravi.phase(), Ringing);
    EXPECT_EQ(ravi.reads(), "opponent_calling");
    talk(ravi);
    EXPECT_EQ(ravi.phase(), Talking);
    EXPECT_FALSE(ravi.audio->isMuted);
    EXPECT_EQ(ravi.audio->volume, 1);
}

/// The call must also connect if neither player has allowed the microphone yet.
TEST_F(CallTest, SimultaneousCallsConnect) {
    for (bool areReady : {true, false}) {
        players.clear();
        auto &asha = player(), &ravi = player();
        asha.audio->isAllowed = ravi.audio->isAllowed = areReady;
        play();
        press(asha, &CallAppUi::callIcon);
        talk(ravi);
        for (auto* one : {&asha, &ravi}) {
            EXPECT_EQ(one->phase(), Talking) << areReady;
            EXPECT_FALSE(one->audio->isMuted);
        }
    }
}

TEST_F(CallTest, WithFourPlayersEachTeamHasItsOwnCall) {
    for (int i = 0; i < 4; ++i) player();
    play();
    auto& first = players.front();
    talk(first);
    int talking = 0, told = 0;
    for (auto& one : players) {
        talking += one.audio->isTalking();
        told += one.panel()->othersTalk;
        EXPECT_NE(one.audio->isTalking(), one.panel()->othersTalk.get());
    }
    EXPECT_EQ(talking, 2);
    EXPECT_EQ(told, 2);
    for (auto& one : players)
        if (!one.audio->isTalking()) {
            talk(one);
            break;
        }
    for (auto& one : players) EXPECT_TRUE(one.audio->isTalking());

    // After a player has left the match, their partner in the team can no longer call them.
    {
        Game::In in(first.game);
        find<RealTimeMultiplayer>()->GameLeft();
        sceneManager().GoToMainMenu();
    }
    wait(4);
    int reachable = 0;
    for (auto& one : players)
        if (&one != &first) reachable += one.panel()->callIcon.shown() || one.audio->isTalking();
    EXPECT_EQ(reachable, 2);
}

/// A player who hasn't allowed the microphone can't talk, but hears the first three calls ring.
TEST_F(CallTest, PlayerWhoIsNotReadyIsRungThreeTimes) {
    auto &asha = player(), &ravi = player();
    ravi.audio->isAllowed = ravi.audio->grantsMicrophone = false;
    auto& loudspeaker = ravi.game.app->make<FakeAudio>();
    auto rings = [&] { return std::ranges::count(loudspeaker.heard, "over call-ring"); };
    play();
    for (int ring = 1; ring <= 3; ++ring) {
        talk(asha);
        EXPECT_EQ(asha.phase(), Calling);
        EXPECT_EQ(ravi.phase(), Ringing);
        wait(6);
        EXPECT_EQ(ravi.phase(), Idle);
        EXPECT_EQ(rings(), 4 * ring) << "rings for six seconds, even if calls are disabled";
        Game::In in(ravi.game);
        VoicePrefs::IsVoiceChatActiveFromBetOrSetting = false;
    }
    talk(asha);
    EXPECT_EQ(asha.phase(), Idle);
    EXPECT_THAT(asha.notes.all, ElementsAre("opponent_is_not_answering"));

    talk(ravi);
    EXPECT_THAT(ravi.notes.all, ElementsAre("voice_needs_microphone"));
    EXPECT_EQ(ravi.phase(), Idle);
    ravi.audio->grantsMicrophone = true;
    talk(ravi);
    EXPECT_EQ(ravi.phase(), Talking);
    EXPECT_FALSE(ravi.audio->isMuted);
    EXPECT_TRUE(asha.audio->isMuted);
}

TEST_F(CallTest, InterruptionsOfACallAreShown) {
    auto &asha = player(), &ravi = player();
    play();
    // One player's app is paused
    talk(asha);
    pause(ravi, true);
    EXPECT_FALSE(ravi.audio->isTalking());
    wait(0.5);
    EXPECT_EQ(asha.reads(), "voice_call_ended");
    wait(4);
    press(asha, &CallAppUi::callIcon);
    wait(9);
    EXPECT_EQ(asha.phase(), Calling);
    wait(1.5);
    EXPECT_EQ(asha.phase(), Idle);
    EXPECT_THAT(asha.notes.all, ElementsAre("vc_failed_connect"));
    // Ravi calls after the pause. Asha hasn't asked for this call, so her microphone is muted.
    pause(ravi, false);
    wait(1);
    EXPECT_FALSE(ravi.audio->isTalking());
    talk(ravi);
    EXPECT_TRUE(asha.audio->isTalking());
    EXPECT_TRUE(asha.audio->isMuted);

    // The server doesn't answer for a while
    press(asha, &CallAppUi::endBtn);
    press(asha, &CallAppUi::callIcon);
    waitWithoutServer(5);
    EXPECT_EQ(asha.phase(), Calling);
    wait(2);
    EXPECT_TRUE(ravi.audio->isTalking());

    // The end of the match
    {
        Game::In in(ravi.game);
        find<RealTimeMultiplayer>()->GameLeft();
    }
    wait(1);
    EXPECT_FALSE(asha.audio->isTalking());
    EXPECT_EQ(asha.reads(), "voice_call_ended");
    EXPECT_FALSE(asha.panel()->callIcon.shown());
}

// The player mutes the microphone while the other player is offline. It must still be muted when the call
// continues.
TEST_F(CallTest, MicrophoneCanBeMutedWhileThePartnerIsOffline) {
    auto &asha = player(), &ravi = player();
    play();
    talk(asha);
    auto tell = [&](AudioCalls::CallStatus news) {
        Game::In in(asha.game);
        asha.audio->onStateChange(news);
    };
    tell(AudioCalls::CallStatus::Waiting);
    EXPECT_EQ(asha.phase(), Joining);
    press(asha, &CallAppUi::muteIcon);
    tell(AudioCalls::CallStatus::Accepted);
    EXPECT_EQ(asha.phase(), Talking);
    EXPECT_TRUE(asha.audio->isMuted);
    EXPECT_TRUE(ravi.audio->isTalking());
}

/// Two players press buttons, pause, lose their connections and block each other at random. A microphone may
/// only be open if its player has asked for the call. A call with a blocked player must end.
TEST_F(CallTest, RandomActionsNeverOpenAMicrophoneUnasked) {
    int talks = 0, openMicrophones = 0;
    for (uint64_t seed = 1; seed <= 8; ++seed) {
        Random random(seed);
        players.clear();
        for (int i = 0; i < 2; ++i) player().audio->isAllowed = random.uniform() < 0.8;
        play();
        std::map<Player*, bool> hasAsked, isAway, hasBlocked;
        for (int moves = 0; moves < 60; ++moves) {
            bool isFirst = random.uniform() < 0.5;
            auto &who = isFirst ? players.front() : players.back(),
                 &other = isFirst ? players.back() : players.front();
            double what = random.uniform();
            if (isAway[&who] || what < 0.1) {
                pause(who, isAway[&who] = !isAway[&who]);
            } else if (who.game.connector().isOffline || what < 0.14) {
                who.game.connector().isOffline = !who.game.connector().isOffline;
            } else if (hasBlocked[&who] || what < 0.18) {
                Game::In in(who.game);
                block(other.game.uid(), hasBlocked[&who] = !hasBlocked[&who]);
            } else if (auto* panel = who.panel()) {
                auto button = std::array{&CallAppUi::callIcon, &CallAppUi::muteIcon, &CallAppUi::OpponentMic,
                                         &CallAppUi::endBtn}[size_t(random.uniform() * 4)];
                Game::In in(who.game);
                if ((panel->*button).press() &&
                    (button == &CallAppUi::callIcon || button == &CallAppUi::muteIcon))
                    hasAsked[&who] = true;
            }
            for (double left = random.uniform() * 3; left > 0; left -= Frame) {
                frame();
                for (auto& one : players) {
                    auto* panel = one.panel();
                    if (!panel || !panel->endBtn.shown()) hasAsked[&one] = false;
                    bool isOpen = one.audio->isTalking() && !one.audio->isMuted;
                    ASSERT_LE(isOpen, hasAsked[&one]) << "match " << seed << ", move " << moves;
                    ASSERT_FALSE(one.audio->isTalking() && hasBlocked[&one])
                        << "match " << seed << ", move " << moves;
                    openMicrophones += isOpen;
                    talks += one.audio->isTalking();
                }
            }
        }
    }
    EXPECT_GT(talks, 500);
    EXPECT_GT(openMicrophones, 200);
}

TEST_F(CallTest, BlockingPreventsCallsUntilUnblocked) {
    auto &asha = player(), &ravi = player();
    play();
    talk(asha);
    {
        Game::In in(ravi.game);
        block(asha.game.uid(), true);
    }
    EXPECT_FALSE(ravi.panel());
    wait(4);
    EXPECT_FALSE(asha.audio->isTalking());
    pause(ravi, true);
    pause(ravi, false);
    talk(asha);
    EXPECT_FALSE(ravi.panel());
    EXPECT_EQ(asha.phase(), Calling);
    wait(10);
    {
        Game::In in(ravi.game);
        block(asha.game.uid(), false);
    }
    wait(0.5);
    talk(ravi);
    EXPECT_TRUE(asha.audio->isTalking());
}

TEST_F(CallTest, PlayerBlockedBeforeTheMatchCannotCall) {
    auto &asha = player(), &ravi = player();
    {
        Game::In in(ravi.game);
        block(asha.game.uid(), true);
    }
    play();
    talk(asha);
    EXPECT_FALSE(ravi.panel());
    pause(ravi, true);
    pause(ravi, false);
    wait(1);
    EXPECT_EQ(asha.phase(), Calling);
    EXPECT_FALSE(ravi.panel());
    EXPECT_FALSE(ravi.audio->isTalking());
}

TEST_F(CallTest, NoCallToGamesWithoutVoice) {
    auto reports = [](Player& who) {
        Game::In in(who.game);
        return int(VoiceController::getVoiceStatus());
    };
    for (bool isOld : {false, true}) { // no voice support, or too old for voice calls
        players.clear();
        auto &asha = player(), &ravi = player(isOld);
        if (isOld) ravi.game.app->device().versionCode = 709;
        EXPECT_EQ(reports(asha), 4);
        EXPECT_EQ(reports(ravi), isOld ? 4 : 0);
        play();
        EXPECT_EQ(ravi.panel() != nullptr, isOld);
        talk(asha);
        EXPECT_EQ(asha.phase(), Unavailable);
        EXPECT_THAT(asha.notes.all, ElementsAre("VERSION_MISMATCH"));
    }
    auto& asha = players.front();
    Game::In in(asha.game);
    VoicePrefs::IsVoiceChatActiveFromBetOrSetting = false;
    EXPECT_EQ(reports(asha), 3);
    VoicePrefs::IsVoiceActive = false;
    EXPECT_EQ(reports(asha), 0);
}

TEST_F(CallTest, PrivateRoomStoresWhoCanTalk) {
    for (bool hasVoice : {true, false}) {
        auto id = std::to_string(12345678 + int(hasVoice));
        Game::In in(player(hasVoice).game);
        privateModeManager().CreateBtn_OnClick({.Selected_BetID = 5, .RoomId = id}, {});
        wait(1);
        EXPECT_EQ(serverValue("lobby/R/" + id)["vc1"], hasVoice ? 4 : 0);
    }
}

TEST_F(CallTest, TooLongAddressIsRejected) {
    Game::In in(guest());
    auto& call = app().make<Object>();
    CallApp audio(call);
    EXPECT_TRUE(audio.IsMute());
    EXPECT_THROW(audio.Join(std::string(256, 'x'), "A", true), std::length_error);
    EXPECT_FALSE(audio.isActive());
    audio.Join(std::string(255, 'x'), "A", false);
    EXPECT_FALSE(audio.IsMute());
}

} // namespace
