#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"
#include "server/World.h"
#include "shell/SceneManager.h"

using testing::IsEmpty;

namespace {

/// Two players in an online match, each with a complete game. The server and the games must agree on the
/// times of the turns.
struct TurnTimesTest : World {
    Game& addPlayer() {
        auto& game = guest();
        Game::In in(game);
        EXPECT_TRUE(sceneManager().startMatch({.Selected_BetID = 5}));
        return game;
    }
    Game &player = addPlayer(), &opponent = addPlayer();

    static GameManager& matchOf(Game& game) { return *game.app->find<GameManager>(); }
    static StrikerDragger& shooterOf(Game& game) {
        return *matchOf(game).dragger(matchOf(game).currentPlayerTurn());
    }
    static bool canShoot(Game& game) {
        Game::In in(game);
        return find<GameManager>() && find<MatchLink>()->isOwnTurn() && shooterOf(game).isStrikerRested() &&
               !shooterOf(game).strikerAnim_running();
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
    /// this device, and the opponent sees the shot even later.
    void shootWithoutReception(Game& game) {
        game.network.isStalled = true;
        shoot(game);
        wait(6);
        game.network.isStalled = false;
    }
    /// Waits until this player can shoot. The other one shoots at once.
    void waitForTurn(Game& game) {
        auto& other = &game == &player ? opponent : player;
        waitUntil([&] {
            if (canShoot(other)) shoot(other);
            return canShoot(game);
        });
    }

    Random random{1};
};

TEST_F(TurnTimesTest, NextShotAfterALateShotIsAccepted) {
    for (int nextShots = 0; nextShots < 3;) {
        waitForTurn(player);
        shootWithoutReception(player);
        waitUntil([&] { return canShoot(player) || canShoot(opponent); });
        if (!canShoot(player)) continue; // only a player who has the next turn, too, could shoot too early
        shoot(player);
        ++nextShots;
    }
    wait(1);
    EXPECT_THAT(serverLog, IsEmpty()) << "the server logs the requests that it refuses";
}

TEST_F(TurnTimesTest, NoDeviceAsksTooEarlyToSkipTheTurnAfterALateShot) {
    for (int lateShots = 0; lateShots < 4; ++lateShots) {
        waitForTurn(player);
        shootWithoutReception(player);
        wait(40); // the next player doesn't shoot
    }
    EXPECT_THAT(serverLog, IsEmpty());
}

// An advert or a payment page stops a game, but not the match.
TEST_F(TurnTimesTest, CountdownContinuesDuringAnAdvert) {
    waitUntil([&] { return canShoot(player) || canShoot(opponent); });
    auto& advert = player.app->make<Object>();
    player.app->pauseTime(&advert);
    wait(10);
    player.app->resumeTime(&advert);
    wait(0.1);
    constexpr double Rounding = 1; // at the start of a turn, a device subtracts only whole seconds
    EXPECT_NEAR(matchOf(player).timer.timeLeftToPlay, matchOf(opponent).timer.timeLeftToPlay, Rounding);
}

} // namespace
