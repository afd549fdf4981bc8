#include "FakeAudio.h"
#include "OpenScreen.h"
#include "RecordedToasts.h"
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
#include "social/voice/VoiceStatus.h"

using testing::ElementsAre;
using enum CallAppUi::Phase;

namespace {

/// Fixture with several players who can make voice calls. Each has a complete app, and all use the same
/// server.
struct CallTest : World {
    struct Player {
        Game& game;
        PairedCalls* audio;               ///< null if the device has no voice calls
        std::vector<std::string>& toasts; ///< text keys of all messages at the edge of the screen

        /// Returns the panel for voice calls, or null if it is hidden.
        CallAppUi* panel() const {
            auto* panel = findScreen<CallAppUi>(game);
            return panel && panel->shown() ? panel : nullptr;
        }
        CallAppUi::Phase phase() const { return panel()->phase; }
        /// Returns the text key of the message in the panel.
        std::string message() const {
            return panel()->callingText.shown() ? panel()->callingText.term() : "";
        }
        void block(const Player& other, bool isBlocked = true) const {
            Game::In in(game);
            ::block(other.game.uid(), isBlocked);
        }
        void unblock(const Player& other) const { block(other, false); }
    };

    std::shared_ptr<PairedCalls::CallMap> calls = std::make_shared<PairedCalls::CallMap>();
    std::list<Player> players;

    Player& addPlayer(bool hasVoice = true) {
        auto& game = guest();
        Game::In in(game);
        VoicePrefs::IsVoiceActive = true;
        tutorials().SetTutorial(false);
        tutorials().SetTutorial2(false);
        return players.emplace_back(game, hasVoice ? &game.app->make<PairedCalls>(calls) : nullptr,
                                    game.app->make<RecordedToasts>().all);
    }
    /// Starts a match between all players. Each player can talk only to the opponent in a match of two, and
    /// only to the partner in a match of four.
    void startMatch() {
        for (auto& one : players) {
            Game::In in(one.game);
            sceneManager().startMatch({.GameVsType = GameVSTypeEnum(players.size()), .Selected_BetID = 5});
        }
        wait(14); // until the search for opponents is over
    }
    static void leaveMatch(Player& player) {
        Game::In in(player.game);
        find<RealTimeMultiplayer>()->GameLeft();
    }
    void press(Player& player, Button CallAppUi::*button) {
        Game::In in(player.game);
        auto& pressed = player.panel()->*button;
        EXPECT_TRUE(pressed.press()) << pressed.path() << " while " << nameOf(player.phase());
    }
    static void pauseApp(Player& player, bool isPaused = true) {
        Game::In in(player.game);
        player.game.app->pause(isPaused);
    }
    static void resumeApp(Player& player) { pauseApp(player, false); }
    /// Presses the button that calls the other player, or answers their call. Then waits until the other
    /// player's app has received this.
    void pressCallButton(Player& player) {
        press(player, &CallAppUi::callIcon);
        wait(1.5);
    }
};

TEST_F(CallTest, OneTapConnectsBothButTheOtherIsMuted) {
    auto &asha = addPlayer(), &ravi = addPlayer();
    startMatch();
    pressCallButton(asha);
    for (auto* one : {&asha, &ravi}) {
        EXPECT_EQ(one->phase(), Talking);
        EXPECT_TRUE(one->audio->isTalking());
        EXPECT_TRUE(one->audio->isLoudspeakerOn);
    }
    EXPECT_FALSE(asha.audio->isMuted);
    EXPECT_TRUE(ravi.audio->isMuted);
    EXPECT_EQ(ravi.message(), "voice_tap_to_talk");

    press(ravi, &CallAppUi::muteIcon);
    EXPECT_FALSE(ravi.audio->isMuted);
    press(ravi, &CallAppUi::OpponentMic);
    EXPECT_EQ(ravi.audio->volume, 0) << "Ravi no longer hears Asha";
    ravi.audio->isHeadsetOn = true;
    wait(1.2); // the app checks once a second
    EXPECT_FALSE(ravi.audio->isLoudspeakerOn);

    // After a player has hung up, the next call must ring. It must not connect by itself.
    press(ravi, &CallAppUi::endBtn);
    wait(0.5);
    EXPECT_EQ(asha.message(), "voice_call_ended");
    EXPECT_FALSE(asha.audio->isTalking());
    pressCallButton(asha);
    EXPECT_EQ(ravi.phase(), Ringing);
    EXPECT_EQ(ravi.message(), "opponent_calling");
    pressCallButton(ravi);
    EXPECT_EQ(ravi.phase(), Talking);
    EXPECT_FALSE(ravi.audio->isMuted);
    EXPECT_EQ(ravi.audio->volume, 1);
}

// The call must also connect if neither player has allowed the microphone yet.
TEST_F(CallTest, SimultaneousCallsConnect) {
    for (bool isMicrophoneAllowed : {true, false}) {
        SCOPED_TRACE(isMicrophoneAllowed);
        players.clear();
        auto &asha = addPlayer(), &ravi = addPlayer();
        asha.audio->isAllowed = ravi.audio->isAllowed = isMicrophoneAllowed;
        startMatch();
        press(asha, &CallAppUi::callIcon); // Ravi presses his button before he has received Asha's call
        pressCallButton(ravi);
        for (auto* one : {&asha, &ravi}) {
            EXPECT_EQ(one->phase(), Talking);
            EXPECT_FALSE(one->audio->isMuted);
        }
    }
}

TEST_F(CallTest, WithFourPlayersEachTeamHasItsOwnCall) {
    for (int i = 0; i < 4; ++i) addPlayer();
    startMatch();

    // The server decides who is in which team.
    auto& first = players.front();
    pressCallButton(first);
    int talking = 0;
    for (auto& one : players) {
        talking += one.audio->isTalking();
        EXPECT_NE(one.audio->isTalking(), one.panel()->othersTalk.get())
            << "the panels of the other team show that this team talks";
    }
    ASSERT_EQ(talking, 2);

    auto ofOtherTeam = std::ranges::find_if(players, [](auto& one) { return !one.audio->isTalking(); });
    pressCallButton(*ofOtherTeam);
    for (auto& one : players) EXPECT_TRUE(one.audio->isTalking());

    // After a player has left the match, their partner in the team can no longer call them.
    leaveMatch(first);
    {
        Game::In in(first.game);
        sceneManager().GoToMainMenu();
    }
    wait(4);
    int canTalk = 0;
    for (auto& one : players)
        if (&one != &first) canTalk += one.panel()->callIcon.shown() || one.audio->isTalking();
    EXPECT_EQ(canTalk, 2) << "only the players of the other team";
}

// A player who hasn't allowed the microphone can't talk, but hears the first three calls ring.
TEST_F(CallTest, PlayerWhoIsNotReadyIsRungThreeTimes) {
    auto &asha = addPlayer(), &ravi = addPlayer();
    ravi.audio->isAllowed = ravi.audio->grantsMicrophone = false;
    auto& loudspeaker = ravi.game.app->make<FakeAudio>();
    auto ringingTones = [&] { return std::ranges::count(loudspeaker.calls, "over call-ring"); };
    const int tonesPerCall = 4; // in the six seconds that a call rings
    startMatch();
    for (int call = 1; call <= 3; ++call) {
        SCOPED_TRACE(call);
        pressCallButton(asha);
        EXPECT_EQ(asha.phase(), Calling);
        EXPECT_EQ(ravi.phase(), Ringing);
        wait(6);
        EXPECT_EQ(ravi.phase(), Idle);
        EXPECT_EQ(ringingTones(), tonesPerCall * call);

        // The next call rings although Ravi has switched voice calls off.
        Game::In in(ravi.game);
        VoicePrefs::IsVoiceChatActiveFromBetOrSetting = false;
    }
    pressCallButton(asha); // the fourth call doesn't ring
    EXPECT_EQ(asha.phase(), Idle);
    EXPECT_THAT(asha.toasts, ElementsAre("opponent_is_not_answering"));

    // Ravi calls. The system asks him for the microphone, and he refuses it at first.
    pressCallButton(ravi);
    EXPECT_THAT(ravi.toasts, ElementsAre("voice_needs_microphone"));
    EXPECT_EQ(ravi.phase(), Idle);
    ravi.audio->grantsMicrophone = true;
    pressCallButton(ravi);
    EXPECT_EQ(ravi.phase(), Talking);
    EXPECT_FALSE(ravi.audio->isMuted);
    EXPECT_TRUE(asha.audio->isMuted);
}

TEST_F(CallTest, InterruptionsOfACallAreShown) {
    auto &asha = addPlayer(), &ravi = addPlayer();
    startMatch();

    // Ravi's app is paused during a call. Asha's next call fails, because a paused app can't answer.
    pressCallButton(asha);
    pauseApp(ravi);
    EXPECT_FALSE(ravi.audio->isTalking());
    wait(0.5);
    EXPECT_EQ(asha.message(), "voice_call_ended");
    wait(4);
    press(asha, &CallAppUi::callIcon);
    wait(9);
    EXPECT_EQ(asha.phase(), Calling);
    wait(1.5);
    EXPECT_EQ(asha.phase(), Idle) << "the app gives up after ten seconds";
    EXPECT_THAT(asha.toasts, ElementsAre("vc_failed_connect"));

    // Ravi calls after the pause. Asha hasn't asked for this call, so her microphone is muted.
    resumeApp(ravi);
    wait(1);
    EXPECT_FALSE(ravi.audio->isTalking());
    pressCallButton(ravi);
    EXPECT_TRUE(asha.audio->isTalking());
    EXPECT_TRUE(asha.audio->isMuted);

    // The server doesn't answer for a while. The call connects as soon as it does.
    press(asha, &CallAppUi::endBtn);
    press(asha, &CallAppUi::callIcon);
    waitWithoutServer(5);
    EXPECT_EQ(asha.phase(), Calling);
    wait(2);
    EXPECT_TRUE(ravi.audio->isTalking());

    // The end of the match also ends the call.
    leaveMatch(ravi);
    wait(1);
    EXPECT_FALSE(asha.audio->isTalking());
    EXPECT_EQ(asha.message(), "voice_call_ended");
    EXPECT_FALSE(asha.panel()->callIcon.shown());
}

// The other player's device has accepted the call by itself, and waits for the caller's voice.
TEST_F(CallTest, CallThatEndsBeforeItConnectsEndsForBoth) {
    auto &asha = addPlayer(), &ravi = addPlayer();
    startMatch();
    asha.game.network.latency = 1;
    press(asha, &CallAppUi::callIcon);
    waitUntil([&] { return ravi.phase() == Joining; });
    press(asha, &CallAppUi::endBtn);
    EXPECT_LT(secondsUntil([&] { return ravi.phase() == Idle; }), 2);
    EXPECT_EQ(ravi.message(), "voice_call_ended");
    EXPECT_THAT(ravi.toasts, testing::IsEmpty());
}

// The server has stored both of Ravi's calls when it gets Asha's. Her device doesn't know them yet.
TEST_F(CallTest, CallReachesAPartnerWhoHasCalledUnnoticed) {
    auto &asha = addPlayer(), &ravi = addPlayer();
    startMatch();
    asha.game.network.isStalled = true;
    for (int call = 0; call < 2; ++call) {
        press(ravi, &CallAppUi::callIcon);
        wait(0.5);
        press(ravi, &CallAppUi::endBtn);
        wait(0.5);
    }
    press(asha, &CallAppUi::callIcon);
    asha.game.network.isStalled = false;
    wait(1.5);
    EXPECT_EQ(ravi.phase(), Ringing) << "he has hung up, so the call isn't accepted automatically";
    pressCallButton(ravi);
    for (auto* one : {&asha, &ravi}) EXPECT_EQ(one->phase(), Talking);
}

// The player calls, gives up and calls again before the server has answered.
TEST_F(CallTest, SecondCallOnASlowConnectionArrives) {
    for (bool isPartnerReady : {true, false}) { // if not, the player can ring but not talk
        SCOPED_TRACE(isPartnerReady);
        players.clear();
        auto &asha = addPlayer(), &ravi = addPlayer();
        ravi.audio->isAllowed = isPartnerReady;
        startMatch();
        asha.game.network.latency = 1;
        press(asha, &CallAppUi::callIcon);
        wait(0.3);
        press(asha, &CallAppUi::endBtn);
        press(asha, &CallAppUi::callIcon);
        wait(5);
        EXPECT_EQ(ravi.phase(), isPartnerReady ? Talking : Ringing);
        EXPECT_THAT(serverLog, testing::IsEmpty()) << "the server refuses nothing";
    }
}

// The player mutes the microphone while the other player is offline. It must still be muted when the call
// continues.
TEST_F(CallTest, MicrophoneCanBeMutedWhileThePartnerIsOffline) {
    auto &asha = addPlayer(), &ravi = addPlayer();
    startMatch();
    pressCallButton(asha);
    // Notifies Asha's app as the device does when the other player loses the connection, or has it again.
    auto changeStatus = [&](AudioCalls::CallStatus status) {
        Game::In in(asha.game);
        asha.audio->onStateChange(status);
    };

    changeStatus(AudioCalls::CallStatus::Waiting);
    EXPECT_EQ(asha.phase(), Joining);
    press(asha, &CallAppUi::muteIcon);
    changeStatus(AudioCalls::CallStatus::Accepted);
    EXPECT_EQ(asha.phase(), Talking);
    EXPECT_TRUE(asha.audio->isMuted);
    EXPECT_TRUE(ravi.audio->isTalking());
}

// Two players press buttons, pause, lose their connections and block each other at random. A microphone may
// only be open if its player has asked for the call. A call with a blocked player must end.
TEST_F(CallTest, RandomActionsNeverOpenAMicrophoneUnasked) {
    int framesInCalls = 0, framesWithOpenMicrophone = 0;
    for (uint64_t seed = 1; seed <= 8; ++seed) {
        Random random(seed);
        players.clear();
        for (int i = 0; i < 2; ++i) addPlayer().audio->isAllowed = random.uniform() < 0.8;
        startMatch();
        std::map<Player*, bool> hasAsked, isPaused, hasBlocked;
        for (int moves = 0; moves < 60; ++moves) {
            bool isFirst = random.uniform() < 0.5;
            auto &player = isFirst ? players.front() : players.back(),
                 &other = isFirst ? players.back() : players.front();

            // A player who is paused, offline or blocking ends this with the next action.
            double action = random.uniform();
            if (isPaused[&player] || action < 0.1) {
                pauseApp(player, isPaused[&player] = !isPaused[&player]);
            } else if (player.game.connector().isOffline || action < 0.14) {
                player.game.connector().isOffline = !player.game.connector().isOffline;
            } else if (hasBlocked[&player] || action < 0.18) {
                player.block(other, hasBlocked[&player] = !hasBlocked[&player]);
            } else if (auto* panel = player.panel()) {
                auto button = std::array{&CallAppUi::callIcon, &CallAppUi::muteIcon, &CallAppUi::OpponentMic,
                                         &CallAppUi::endBtn}[size_t(random.uniform() * 4)];
                Game::In in(player.game);
                if ((panel->*button).press() &&
                    (button == &CallAppUi::callIcon || button == &CallAppUi::muteIcon))
                    hasAsked[&player] = true;
            }

            for (double secondsLeft = random.uniform() * 3; secondsLeft > 0; secondsLeft -= Frame) {
                frame();
                for (auto& one : players) {
                    auto* panel = one.panel();
                    if (!panel || !panel->endBtn.shown()) hasAsked[&one] = false;
                    bool isOpen = one.audio->isTalking() && !one.audio->isMuted;
                    ASSERT_LE(isOpen, hasAsked[&one]) << "match " << seed << ", move " << moves;
                    ASSERT_FALSE(one.audio->isTalking() && hasBlocked[&one])
                        << "match " << seed << ", move " << moves;
                    framesWithOpenMicrophone += isOpen;
                    framesInCalls += one.audio->isTalking();
                }
            }
        }
    }
    // Otherwise, the checks above would prove nothing.
    EXPECT_GT(framesInCalls, 500);
    EXPECT_GT(framesWithOpenMicrophone, 200);
}

TEST_F(CallTest, BlockingPreventsCallsUntilUnblocked) {
    auto &asha = addPlayer(), &ravi = addPlayer();
    startMatch();
    pressCallButton(asha);
    ravi.block(asha);
    EXPECT_FALSE(ravi.panel());
    wait(4);
    EXPECT_FALSE(asha.audio->isTalking());

    pauseApp(ravi);
    resumeApp(ravi);
    pressCallButton(asha);
    EXPECT_FALSE(ravi.panel()) << "the panel stays hidden after a pause";
    EXPECT_EQ(asha.phase(), Calling) << "Asha doesn't learn that she is blocked";
    wait(10);

    ravi.unblock(asha);
    wait(0.5);
    pressCallButton(ravi);
    EXPECT_TRUE(asha.audio->isTalking());
}

TEST_F(CallTest, PlayerBlockedBeforeTheMatchCannotCall) {
    auto &asha = addPlayer(), &ravi = addPlayer();
    ravi.block(asha);
    startMatch();
    pressCallButton(asha);
    EXPECT_FALSE(ravi.panel());

    pauseApp(ravi);
    resumeApp(ravi);
    wait(1);
    EXPECT_EQ(asha.phase(), Calling);
    EXPECT_FALSE(ravi.panel());
    EXPECT_FALSE(ravi.audio->isTalking());
}

TEST_F(CallTest, NoCallToGamesWithoutVoice) {
    auto statusOf = [](Player& player) {
        Game::In in(player.game);
        return int(VoiceController::getVoiceStatus());
    };
    constexpr int LastVersionWithoutCalls = 709;
    for (bool isOldVersion : {false, true}) { // otherwise, the device has no voice calls
        SCOPED_TRACE(isOldVersion);
        players.clear();
        auto &asha = addPlayer(), &ravi = addPlayer(/*hasVoice=*/isOldVersion);
        if (isOldVersion) ravi.game.app->device().versionCode = LastVersionWithoutCalls;
        EXPECT_EQ(statusOf(asha), Ready);
        EXPECT_EQ(statusOf(ravi), isOldVersion ? Ready : NoVoice);
        startMatch();
        EXPECT_EQ(ravi.panel() != nullptr, isOldVersion);
        pressCallButton(asha);
        EXPECT_EQ(asha.phase(), Unavailable);
        EXPECT_THAT(asha.toasts, ElementsAre("VERSION_MISMATCH"));
    }

    // The player can switch voice calls off, and so can the server's configuration.
    auto& asha = players.front();
    Game::In in(asha.game);
    VoicePrefs::IsVoiceChatActiveFromBetOrSetting = false;
    EXPECT_EQ(statusOf(asha), NotReady);
    VoicePrefs::IsVoiceActive = false;
    EXPECT_EQ(statusOf(asha), NoVoice);
}

// The other players in the room see from this who can be called.
TEST_F(CallTest, PrivateRoomStoresWhoCanTalk) {
    for (bool hasVoice : {true, false}) {
        const std::string roomId = hasVoice ? "12345679" : "12345678";
        Game::In in(addPlayer(hasVoice).game);
        privateModeManager().CreateBtn_OnClick({.Selected_BetID = 5, .RoomId = roomId}, {});
        wait(1);
        auto statusOfFirstPlayer = serverValue("lobby/R/" + roomId + "/vc1");
        EXPECT_EQ(statusOfFirstPlayer, hasVoice ? Ready : NoVoice);
    }
}

// The address of a call consists of the match and the team. It has at most 256 characters.
TEST_F(CallTest, TooLongAddressIsRejected) {
    Game::In in(guest());
    CallApp call(app().make<Object>());
    const std::string longestMatch(255, 'x'), tooLongMatch = longestMatch + "x";
    EXPECT_TRUE(call.IsMute()) << "until the player joins a call";
    EXPECT_THROW(call.Join(tooLongMatch, "A", /*isMuted=*/true), std::length_error);
    EXPECT_FALSE(call.isActive());
    call.Join(longestMatch, "A", /*isMuted=*/false);
    EXPECT_FALSE(call.IsMute());
}

} // namespace
