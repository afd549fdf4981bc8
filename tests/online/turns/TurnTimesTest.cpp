#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"
#include "server/World.h"
#include "shell/SceneManager.h"

#include <algorithm>

using testing::IsEmpty;

namespace {

/// An online match between complete games. The server and the games must agree on the times of the turns.
struct TurnTimesTest : World {
    std::vector<Game*> players;

    /// Starts a match of new players, and waits for its first turn.
    void startMatch(int seats = 2) {
        for (auto* game : players) game->app.reset();
        players.clear();
        for (int seat = 0; seat < seats; ++seat) {
            auto* game = players.emplace_back(&guest());
            Game::In in(*game);
            EXPECT_TRUE(
                sceneManager().startMatch({.GameVsType = GameVSTypeEnum(seats), .Selected_BetID = 5}));
        }
        waitForShooter();
    }

    static GameManager& matchOf(Game& game) { return *game.app->find<GameManager>(); }
    static StrikerDragger& shooterOf(Game& game) {
        return *matchOf(game).dragger(matchOf(game).currentPlayerTurn());
    }
    static bool canShoot(Game& game) {
        Game::In in(game);
        return find<GameManager>() && find<MatchLink>()->isOwnTurn() && shooterOf(game).isStrikerRested() &&
               !shooterOf(game).strikerAnim_running();
    }
    /// Waits until a player can shoot, and returns this player.
    Game& waitForShooter() {
        auto canAnyShoot = [this] {
            return std::ranges::any_of(players, [](auto* one) { return canShoot(*one); });
        };
        waitUntil(canAnyShoot);
        return **std::ranges::find_if(players, [](auto* one) { return canShoot(*one); });
    }
    /// Shoots in a random direction.
    void shoot(Game& game) {
        Game::In in(game);
        auto& shooter = shooterOf(game);
        while (shooter.isStrikerBlocked())
            shooter.strikerBaseMover.setDirectValue(float(random.between(-1, 1)));
        shooter.turnTo(BoardSheet::seatYaw(shooter.playerIndex) + float(random.between(-30, 30)));
        shooter.thrust = 2600;
        shooter.isCpu = true; // so that no finger is needed
        shooter.cpuMouseUp();
        shooter.isCpu = false;
    }
    /// Shoots while the device has no reception. So the server gets the shot only when all pieces rest on
    /// this device, and the other players see the shot even later.
    void shootWithoutReception(Game& game, double seconds) {
        game.network.isStalled = true;
        shoot(game);
        wait(seconds);
        game.network.isStalled = false;
    }

    Random random{1};
};

TEST_F(TurnTimesTest, NextShotAfterALateShotIsAccepted) {
    for (int seats : {2, 4})
        for (double stallSeconds : {3, 6, 10}) {
            SCOPED_TRACE(std::to_string(seats) + " players, " + std::to_string(stallSeconds) + " s");
            startMatch(seats);
            // A shot can only be too early if the same player also has the next turn.
            auto* shooter = &waitForShooter();
            for (Game* last = nullptr; shooter != last; shooter = &waitForShooter()) {
                last = shooter;
                shootWithoutReception(*shooter, stallSeconds);
            }
            shoot(*shooter);
            wait(1);
            EXPECT_THAT(serverLog, IsEmpty()) << "the server logs the requests that it refuses";
        }
}

TEST_F(TurnTimesTest, NoDeviceAsksTooEarlyToSkipTheTurnAfterALateShot) {
    startMatch();
    for (int lateShots = 0; lateShots < 4; ++lateShots) {
        shootWithoutReception(waitForShooter(), 6);
        wait(40); // the next player doesn't shoot
    }
    EXPECT_THAT(serverLog, IsEmpty());
}

// An advert or a payment page stops a game, but not the match.
TEST_F(TurnTimesTest, CountdownContinuesDuringAnAdvert) {
    startMatch();
    auto &player = *players[0], &opponent = *players[1];
    auto& advert = player.app->make<Object>();
    player.app->pauseTime(&advert);
    wait(10);
    player.app->resumeTime(&advert);
    wait(0.1);
    constexpr double Rounding = 1; // at the start of a turn, a device subtracts only whole seconds
    EXPECT_NEAR(matchOf(player).timer.timeLeftToPlay, matchOf(opponent).timer.timeLeftToPlay, Rounding);
}

} // namespace
