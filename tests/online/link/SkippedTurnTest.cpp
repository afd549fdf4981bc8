#include "duel/Duel.h"
#include "match/GameManager.h"
#include "online/link/RealTimeMultiplayer.h"
#include "server/numbers/MatchesData.h"
#include "server/numbers/ServerData.h"
#include "shared/session/LocalStorage.h"

#include <gtest/gtest.h>

namespace {

bool isWaitingForOpponent(AutomaticPlayer& player) {
    App::Enter in(player.app);
    auto* match = find<GameManager>();
    return match && match->currentPlayerTurn() >= 0 && match->timer.timeLeftToPlay > 0 &&
           match->currentPlayerTurn() != localStorage().online_me_playerIndex;
}

// The shooter's device is paused, and the server doesn't end the turn, because its clock stands still.
TEST(SkippedTurnTest, WaitingPlayerSeesAMessageIfNoTurnFollows) {
    constexpr double Frame = 0.05;
    for (int protocol : {1, 0}) { // for turns; 0 is the older one
        SCOPED_TRACE(protocol);
        auto data = std::make_shared<ServerData>(ServerData::read("server/data"));
        data->matches->protocol = protocol;
        Duel duel({.seed = 5}, data);
        AutomaticPlayer* waiting = nullptr;
        for (int frames = 0; !waiting && frames < 5000; ++frames) {
            duel.runFrame();
            for (auto& player : duel.players)
                if (isWaitingForOpponent(player)) waiting = &player;
        }
        ASSERT_TRUE(waiting);

        // From now on, only the waiting player's device and the server run.
        App::Enter in(waiting->app);
        auto& match = *find<GameManager>();
        auto& message = find<RealTimeMultiplayer>()->matchMakeToastText;
        int64_t utc = duel.server->now();
        std::optional<int64_t> stoppedServerTime;
        auto wait = [&](double seconds) {
            for (; seconds > 0; seconds -= Frame) {
                waiting->tick(Frame, utc += int64_t(Frame * 1000));
                duel.server->step(stoppedServerTime.value_or(utc));
            }
        };
        while (match.timer.timeLeftToPlay > 0) wait(Frame);

        // The app asks the server to end the turn after 3 seconds, and waits 7 seconds for the next turn.
        stoppedServerTime = utc;
        wait(3 + 7 - 1);
        EXPECT_FALSE(message.shown());
        wait(2);
        EXPECT_TRUE(message.shown());
        EXPECT_EQ(message.text.term(), "Unable_to_connect_to_Carrom_Server_RealtimeMultiplayer");

        stoppedServerTime.reset();
        wait(8);
        EXPECT_FALSE(message.shown()) << "the match goes on";
    }
}

} // namespace
