#include "backend/login/SignInWorld.h"

#include "backend/hub/HubPrefs.h"
#include "duel/BadConnection.h"
#include "levels/catalogue/LevelProgress.h"
#include "platform/PreferenceStore.h"
#include "records/UserStats_Node.h"
#include "server/account/OwnedAssets.h"
#include "server/records/Change.h"
#include "shared/prefs/AccountPrefs.h"
namespace {

/// Two devices on which the same player has signed in. The player has played three matches and passed two
/// levels.
struct TwoDevices : SignInWorld {
    TwoDevices() {
        Game::In in(tablet);
        wait(0.5);
        logIn(Asha);
        uid = tablet.uid();
        EXPECT_EQ(phone.uid(), uid);
    }

    static void win(int position, int stars) { LevelProgress::saveWin(position, stars); }
    static void playMatch() {
        ++soloStats().playedCount;
        StorePlayerStats();
        statsSync().updateSoloModeStats();
    }
    static void wear(const char* kind, int id) {
        equippedAssets()[kind] = id;
        statsSync().UpdateAssetsData();
    }
    void startAgain(Game& game) {
        restart(game);
        signIn(game);
    }
    void expectPlayed(std::pair<int, int> matchesAndLevels) {
        EXPECT_EQ(progressOnServer(uid), matchesAndLevels);
        for (auto* game : {&phone, &tablet}) {
            startAgain(*game);
            Game::In in(*game);
            EXPECT_EQ(played(), matchesAndLevels);
        }
        EXPECT_EQ(progressOnServer(uid), matchesAndLevels);
    }

    Game &phone = signedInPlayer(Asha, true), &tablet = device(true);
    std::string uid;
    BadConnection::Faults weather;
};

TEST_F(TwoDevices, ProgressOfBothDevicesIsMerged) {
    {
        Game::In in(phone);
        for (int level = 0; level < 6; ++level) win(level, level ? 1 : 3);
        ++soloStats().total_PowerAim;
        playMatch();
    }
    {
        Game::In in(tablet);
        for (int level = 0; level < 3; ++level) win(level, 2);
        playMatch();
        playMatch();
    }
    wait(1);
    expectPlayed({3 + 1 + 2, 6});
    for (auto* game : {&phone, &tablet}) {
        Game::In in(*game);
        EXPECT_EQ(campaignStats().starList, (std::vector{3, 2, 2, 1, 1, 1}));
        EXPECT_EQ(campaignStats().starCollected, 10);
        EXPECT_EQ(soloStats().total_PowerAim, 1);
    }
    { // A power aim that is used on one device is gone on both.
        Game::In in(phone);
        --soloStats().total_PowerAim;
        playMatch();
        wait(1);
    }
    startAgain(tablet);
    Game::In in(tablet);
    EXPECT_EQ(soloStats().total_PowerAim, 0);
}

TEST_F(TwoDevices, EquippedItemStaysUntilItsKindIsChanged) {
    constexpr int Dazzle = 47, NotHis = 13;
    server->change([&](Change& change) { OwnedAssets::grant(change, uid, Dazzle); });
    {
        Game::In in(phone);
        wear("a4", Dazzle);
        wait(1);
    }
    {
        Game::In in(tablet);
        tablet.connector().isOffline = true;
        wait(1);
        wear("a0", 73);
    }
    startAgain(tablet);
    for (auto* game : {&phone, &tablet}) {
        startAgain(*game);
        Game::In in(*game);
        EXPECT_EQ(equippedAssets(), (TextMap<int>{{"a4", Dazzle}, {"a0", 73}}));
        wear("a1", NotHis);
        wait(1);
        EXPECT_FALSE(equippedAssets().contains("a1"));
    }
}

TEST_F(TwoDevices, ProgressCountsOnceDespiteCutsAndKills) {
    weather.delayRate = 0.3;
    wrapConnection = [&](auto connection) {
        return std::make_unique<BadConnection>(std::move(connection), weather);
    };
    Random random(7);
    int matches = 3, aims = 0;
    std::vector<int> stars(12);
    for (int step = 0; step < 100; ++step) {
        auto& game = random.uniform() < 0.5 ? phone : tablet;
        {
            Game::In in(game);
            int level = int(random.uniform() * 12), won = 1 + int(random.uniform() * 3);
            for (int passed = 0; passed <= level; ++passed)
                stars[size_t(passed)] = std::max(stars[size_t(passed)], passed == level ? won : 1);
            win(level, won);
            ++matches;
            ++aims;
            ++soloStats().total_PowerAim;
            playMatch();
            app().preferences().flush(); // a kill may lose only the last second
        }
        wait(random.uniform() * 0.5);
        double fate = random.uniform();
        if (fate < 0.15) {
            killAndStart(game);
            Game::In in(game);
            accountSession().resumeSignIn();
        } else if (fate < 0.3) {
            game.connector().isOffline = !game.connector().isOffline;
        } else if (fate < 0.4) {
            ++weather.cuts;
        } else if (fate < 0.45) {
            server = makeServer(std::make_unique<MemoryStorage>(shelf));
        }
    }
    weather = {};
    for (auto* game : {&phone, &tablet}) game->connector().isOffline = false;
    wait(40);
    int level = 12;
    while (!stars[size_t(level) - 1]) --level;
    expectPlayed({matches, level});
    Game::In in(phone);
    EXPECT_EQ(soloStats().total_PowerAim, aims);
    stars.resize(size_t(level));
    EXPECT_EQ(campaignStats().starList, stars);
}

TEST_F(TwoDevices, MatchCountsOnceIfTheGameIsKilledDuringTheWrite) {
    for (int frames = 0; frames < 8; ++frames) {
        {
            Game::In in(phone);
            playMatch();
            for (int i = 0; i < frames; ++i) frame();
        }
        killAndStart(phone);
        {
            Game::In in(tablet);
            playMatch();
            wait(1);
        }
        signIn(phone);
        Game::In in(phone);
        EXPECT_EQ(played().first, 3 + 2 * (frames + 1));
        EXPECT_EQ(played(), progressOnServer(uid));
    }
}

TEST_F(TwoDevices, LostProgressIsRestoredFromTheOtherSide) {
    {
        Game::In in(phone);
        win(5, 2);
        playMatch();
        wait(1);
    }
    auto onPhone = [&](const std::function<void()>& forget) {
        {
            Game::In in(phone);
            forget();
        }
        expectPlayed({4, 6});
    };
    onPhone([] { // an older version of the game didn't store these values
        for (auto* common : {&Prefs::SoloInCommon, &Prefs::CampaignInCommon, &Prefs::WornInCommon})
            common->remove();
    });
    onPhone([] { // the stored stats are damaged
        SetPlayerStats({});
        Prefs::PlayerStats.remove();
    });
    onPhone([&] { // the server was restored from an older backup
        setServerValue("default/Y/" + uid + "/s", {{"p", 1}});
        setServerValue("default/Y/" + uid + "/c", nullptr);
        wait(0.1);
        phone.connector().isOffline = true;
        wait(1);
        phone.connector().isOffline = false;
        wait(1);
    });
}

} // namespace
