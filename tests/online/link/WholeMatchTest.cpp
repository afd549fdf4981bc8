#include "backend/cloud/Cloud.h"
#include "duel/Duel.h"
#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"
#include "server/numbers/MatchesData.h"
#include "server/numbers/ServerData.h"
#include "shared/session/LocalStorage.h"

#include <gtest/gtest.h>

namespace {

/// In protocol 1, only the server writes the board after a shot. In the older protocol 0, the shooter's
/// device does this first.
std::shared_ptr<ServerData> serverData(int protocol = 1) {
    auto data = std::make_shared<ServerData>(ServerData::read("server/data"));
    data->matches->protocol = protocol;
    return data;
}

// Bad connections delay and repeat messages, and break off. `fault` says what went wrong in a match: for
// example, that the devices show different results. Both protocols for turns must work.
TEST(WholeMatchTest, AllDevicesAgreeOnTheResultOverBadConnections) {
    uint64_t seed = 0;
    for (int protocol : {1, 0}) {
        auto data = serverData(protocol);
        for (auto variant : {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL})
            for (int seats : {2, 4})
                for (bool isBad : {false, true}) {
                    SCOPED_TRACE(std::string(nameOf(variant)) + " of " + std::to_string(seats) +
                                 ", protocol " + std::to_string(protocol) +
                                 (isBad ? ", over bad connections" : ""));
                    Duel::Options options{.wantedMatch = {.seats = seats, .variant = variant},
                                          .seed = ++seed};
                    if (isBad) options.delayRate = 0.3, options.duplicateRate = 0.1, options.cutSeconds = 8;
                    auto outcome = Duel(options, data).play();
                    EXPECT_EQ(outcome.fault, "");
                    EXPECT_GT(outcome.turns, 2); // strong players sometimes need only four turns
                }
    }
}

// There are two servers. The other one takes over the match until its own server is back.
TEST(WholeMatchTest, MatchContinuesWhileItsServerIsDown) {
    Duel duel({.seed = 3, .servers = 2}, serverData());
    auto wait = [&](double seconds) {
        for (; seconds > 0; seconds -= 0.05) duel.runFrame();
    };
    // Runs the match until `isSo` is true for all players. Returns the seconds until then.
    auto waitForAll = [&](double mostSeconds, auto isSo) {
        auto isSoForAll = [&] {
            return std::ranges::all_of(duel.players, [&](auto& player) {
                App::Enter in(player.app);
                return isSo(player);
            });
        };
        double seconds = 0;
        for (; seconds < mostSeconds && !isSoForAll(); seconds += 0.05) duel.runFrame();
        return seconds;
    };
    waitForAll(60, [](auto& player) { return player.isAtBoard(); });
    wait(10);
    App::Enter in(duel.players.front().app);
    int matchShard = find<ServerConnector>()->shard; // servers are numbered from 1
    auto& matchServer = duel.servers.all[size_t(matchShard - 1)];
    ASSERT_EQ(matchServer->connections(), 2u) << "both players connect to the match's server";

    constexpr double DownSeconds = 20;
    duel.servers.kill(matchShard, DownSeconds);
    duel.runFrame();
    auto turn = localStorage().tokensFinalPosition->turnNumber;
    EXPECT_LT(waitForAll(9, [](auto&) { return cloud().session.isConnected(); }), 3)
        << "the players connect to the other server";
    wait(DownSeconds - 1);
    EXPECT_GT(localStorage().tokensFinalPosition->turnNumber, turn) << "the players have taken further turns";
    wait(3);
    EXPECT_EQ(matchServer->connections(), 2u) << "both players return when the server is back";
    EXPECT_EQ(duel.play().fault, "");
}

// Compares the opponent's striker on both devices, frame by frame.
TEST(WholeMatchTest, OpponentsAimIsSmoothAndTheirShotsAreImmediate) {
    for (int protocol : {1, 0}) {
        Duel duel({.seed = 7, .frameSeconds = 1. / 60}, serverData(protocol)); // a match with many turns
        auto& watcher = duel.players.front();
        auto& shooter = duel.players.back();
        // Returns the striker of the current turn, as this player's device shows it.
        auto strikerOn = [](AutomaticPlayer& player) -> StrikerDragger* {
            App::Enter in(player.app);
            auto* match = find<GameManager>();
            return match && match->currentPlayerTurn() >= 0 ? match->dragger(match->currentPlayerTurn())
                                                            : nullptr;
        };
        enum { Aiming, ShotOnShootersDevice, ShotOnBothDevices } phase = Aiming;
        int shotFrame = 0, shots = 0, longestDelay = 0; // in frames
        int steps = 0;
        float longestStep = 0;
        Vec2 positionBefore;
        for (int frame = 0; frame < 60 * 120 && shots < 6; ++frame) {
            duel.runFrame();
            auto *shown = strikerOn(watcher), *original = strikerOn(shooter);
            if (!shown || !original || shown->playerIndex != original->playerIndex) continue;
            App::Enter in(watcher.app);
            bool isWatchersTurn = localStorage().online_me_playerIndex == shown->playerIndex;
            if (isWatchersTurn || shown->strikerAnim_running()) continue;

            bool isShot = !original->isStrikerRested(), isShotShown = !shown->isStrikerRested();
            if (isShot && !isShotShown && phase == Aiming) {
                phase = ShotOnShootersDevice;
                shotFrame = frame;
            }
            if (isShotShown && phase == ShotOnShootersDevice) {
                phase = ShotOnBothDevices;
                longestDelay = std::max(longestDelay, frame - shotFrame);
                EXPECT_NEAR(shown->thrust, original->thrust, 1);
                ++shots;
            }
            if (!isShot) phase = Aiming;

            Vec2 position = shown->striker.position();
            if (!isShotShown && phase == Aiming) {
                float step = distance(position, positionBefore);
                // In a new turn, the striker jumps to its start position in the middle.
                bool isNewTurn = std::abs(position.x) < 0.001f;
                if (step > 0 && !isNewTurn) longestStep = std::max(longestStep, step), ++steps;
            }
            positionBefore = position;
        }
        EXPECT_EQ(shots, 6);
        EXPECT_LE(longestDelay, 9) << "9 frames are 150 ms";
        EXPECT_GT(steps, 60);
        EXPECT_LT(longestStep, 0.12f) << "board units per frame";
    }
}

} // namespace
