#include "backend/login/SignInWorld.h"

#include "backend/hub/HubPrefs.h"
#include "backend/hub/UserRecords.h"
#include "drive/BadConnection.h"
#include "levels/catalogue/LevelProgress.h"
#include "levels/map/Levels.h"
#include "platform/PreferenceStore.h"
#include "platform/Scenes.h"
#include "records/AssetConfig.h"
#include "records/UserStats_Node.h"
#include "server/account/OwnedAssets.h"
#include "server/records/Change.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/session/PlayerIdentity.h"
#include "shell/SceneManager.h"
#include "store/SomeAssets.h"

namespace {

/// Two devices on which the same player has signed in. The player has played `PlayedAsGuest` before.
struct TwoDevices : SignInWorld {
    TwoDevices() {
        Game::In in(tablet);
        wait(0.5);
        logIn(Asha);
        uid = tablet.uid();
        EXPECT_EQ(phone.uid(), uid);
    }

    // --- What the player does in the current game

    /// The first level is 0. A win also counts for all levels before, with at least one star each.
    static void winLevel(int level, int stars) { LevelProgress::saveWin(level, stars); }
    /// Plays a match against the computer.
    static void playMatch() {
        ++soloStats().playedCount;
        StorePlayerStats();
        statsSync().updateSoloModeStats();
    }
    static void equip(AssetType type, int id) {
        equippedAssets()[equippedKey(type)] = id;
        statsSync().UpdateAssetsData();
    }

    void restartAndSignIn(Game& game) {
        restart(game);
        signIn(game);
    }
    /// Checks that the server and both devices have this progress, also after a restart of the devices.
    void expectProgress(int matches, int levels) {
        auto expected = matchesAndLevels(matches, levels);
        EXPECT_EQ(progressOnServer(uid), expected);
        for (auto* game : {&phone, &tablet}) {
            restartAndSignIn(*game);
            Game::In in(*game);
            EXPECT_EQ(progress(), expected);
        }
        EXPECT_EQ(progressOnServer(uid), expected);
    }

    static constexpr int EarlierMatches = PlayedAsGuest.first;
    Game &phone = signedInPlayer(Asha, StoresData), &tablet = device(StoresData);
    std::string uid;
    BadConnection::Faults faults;
};

TEST_F(TwoDevices, ProgressOfBothDevicesIsMerged) {
    {
        Game::In in(phone);
        winLevel(/*level=*/0, /*stars=*/3);
        for (int level = 1; level < 6; ++level) winLevel(level, /*stars=*/1);
        ++soloStats().total_PowerAim;
        playMatch();
    }
    {
        Game::In in(tablet);
        for (int level = 0; level < 3; ++level) winLevel(level, /*stars=*/2);
        playMatch();
        playMatch();
    }
    wait(1);
    constexpr int OnPhone = 1, OnTablet = 2;
    expectProgress(EarlierMatches + OnPhone + OnTablet, /*levels=*/6);
    for (auto* game : {&phone, &tablet}) {
        Game::In in(*game);
        EXPECT_EQ(campaignStats().starList, (std::vector{3, 2, 2, 1, 1, 1})) << "the best of each level";
        EXPECT_EQ(campaignStats().starCollected, 3 + 2 + 2 + 1 + 1 + 1);
        EXPECT_EQ(soloStats().total_PowerAim, 1);
    }

    { // A power aim that is used on one device is gone on both.
        Game::In in(phone);
        --soloStats().total_PowerAim;
        playMatch();
        wait(1);
    }
    restartAndSignIn(tablet);
    Game::In in(tablet);
    EXPECT_EQ(soloStats().total_PowerAim, 0);
}

TEST_F(TwoDevices, OpenedMapShowsLevelsWonOnTheOtherDevice) {
    constexpr int NewLevel = PlayedAsGuest.second; // the levels before are already won
    {
        Game::In in(phone);
        winLevel(NewLevel, /*stars=*/3);
        wait(1);
    }
    Game::In in(tablet);
    app().scenes().load(SceneManager::levelSceneName);
    wait(1);
    EXPECT_EQ(levelOnMap(NewLevel)->stars.get(), 3);
}

// A device sends only the kinds of items that were changed on it.
TEST_F(TwoDevices, EquippedItemStaysUntilItsKindIsChanged) {
    using enum AssetType;
    constexpr int OwnFrame = 47, DefaultStriker = 73, NotOwnedTheme = 13;
    server->change([&](Change& change) { OwnedAssets::grant(change, uid, OwnFrame); });
    {
        Game::In in(phone);
        equip(FRAME, OwnFrame);
        wait(1);
    }
    {
        Game::In in(tablet);
        tablet.connector().isOffline = true;
        wait(1);
        equip(STRIKER, DefaultStriker);
    }
    restartAndSignIn(tablet);
    for (auto* game : {&phone, &tablet}) {
        restartAndSignIn(*game);
        Game::In in(*game);
        EXPECT_EQ(equippedAssets(),
                  (TextMap<int>{{equippedKey(FRAME), OwnFrame}, {equippedKey(STRIKER), DefaultStriker}}));
        equip(THEME, NotOwnedTheme);
        wait(1);
        EXPECT_FALSE(equippedAssets().contains(equippedKey(THEME))) << "the server refuses it";
    }
}

TEST_F(TwoDevices, ItemThatWasEquippedLastCounts) {
    const auto Striker = equippedKey(AssetType::STRIKER);
    using namespace SomeAssets;
    for (int striker : {Casino, Maze, Crown})
        server->change([&](Change& change) { OwnedAssets::grant(change, uid, striker); });
    auto equipOn = [](Game& game, int striker) {
        Game::In in(game);
        equip(AssetType::STRIKER, striker);
    };
    auto expectOnBoth = [&](int striker) {
        for (auto* game : {&phone, &tablet}) {
            Game::In in(*game);
            EXPECT_EQ(equippedAssets(), (TextMap<int>{{Striker, striker}}));
        }
    };
    equipOn(phone, Casino);
    wait(1);
    expectOnBoth(Casino);

    // The server gets the tablet's new striker only after a newer change on the phone.
    for (auto [isStalled, newStriker] : {std::pair{true, Crown}, {false, Casino}}) {
        SCOPED_TRACE(isStalled);
        (isStalled ? tablet.network.isStalled : tablet.connector().isOffline) = true;
        wait(1);
        equipOn(tablet, Maze);
        wait(1);
        equipOn(phone, newStriker);
        wait(15);
        tablet.network.isStalled = tablet.connector().isOffline = false;
        wait(10);
        expectOnBoth(newStriker);
    }
}

TEST_F(TwoDevices, ProfileFollowsTheOtherDevice) {
    auto nameAndAvatar = [](Game& game) {
        Game::In in(game);
        return PlayerIdentity::MyName() + " " + PlayerIdentity::PlayerAvatarId();
    };
    auto save = [](Game& game, const char* name, const char* avatar) {
        Game::In in(game);
        Replies<bool> isSaved;
        updateUserInfo(name, avatar, PlayerIdentity::PlayerCountry(), isSaved);
        return isSaved;
    };
    save(phone, "Queen", "5");
    wait(1);
    EXPECT_EQ(nameAndAvatar(tablet), "Queen 5");

    // The player saves on the tablet, but nothing arrives. So they change the profile on the phone.
    for (bool isStalled : {true, false}) {
        SCOPED_TRACE(isStalled);
        (isStalled ? tablet.network.isStalled : tablet.connector().isOffline) = true;
        wait(1);
        auto lateSave = save(tablet, "Late", "7");
        wait(1);
        auto* newName = isStalled ? "King" : "Asha";
        save(phone, newName, "8");
        wait(15);
        tablet.network.isStalled = tablet.connector().isOffline = false;
        wait(10);
        EXPECT_EQ(*lateSave.all, std::vector{false});
        for (auto* game : {&phone, &tablet}) EXPECT_EQ(nameAndAvatar(*game), newName + std::string(" 8"));
    }

    // A device sends only what was changed on it.
    tablet.network.latency = 1;
    save(phone, "Rani", "8");
    save(tablet, "Asha", "9");
    wait(8);
    for (auto* game : {&phone, &tablet}) EXPECT_EQ(nameAndAvatar(*game), "Rani 9");
}

/// The player plays on both devices at random, while connections are lost, and games and servers are killed.
TEST_F(TwoDevices, ProgressCountsOnceDespiteCutsAndKills) {
    faults.delayRate = 0.3;
    wrapConnection = [&](auto connection) {
        return std::make_unique<BadConnection>(std::move(connection), faults);
    };
    Random random(7);
    constexpr int Levels = 12;
    int matches = EarlierMatches, powerAims = 0;
    std::vector<int> bestStars(Levels); // 0 for a level that the player hasn't reached
    for (int step = 0; step < 100; ++step) {
        auto& game = random.uniform() < 0.5 ? phone : tablet;
        {
            Game::In in(game);
            int level = int(random.uniform() * Levels), stars = 1 + int(random.uniform() * 3);
            // A win also counts for all levels before, with at least one star each.
            for (int passed = 0; passed <= level; ++passed) {
                auto& best = bestStars[size_t(passed)];
                best = std::max(best, passed == level ? stars : 1);
            }
            winLevel(level, stars);
            ++matches;
            ++powerAims;
            ++soloStats().total_PowerAim;
            playMatch();
            app().preferences().flush(); // a kill may lose only the last second
        }
        wait(random.uniform() * 0.5);

        double fault = random.uniform();
        if (fault < 0.15) {
            killAndStart(game);
            Game::In in(game);
            accountSession().resumeSignIn();
        } else if (fault < 0.3) {
            game.connector().isOffline = !game.connector().isOffline;
        } else if (fault < 0.4) {
            ++faults.cuts;
        } else if (fault < 0.45) {
            server = makeServer(std::make_unique<MemoryStorage>(database));
        }
    }

    // Both devices get a good connection again.
    faults = {};
    for (auto* game : {&phone, &tablet}) game->connector().isOffline = false;
    wait(40);
    while (!bestStars.back()) bestStars.pop_back();
    expectProgress(matches, /*levels=*/int(bestStars.size()));
    Game::In in(phone);
    EXPECT_EQ(soloStats().total_PowerAim, powerAims);
    EXPECT_EQ(campaignStats().starList, bestStars);
}

TEST_F(TwoDevices, MatchCountsOnceIfTheGameIsKilledDuringTheWrite) {
    int matches = EarlierMatches;
    for (int framesUntilKill = 0; framesUntilKill < 8; ++framesUntilKill) {
        {
            Game::In in(phone);
            playMatch();
            for (int i = 0; i < framesUntilKill; ++i) frame();
        }
        killAndStart(phone);
        {
            Game::In in(tablet);
            playMatch();
            wait(1);
        }
        matches += 2; // one on each device
        signIn(phone);
        Game::In in(phone);
        EXPECT_EQ(progress().first, matches);
        EXPECT_EQ(progress(), progressOnServer(uid));
    }
}

TEST_F(TwoDevices, LostProgressIsRestoredFromTheOtherSide) {
    {
        Game::In in(phone);
        winLevel(/*level=*/5, /*stars=*/2); // the sixth level
        playMatch();
        wait(1);
    }
    auto expectRestored = [&](const std::function<void()>& loseProgress) {
        {
            Game::In in(phone);
            loseProgress();
        }
        expectProgress(EarlierMatches + 1, /*levels=*/6);
    };
    expectRestored([] { // an older version of the game didn't store these values
        for (auto* common : {&Prefs::SoloInCommon, &Prefs::CampaignInCommon, &Prefs::WornInCommon})
            common->remove();
    });
    expectRestored([] { // the stored stats are damaged
        SetPlayerStats({});
        Prefs::PlayerStats.remove();
    });
    expectRestored([&] { // the server was restored from an older backup
        setServerValue("default/Y/" + uid + "/s", recordJson(SoloStats_Node{.playedCount = 1}));
        setServerValue("default/Y/" + uid + "/c", nullptr); // the campaign
        wait(0.1);
        phone.connector().isOffline = true;
        wait(1);
        phone.connector().isOffline = false;
        wait(1);
    });
}

} // namespace
