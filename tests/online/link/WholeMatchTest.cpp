#include "backend/cloud/Cloud.h"
#include "duel/Duel.h"
#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"
#include "server/numbers/MatchesData.h"
#include "server/numbers/ServerData.h"
#include "shared/session/LocalStorage.h"

#include <gtest/gtest.h>

namespace {

std::shared_ptr<ServerData> numbers(int protocol = 1) {
    auto data = std::make_shared<ServerData>(ServerData::read("server/data"));
    data->matches->protocol = protocol;
    return data;
}

TEST(WholeMatchTest, AllDevicesAgreeOnTheResultOverBadConnections) {
    uint64_t seed = 0;
    for (int protocol : {1, 0}) {
        auto data = numbers(protocol);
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

TEST(WholeMatchTest, MatchContinuesWhileItsServerIsDown) {
    Duel duel({.seed = 3, .servers = 2}, numbers());
    auto wait = [&](double most, auto isSo) {
        double seconds = 0;
        for (; seconds < most && !isSo(); seconds += 0.05) duel.runFrame();
        return seconds;
    };
    auto all = [&](auto isSo) {
        return std::ranges::all_of(duel.players, [&](auto& player) {
            App::Enter in(player.app);
            return isSo(player);
        });
    };
    wait(60, [&] { return all([](auto& player) { return player.isAtBoard(); }); });
    wait(10, [] { return false; });
    App::Enter in(duel.players.front().app);
    int home = find<ServerConnector>()->shard;
    auto& server = duel.servers.all[size_t(home - 1)];
    ASSERT_EQ(server->connections(), 2u) << "both players connect to the match's server";

    duel.servers.kill(home, 20);
    duel.runFrame();
    auto turn = localStorage().tokensFinalPosition->turnNumber;
    EXPECT_LT(wait(9, [&] { return all([](auto&) { return cloud().session.isConnected(); }); }), 3);
    wait(19, [] { return false; });
    EXPECT_GT(localStorage().tokensFinalPosition->turnNumber, turn);
    wait(3, [] { return false; });
    EXPECT_EQ(server->connections(), 2u) << "both players return when the server is back";
    EXPECT_EQ(duel.play().fault, "");
}

/// Compares the opponent's striker on both devices, frame by frame.
TEST(WholeMatchTest, OpponentsAimIsSmoothAndTheirShotsAreImmediate) {
    for (int protocol : {1, 0}) {
        Duel duel({.seed = 7, .frameSeconds = 1. / 60}, numbers(protocol)); // a match with many turns
        auto strikerOf = [](AutomaticPlayer& player) -> StrikerDragger* {
            App::Enter in(player.app);
            auto* match = find<GameManager>();
            return match && match->currentPlayerTurn() >= 0 ? match->dragger(match->currentPlayerTurn())
                                                            : nullptr;
        };
        auto &first = duel.players.front(), &second = duel.players.back();
        float widest = 0;
        int shots = 0, moved = 0, latest = 0, since = -1;
        Vec2 before;
        for (int frames = 0; frames < 60 * 120 && shots < 6; ++frames) {
            duel.runFrame();
            auto *here = strikerOf(first), *there = strikerOf(second);
            if (!here || !there || here->playerIndex != there->playerIndex) continue;
            App::Enter in(first.app);
            bool isWatched = localStorage().online_me_playerIndex != here->playerIndex;
            if (!isWatched || here->strikerAnim_running()) continue;
            // Counts the frames from the shot on the shooter's device until the other player's device shows
            // the shot.
            if (there->isStrikerRested() == false && since < 0 && here->isStrikerRested()) since = frames;
            if (since >= 0 && !here->isStrikerRested()) {
                latest = std::max(latest, frames - since);
                EXPECT_NEAR(here->thrust, there->thrust, 1);
                ++shots;
                since = -2;
            }
            if (there->isStrikerRested()) since = -1;
            Vec2 now = here->striker.position();
            if (here->isStrikerRested() && since == -1) {
                float step = distance(now, before);
                if (step > 0 && step < 0.5f) widest = std::max(widest, step), ++moved;
            }
            before = now;
        }
        EXPECT_EQ(shots, 6);
        EXPECT_LE(latest, 9) << "frames of a sixtieth of a second: 150 ms";
        EXPECT_GT(moved, 60);
        EXPECT_LT(widest, 0.12f) << "board units per frame";
    }
}

} // namespace
