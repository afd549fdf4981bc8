#include "backend/claims/ForgetRequests.h"
#include "backend/login/SignInWorld.h"
#include "match/aim/PendingPowerUps.h"
#include "rewards/spins/DailySpinManager.h"
#include "server/numbers/ConfiguredData.h"

namespace {

/// Two devices on which the same player has signed in.
struct ClaimsOfTwoDevices : SignInWorld {
    static constexpr int SpinCoins = 1000, PowerAimGems = 2, SpinsAtStart = 10'000, GemsAtStart = 10'000;

    ClaimsOfTwoDevices() {
        data->configured->bData.bumperRewards = {SpinCoins};
        Game::In in(tablet);
        wait(0.5);
        logIn(Asha);
        uid = tablet.uid();
        EXPECT_EQ(phone.uid(), uid);
        setGemsOnServer(uid, GemsAtStart);
        setServerValue("default/Y/" + uid + "/m/pa", 0); // no free power aims
        setServerValue(spinsPath(), SpinsAtStart);
    }
    std::string spinsPath() const { return "economy/S/" + uid + "/b/ba"; }

    Game &phone = signedInPlayer(Asha, StoresData), &tablet = device(StoresData);
    std::string uid;
};

/// The player earns and spends on both devices, while connections are lost, and games and servers are killed.
TEST_F(ClaimsOfTwoDevices, EachIsProcessedOnceDespiteCutsAndKills) {
    auto coinsAtStart = coinsOnServer(uid);
    Random random(7);
    int spins = 0, powerAims = 0;
    for (int step = 0; step < 100; ++step) {
        bool isBoth = random.uniform() < 0.3; // at the same time
        for (auto* game : {&phone, &tablet}) {
            if (!isBoth && random.uniform() < 0.5) continue;
            Game::In in(*game);
            dailySpins().claimBumperBoxBonus({});
            ++spins;
            constexpr int FirstPrice = 0;
            PendingPowerUps::ApplyPowerUp(FirstPrice);
            ++powerAims;
        }
        wait(random.uniform() * 0.5);

        auto& game = random.uniform() < 0.5 ? phone : tablet;
        game.network.latency = random.uniform() * 0.5;
        double fault = random.uniform();
        if (fault < 0.15) {
            killAndStart(game);
            Game::In in(game);
            accountSession().resumeSignIn();
        } else if (fault < 0.25) {
            game.connector().isOffline = !game.connector().isOffline;
        } else if (fault < 0.4) {
            ++game.network.cuts;
        } else if (fault < 0.45) {
            server = makeServer(std::make_unique<MemoryStorage>(database));
        } else if (fault < 0.55) {
            ++game.network.cuts;
            forgetRequests(*this);
        }
    }

    for (auto* game : {&phone, &tablet}) {
        game->network.latency = 0;
        game->connector().isOffline = false;
    }
    wait(60);
    EXPECT_EQ(serverValue(spinsPath()), SpinsAtStart - spins);
    EXPECT_EQ(coinsOnServer(uid) - coinsAtStart, spins * SpinCoins);
    EXPECT_EQ(GemsAtStart - gemsOnServer(uid), powerAims * PowerAimGems);
}

// The player has earned several rewards as a guest, and signs in to another account before they are paid. The
// server answers the first claim during the sign-in, so the game sends the next one.
TEST_F(ClaimsOfTwoDevices, RewardsOfAGuestAreNotPaidToAnotherAccount) {
    std::string token;
    {
        Game::In in(phone);
        token = facebook().accessToken();
    }
    auto coinsBefore = coinsOnServer(uid);
    auto& guestDevice = guest();
    Game::In in(guestDevice);
    guestDevice.network.latency = 0.3;
    for (int videos = 0; videos < 3; ++videos) DailySpinManager::claimWithoutWheel();
    wait(0.1);
    cloud().auth.signIn({AuthUser::SocialNetwork, token}, {});
    wait(5);
    EXPECT_EQ(guestDevice.uid(), uid);
    EXPECT_EQ(coinsOnServer(uid), coinsBefore);
}

} // namespace
