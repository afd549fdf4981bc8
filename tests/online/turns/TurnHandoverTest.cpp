#include "online/turns/TurnHandover.h"

#include <gtest/gtest.h>

#include <functional>

namespace {

/// Fixture for the device of one player in an online match. Tests pass steps of the match to the device, and
/// check which actions it returns.
struct TurnHandoverTest : testing::Test {
    static constexpr const char *Me = "i", *Opponent = "j"; ///< letters of their seats

    using Step = std::function<TurnActions(TurnHandover&)>;

    // Steps in which a record arrives from the server. Each record has the turn's number and its shooter.

    static Step board(int turn, const char* shooter, bool isAfterTimeout = false) {
        return [=](TurnHandover& device) {
            return device.receiveBoard(
                {.turnNumber = turn, .shooter = shooter, .timeRanOut = isAfterTimeout ? "1" : "0"});
        };
    }
    static Step finalBoard(int turn) { return board(turn, ""); }
    static constexpr bool AfterTimeout = true;
    /// Arrives while the server skips a turn.
    static Step skippingBoard() { return board(-2, "-"); }
    static Step aim(int turn, const char* shooter, bool isShot = false) {
        return [=](TurnHandover& device) {
            return device.receiveMove({.turnNumber = turn, .shooter = shooter, .iF = isShot});
        };
    }
    static Step shot(int turn, const char* shooter) { return aim(turn, shooter, /*isShot=*/true); }

    // Steps on the device itself

    static inline const Step TokensRest = &TurnHandover::startNextTurn;
    static inline const Step StrikerReady = &TurnHandover::strikerIsReady;
    static inline const Step Aim = [](TurnHandover& device) { return device.updateAim({}, 0, 0); };
    static inline const Step Shoot = [](TurnHandover& device) { return device.fireShot({}); };
    static Step shotRejected(int turn) {
        return [=](TurnHandover& device) { return device.shotRejected(turn); };
    }
    static inline const Step ShotOver = &TurnHandover::shotIsOver;
    static inline const Step TimeOver = &TurnHandover::turnTimedOut;
    static inline const Step BoardOverdue = &TurnHandover::boardIsOverdue;

    /// A turn begins without a delay: its board arrives, the tokens rest, and the striker is ready.
    static Step turn(int number, const char* shooter) {
        return [=](TurnHandover& device) {
            TurnActions actions;
            for (auto& step : {board(number, shooter), TokensRest, StrikerReady})
                for (auto& action : step(device)) actions.push_back(action);
            return actions;
        };
    }

    /// Returns the actions of a new device during these steps, without those that only control clocks.
    static std::vector<std::string> actionsDuring(const std::vector<Step>& steps) {
        TurnHandover device{Me};
        std::vector<std::string> actions;
        for (auto& step : steps)
            for (auto& action : step(device))
                if (auto text = std::visit([](auto& it) { return describe(it); }, action); !text.empty())
                    actions.push_back(text);
        return actions;
    }
    static std::string whose(const std::string& seat) { return seat == Me ? "own " : "opponent's "; }
    static std::string describe(const TurnAction::StartTurn& it) {
        return "start turn " + std::to_string(it.record.turnNumber) + (it.cancelsShot ? ", cancel shot" : "");
    }
    static std::string describe(const TurnAction::ShowFinalBoard&) { return "show final board"; }
    static std::string describe(const TurnAction::ShowAim&) { return "show aim"; }
    static std::string describe(const TurnAction::ReplayShot& it) {
        return "replay shot " + std::to_string(it.shot.turnNumber);
    }
    static std::string describe(const TurnAction::SendAim&) { return "send aim"; }
    static std::string describe(const TurnAction::SendShot& it) {
        return "send shot " + std::to_string(it.shot.turnNumber);
    }
    static std::string describe(const TurnAction::SendBoard& it) {
        return "send " + whose(it.shooter) + "board " + std::to_string(it.counter) +
               (it.isFallback ? " as fallback" : "");
    }
    static std::string describe(const TurnAction::SendSkip& it) {
        return "report " + whose(it.seat) + "timeout in turn " + std::to_string(it.counter);
    }
    static std::string describe(const TurnAction::StartTimer&) { return ""; }
    static std::string describe(const TurnAction::StopTimer&) { return ""; }
    static std::string describe(const TurnAction::SetBoardTimeout&) { return ""; }
};

// Records can arrive late, twice or in another order. Each turn must still start once, with at most one shot.
// A turn starts when its board has arrived and the tokens rest. Its shot is replayed when the striker is
// ready.
TEST_F(TurnHandoverTest, EachOrderOfEventsLeadsToTheRightActions) {
    const struct {
        const char* what;
        std::vector<Step> steps;
        std::vector<std::string> actions;
    } cases[] = {
        {"a turn of the player, then a turn of the opponent",
         {turn(0, Me), Aim, Shoot, ShotOver, turn(1, Opponent), aim(1, Opponent), shot(1, Opponent),
          board(2, Me), TokensRest},
         {"start turn 0", "send aim", "send shot 0", "send own board 0", "start turn 1", "show aim",
          "replay shot 1", "start turn 2"}},

        {"records arrive twice, and an aim after its shot",
         {turn(0, Opponent), shot(0, Opponent), shot(0, Opponent), aim(0, Opponent), board(0, Opponent)},
         {"start turn 0", "replay shot 0"}},
        {"records of an earlier turn arrive late",
         {turn(2, Opponent), board(1, Me), TokensRest, shot(1, Me), aim(1, Me)},
         {"start turn 2"}},
        {"the shot arrives before the striker is ready",
         {board(0, Opponent), TokensRest, shot(0, Opponent), StrikerReady},
         {"start turn 0", "replay shot 0"}},
        {"the shot arrives before its turn",
         {shot(0, Opponent), turn(0, Opponent)},
         {"start turn 0", "replay shot 0"}},
        {"the aim arrives before its turn",
         {aim(0, Opponent), turn(0, Opponent)},
         {"start turn 0", "show aim"}},
        {"the boards of two turns arrive while tokens still move",
         {turn(0, Opponent), shot(0, Opponent), board(1, Me), board(2, Opponent), TokensRest},
         {"start turn 0", "replay shot 0", "start turn 2"}},
        {"the next board arrives before the striker is ready for the received shot",
         {board(0, Opponent), TokensRest, shot(0, Opponent), board(1, Me), StrikerReady, TokensRest},
         {"start turn 0", "start turn 1"}},

        {"the device receives its own records, and the player shoots twice",
         {turn(0, Me), Aim, aim(0, Me), Shoot, shot(0, Me), Shoot, Aim},
         {"start turn 0", "send aim", "send shot 0"}},
        {"the player shoots in the opponent's turn",
         {turn(0, Opponent), Aim, Shoot, ShotOver},
         {"start turn 0"}},
        {"the next board arrives before the player's own shot is over",
         {turn(0, Me), Shoot, board(1, Opponent), ShotOver, TokensRest},
         {"start turn 0", "send shot 0", "start turn 1"}},
        {"the app was restarted after the player's shot, and shows the shot again",
         {board(4, Me), shot(4, Me), TokensRest, StrikerReady, Shoot, ShotOver},
         {"start turn 4", "replay shot 4"}},

        {"the opponent doesn't shoot in time",
         {turn(3, Opponent), TimeOver, board(4, Me, AfterTimeout), StrikerReady},
         {"start turn 3", "report opponent's timeout in turn 3", "start turn 4, cancel shot"}},
        {"the opponent has shot in time, so there is no timeout, but the striker isn't ready here",
         {board(3, Opponent), TokensRest, shot(3, Opponent), TimeOver},
         {"start turn 3"}},
        {"the player has shot, but the server has counted a timeout",
         {turn(3, Me), Shoot, TimeOver, board(4, Opponent, AfterTimeout)},
         {"start turn 3", "send shot 3", "start turn 4, cancel shot"}},
        {"the server rejects the player's shot, so the player shoots again",
         {turn(3, Me), Shoot, shotRejected(3), StrikerReady, Shoot, ShotOver},
         {"start turn 3", "send shot 3", "start turn 3, cancel shot", "send shot 3", "send own board 3"}},
        {"the rejection arrives after the next turn",
         {turn(3, Me), Shoot, board(4, Me, AfterTimeout), Shoot, shotRejected(3)},
         {"start turn 3", "send shot 3", "start turn 4, cancel shot", "send shot 4"}},
        {"a shot arrives after its turn was skipped",
         {turn(3, Opponent), skippingBoard(), shot(3, Opponent), Aim, board(4, Me), TokensRest},
         {"start turn 3", "start turn 4"}},

        {"the opponent's device sends no board after its shot",
         {turn(3, Opponent), shot(3, Opponent), BoardOverdue},
         {"start turn 3", "replay shot 3", "send opponent's board 3 as fallback"}},
        {"the opponent's device has sent the board in time",
         {turn(3, Opponent), shot(3, Opponent), board(4, Me), BoardOverdue, TokensRest, BoardOverdue},
         {"start turn 3", "replay shot 3", "start turn 4"}},

        {"nothing happens after the end of the match",
         {turn(8, Me), Shoot, ShotOver, finalBoard(9), TokensRest, Aim, Shoot, TimeOver, shot(9, Opponent)},
         {"start turn 8", "send shot 8", "send own board 8", "show final board"}},
    };
    for (auto& c : cases) EXPECT_EQ(actionsDuring(c.steps), c.actions) << c.what;
}

// While the player moves the striker, the aim changes in each frame. The opponent needs only some of these
// aims, but always the last one.
TEST_F(TurnHandoverTest, AimsAreRateLimitedButTheLastAimIsSent) {
    constexpr double Interval = 0.2; // minimum seconds between two aims
    TurnHandover device{Me};
    turn(0, Me)(device);
    EXPECT_EQ(device.updateAim({.slider = 1}, 10, Interval).size(), 1) << "the first aim is sent at once";
    EXPECT_EQ(device.updateAim({.slider = 2}, 10.1, Interval).size(), 0);
    EXPECT_EQ(device.updateAim({.slider = 3}, 10.15, Interval).size(), 0);
    EXPECT_EQ(device.sendPendingAim(10.19, Interval).size(), 0);

    auto actions = device.sendPendingAim(10.21, Interval);
    ASSERT_EQ(actions.size(), 1);
    EXPECT_EQ(std::get<TurnAction::SendAim>(actions[0]).aim.slider, 3);
    EXPECT_EQ(device.sendPendingAim(11, Interval).size(), 0) << "it was sent already";
}

} // namespace
