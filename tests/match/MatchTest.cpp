/*
 * Plays real matches in simulated time, with a hand that shoots by touch and runs a frame through
 * its callback whenever it has to wait. Most tests alternate between a shot and the wait for its
 * end, then check the board, the turn or the end of the match. The timer tests swap in a fake HUD,
 * which logs turns and alerts. Seeds are fixed, so a failing run can be repeated.
 */
#include "match/FakeHud.h"
#include "match/PlayedMatch.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// `CanBeLeftAtAnyMoment` picks from these with `seed % 3`. A fourth mode would be left out there
// until that number changes, and with only two the index would run past the end.
constexpr GameModeEnum Modes[] = {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL};

TEST(MatchTest, TwoPeoplePlayToTheEnd) {
    for (auto mode : Modes)
        for (double fps : {20., 60., 120.}) {
            SCOPED_TRACE(testing::Message() << nameOf(mode) << " at " << fps << " frames per second");
            PlayedMatch match(mode, fps);
            Hand hand(match.match(), [&] { match.step(); });
            // The limit of 400 shots turns a match that never ends into a failed check instead of
            // a hanging test. The result of `shoot` is not needed, as a turn may end before the
            // hand can shoot.
            for (int shots = 0; !match.match().isGameOver && shots < 400; ++shots) {
                hand.shoot(hand.easiestShot());
                ASSERT_TRUE(match.waitForEndOfShot());
            }
            EXPECT_TRUE(match.match().isGameOver);
            EXPECT_EQ(match.game.failures(), 0);
        }
}

// After random shots, all tokens must be on the board and must not overlap.
TEST(MatchTest, RandomShotsKeepTheBoardConsistent) {
    constexpr int Shots = 700; // for each game mode
    // A token has the radius 0.17, and the rail is at 2.71. The physics allows an overlap of 0.005.
    constexpr float MaxCoordinate = 2.545f, MinDistance = 0.335f;
    for (auto mode : Modes) {
        SCOPED_TRACE(nameOf(mode));
        Random random(7);
        int shots = 0;
        // `shots` counts across matches: when one is over, the next seed starts another until 700
        // are reached. Odd seeds run at 20 frames per second and even ones at 120. `random` lives
        // outside this loop, so a new match gets new shots and not the same series again.
        for (uint64_t seed = 1; shots < Shots; ++seed) {
            PlayedMatch match(mode, /*fps=*/seed % 2 ? 20 : 120, seed);
            Hand hand(match.match(), [&] { match.step(); });
            for (; !match.match().isGameOver && shots < Shots; ++shots) {
                hand.shoot({.slider = random.between(-1.35, 1.35),
                            .yaw = float(random.between(-180, 180)),
                            .pull = float(random.between(0.3, 1.5))});
                ASSERT_TRUE(match.waitForEndOfShot());
                std::vector<Vec2> tokens;
                for (auto& coin : match.board().coins)
                    if (coin.isCoinActive()) tokens.push_back(coin.position());
                // The rules keep their own record of the tokens, which has to agree with the
                // active ones on the board after each shot.
                ASSERT_EQ(tokens.size(), match.match().rules->match.board.count());
                for (size_t i = 0; i < tokens.size(); ++i) {
                    // A token's centre can be at most 2.71 - 0.17 + 0.005 = 2.545 from the middle
                    // on each axis, and two centres must be at least 2 * 0.17 - 0.005 = 0.335
                    // apart.
                    ASSERT_LT(std::max(std::abs(tokens[i].x), std::abs(tokens[i].z)), MaxCoordinate);
                    for (size_t j = 0; j < i; ++j)
                        ASSERT_GT(distance(tokens[i], tokens[j]), MinDistance) << i << " " << j;
                }
            }
            ASSERT_EQ(match.game.failures(), 0);
        }
    }
}

// --- The timer of a turn

TEST(MatchTest, TimeUpPassesTheTurnOnce) {
    constexpr int First = 0, Second = 2; // seats
    for (double fps : {20., 60., 120.}) {
        SCOPED_TRACE(fps);
        PlayedMatch match(GameModeEnum::BW, fps);
        auto& hud = match.game.make<FakeHud>();
        match.step(25); // of 30 seconds
        EXPECT_FALSE(hud.hasTimeAlert);
        EXPECT_NEAR(hud.timeLeft, 5. / 30, 0.01);
        match.step(1);
        EXPECT_TRUE(hud.hasTimeAlert) << "about 5 seconds before the end";

        // The player is still holding the striker when the turn times out.
        Vec2 striker = match.shooter().striker.position(), finger = striker - Vec2{0, 1};
        match.board().field.touch(Surface::Press, striker.x, striker.z);
        match.board().field.touch(Surface::Move, finger.x, finger.z);
        // This makes 30.5 seconds in all, half a second past the limit, while the finger is still
        // down.
        match.step(4.5);
        EXPECT_EQ(hud.timeUps, 1);
        EXPECT_FALSE(hud.hasTimeAlert);
        match.board().field.touch(Surface::Release, finger.x, finger.z);
        EXPECT_THAT(hud.turns, IsEmpty()) << "the next turn begins after a second";

        match.step(1);
        EXPECT_THAT(hud.turns, ElementsAre(Second));
        match.step(20);
        EXPECT_THAT(hud.turns, ElementsAre(Second));
        EXPECT_EQ(match.match().currentPlayerTurn(), Second);
        // The second turn began at about 31 seconds, so its time is up at about 61 and the next
        // turn starts a second later, before the 63.5 seconds reached here.
        match.step(12); // until the second player's time is up, too
        EXPECT_THAT(hud.turns, ElementsAre(Second, First));
    }
}

TEST(MatchTest, TimerIsPausedDuringAShot) {
    PlayedMatch match;
    auto& hud = match.game.make<FakeHud>();
    // Half a second is left when the hand starts, so a timer that ran on during a longer shot
    // would raise `timeUps`.
    match.step(29.5); // of 30 seconds
    Hand hand(match.match(), [&] { match.step(); });
    ASSERT_TRUE(hand.shoot({.yaw = 90, .pull = 0.5f}));
    ASSERT_TRUE(match.waitForEndOfShot());
    match.step(1);
    EXPECT_EQ(hud.timeUps, 0);
    EXPECT_THAT(hud.turns, ElementsAre(/*seat=*/2)) << "the turn passes after the shot";
}

// --- The queen

TEST(MatchTest, QueenAsksThePlayerOnceToPotHerBeforeTheLastToken) {
    for (bool isComputer : {false, true}) {
        SCOPED_TRACE(isComputer ? "against the computer" : "two people");
        PlayedMatch match(GameModeEnum::BW, /*fps=*/60, /*seed=*/1,
                          isComputer ? GameTypeEnum::COMPUTER : GameTypeEnum::LOCAL);
        // Indexes divisible by 9 stay, such as 0 and 9.
        for (auto& coin : match.board().coins)
            if (coin.coinIndex % 9) coin.disappearCoin(); // leaves a token of each colour, and the queen
        auto& message = match.board().tokenController.queenBubble;
        // Reads the message right at the start of the turn, then lets it run out, so that one seen
        // in the next call cannot be left over from this one.
        auto isAsked = [&](int seat) {
            match.match().startTurn(seat);
            bool isShown = message.shown();
            match.step(2.1);
            EXPECT_FALSE(message.shown()) << "the message disappears after two seconds";
            return isShown;
        };
        EXPECT_EQ(isAsked(2), !isComputer) << "the computer needs no hint";
        EXPECT_EQ(isAsked(0), isComputer) << "the message was already shown if seat 2 is a person";
        EXPECT_FALSE(isAsked(0)) << "only once in a match";
    }
}

// --- Leaving the match

// Whatever the board is doing, leaving must close the match completely, and a new one must work.
TEST(MatchTest, CanBeLeftAtAnyMoment) {
    for (uint64_t seed = 1; seed <= 60; ++seed) {
        SCOPED_TRACE(seed);
        PlayedMatch match(Modes[seed % 3], 60, seed);
        match.game.scenes().add("Elsewhere", [](Object& scene) { scene.make<Object>(); });
        match.step(0.2);
        for (auto& coin : match.board().coins)
            if (coin.coinIndex > 3 && coin.coinIndex != 9)
                coin.disappearCoin(); // so that the match ends soon
        // The tokens were removed directly and not pocketed, so the rules' record is set to what
        // is left: indexes 0 to 3 and 9.
        match.match().rules->match.board = match.board().tokensInPlay();

        // Plays until a random frame, even in the middle of a shot.
        int framesLeft = match.game.random().range(1, 900);
        // Thrown by the hand's callback to get out of `shoot` at whatever point it has reached,
        // and out of the endless loop below. It comes after `step()` has returned, so the app has
        // finished its frame.
        struct Leave {};
        Hand hand(match.match(), [&] {
            match.step();
            if (--framesLeft < 0) throw Leave{};
        });
        try {
            for (;;) {
                if (!match.match().isGameOver) hand.shoot(hand.easiestShot());
                // Keeps frames running after the match is over, so the random moment can also fall
                // into the time after its end.
                hand.wait();
            }
        } catch (Leave) {
        }

        match.game.scenes().load("Elsewhere");
        // Gives delayed actions of the closed match time to run, so that a failure in one of them
        // would show up in the count below.
        match.step(5);
        EXPECT_TRUE(match.game.screens().empty());
        match.game.scenes().load("Game_Local");
        match.step(1);
        EXPECT_EQ(match.game.screens().size(), 2u) << "the board and the HUD";
        EXPECT_EQ(match.game.failures(), 0);
    }
}

} // namespace
