#include "duel/Duel.h"
#include "match/GameManager.h"
#include "online/link/RealTimeMultiplayer.h"
#include "server/numbers/MatchesData.h"
#include "server/numbers/ServerData.h"
#include "shared/session/LocalStorage.h"

#include <gtest/gtest.h>

namespace {

/// The shooter's device is paused. The server's clock is stopped, so the server never ends the turn.
TEST(SkippedTurnTest, WaitingPlayerSeesAMessageIfNoTurnFollows) {
    constexpr double Frame = 0.05, Patience = 7, AskedAfter = 3;
    for (int protocol : {1, 0}) {
        SCOPED_TRACE(protocol);
        auto data = std::make_shared<ServerData>(ServerData::read("server/data"));
        data->matches->protocol = protocol;
        Duel duel({.seed = 5}, data);
        auto isWaiting = [](AutomaticPlayer& player) {
            App::Enter in(player.app);
            auto* match = find<GameManager>();
            return match && match->currentPlayerTurn() >= 0 && match->timer.timeLeftToPlay > 0 &&
                   match->currentPlayerTurn() != localStorage().online_me_playerIndex;
        };
        AutomaticPlayer* waiting = nullptr;
        for (int frames = 0; !waiting && frames < 5000; ++frames) {
            duel.runFrame();
            for (auto& player : duel.players)
                if (isWaiting(player)) waiting = &player;
        }
        ASSERT_TRUE(waiting);

        App::Enter in(waiting->app);
        auto& match = *find<GameManager>();
        auto& note = find<RealTimeMultiplayer>()->matchMakeToastText;
        int64_t utc = duel.server->now();
        auto wait = [&](double seconds, std::optional<int64_t> serversTime = {}) {
            for (; seconds > 0; seconds -= Frame) {
                waiting->tick(Frame, utc += int64_t(Frame * 1000));
                duel.server->step(serversTime.value_or(utc));
            }
        };
        while (match.timer.timeLeftToPlay > 0) wait(Frame);
        auto stopped = utc;
        wait(AskedAfter + Patience - 1, stopped);
        EXPECT_FALSE(note.shown());
        wait(2, stopped);
        EXPECT_TRUE(note.shown());
        EXPECT_EQ(note.text.term(), "Unable_to_connect_to_Carrom_Server_RealtimeMultiplayer");
        wait(8);
        EXPECT_FALSE(note.shown()) << "the match goes on";
    }
}

} // namespace
