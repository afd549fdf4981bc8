#include "backend/cloud/Cloud.h"
#include "backend/cloud/Snapshot.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/StatsSync.h"
#include "records/ChallengeStats_Node.h"
#include "records/MultiplayerStats_Node.h"
#include "server/World.h"
#include "server/records/Change.h"
#include "server/storage/SqliteStorage.h"
#include "shared/services/Backend.h"
#include "shared/session/PlayerStats.h"
#include "shell/popups/PopupUi.h"

#include <csignal>
#include <fstream>
#include <sys/resource.h>

namespace fs = std::filesystem;
using testing::HasSubstr;

namespace {

std::string bytesOf(const fs::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

void write(const fs::path& file, const std::string& bytes) { std::ofstream(file, std::ios::binary) << bytes; }

TEST(SqliteStorage, CommitIsAtomicAndChecksTheVersions) {
    ScratchFolder folder;
    {
        SqliteStorage storage({folder.path});
        auto commit = [&](Storage::Commit commit) {
            storage.commit(std::move(commit));
            storage.awaitAllResults();
            return storage.takeResults().value().committed.value();
        };
        EXPECT_TRUE(commit({{{{"a", "1", 1, 500}, 0}, {{"b", "2", 1}, 0}}, {{"rows", "one"}}, 77}));
        EXPECT_FALSE(commit({{{{"a", "3", 2}, 1}, {{"b", "4", 1}, 0}}, {{"rows", "two"}}, 88}));
        EXPECT_FALSE(commit({{{{"a", "", 0}, 9}}}));
        EXPECT_TRUE(commit({{{{"b", "", 0}, 1}}, {}, 99}));
    }
    SqliteStorage storage({folder.path});
    storage.load("a");
    storage.load("b");
    storage.awaitAllResults();
    auto news = storage.takeResults().value();
    EXPECT_EQ(news.opened.value().serverTime, 99);
    EXPECT_EQ(news.opened.value().deadlines.at(0).deadline, 500);
    EXPECT_EQ(news.loaded.at(0).text + "," + news.loaded.at(1).text, "1,");
    EXPECT_EQ(bytesOf(folder.path / "logs/rows.jsonl"), "one\n");
}

/// One run of a game with its server in the same process.
struct OwnGame {
    explicit OwnGame(const fs::path& folder, bool waitsForStorage = true)
        : game({.data = folder, .assets = "assets", .utc = utc, .log = [](auto) {}}) {
        installGame(game);
        installServer(game, "server/data", waitsForStorage);
        accountSession().resumeSignIn();
    }
    OwnGame& wait(double seconds) {
        for (; seconds > 0; seconds -= 0.05) game.tick(0.05, utc += 50);
        return *this;
    }
    Server& server() { return *find<LocalConnector>()->server(); }
    int64_t coins() { return onlineStats().totalCoins; }
    std::string notice() {
        for (auto* screen : game.screens())
            if (auto* popup = dynamic_cast<PopupUi*>(screen)) return popup->message.text();
        return "";
    }

    int64_t utc = 1767225600000;
    App game;
    App::Enter in{game};
};

struct Damage : testing::Test {
    Damage() {
        OwnGame run(folder.path);
        run.wait(1);
        uid = hub().getCurrentUserId();
        run.server().change([&](Change& change) { change.set({"default", "Y", uid, "m", "c"}, 31337); });
        campaignStats().level = 12;
        StorePlayerStats();
        statsSync().updateChallengeModeStats();
    }

    ScratchFolder folder;
    const fs::path file = folder.path / "server/server.db", copy = folder.path / "server/server.good.db";
    std::string uid;
};

TEST_F(Damage, GameRestoresTheLastGoodCopyOfADamagedDatabase) {
    auto changed = [](std::string bytes) { return bytes.replace(bytes.find("31337"), 1, "9"); };
    const std::function<std::string(std::string)> damages[] = {
        changed,
        [](auto) { return ""; },
        [](auto bytes) { return bytes.substr(0, bytes.size() / 2); },
        [](auto bytes) { return bytes.replace(0, 16, 16, '?'); },
        // Clears the disk sector that contains the player's coins.
        [](auto bytes) { return bytes.replace(bytes.find("31337") / 512 * 512, 512, 512, '\0'); },
        // Damages the database's index, so that it no longer leads to the account's record.
        [key = "default/Y/" + uid](auto bytes) {
            for (auto at = bytes.find(key); at != bytes.npos; at = bytes.find(key, at + 1))
                if (bytes[at + key.size()] != '{') bytes[at] = 'D';
            return bytes;
        },
    };
    for (int count = 1; auto& damage : damages) {
        SCOPED_TRACE(count);
        auto damaged = damage(bytesOf(file));
        write(file, damaged);
        EXPECT_THAT(SqliteStorage({file.parent_path()}).refusal(), HasSubstr(file.string() + " is damaged"));
        EXPECT_TRUE(bytesOf(file) == damaged);

        OwnGame run(folder.path);
        EXPECT_THAT(run.wait(1).notice(), HasSubstr("last good copy"));
        EXPECT_EQ(hub().getCurrentUserId(), uid);
        EXPECT_EQ(run.coins(), 31337);
        EXPECT_TRUE(bytesOf(file.string() + ".damaged" + std::to_string(count++)) == damaged);
    }
    EXPECT_EQ(OwnGame(folder.path).wait(1).notice(), "");

    fs::remove(file);
    EXPECT_EQ(OwnGame(folder.path).wait(1).coins(), 31337);
}

TEST_F(Damage, NewAccountGetsTheProgressIfThereIsNoGoodCopy) {
    write(file, "rubbish");
    write(copy, "more rubbish");
    OwnGame run(folder.path);
    EXPECT_THAT(run.wait(2).notice(), HasSubstr("could not be restored"));
    EXPECT_TRUE(hub().isUserGuestLoggedIn());
    EXPECT_EQ(run.server().read({"default", "Y", hub().getCurrentUserId(), "c", "l"}), 12);
    EXPECT_EQ(bytesOf(file.string() + ".damaged1"), "rubbish");
    EXPECT_EQ(bytesOf(copy.string() + ".damaged1"), "more rubbish");
}

TEST(OwnServer, TimePassesWithoutTheGameAlsoAfterAWrongClock) {
    constexpr int64_t Hour = 3'600'000;
    ScratchFolder folder;
    int64_t reached = 0;
    auto expectPassed = [&](OwnGame& run, int hours) {
        run.wait(1);
        EXPECT_NEAR(double(run.server().now() - std::exchange(reached, run.server().now())) / Hour, hours,
                    0.01);
    };
    auto runAt = [&](int hour, int hoursPassed) {
        OwnGame run(folder.path);
        run.utc += hour * Hour;
        expectPassed(run, hoursPassed);
    };
    {
        OwnGame run(folder.path);
        run.utc += 24 * Hour;
        run.wait(1);
        reached = run.server().now();
    }
    runAt(1, 1); // the clock is correct again, but the server's time is a day ahead
    runAt(9, 8);
    runAt(60, 27); // the clock has passed the server's time
    OwnGame run(folder.path);
    run.utc += 60 * Hour;
    expectPassed(run, 0);
    run.utc -= 5 * Hour; // the clock is set back while the game runs
    expectPassed(run, 0);
    run.utc += 8 * Hour; // the game was paused
    expectPassed(run, 3);
}

/// A new player starts the game each morning and evening of a week. At one start, the device's clock is
/// wrong, by mistake or to get more gifts.
TEST(OwnServer, WrongClockNeitherTakesNorBringsWelcomeGifts) {
    constexpr int64_t Hour = 3'600'000;
    constexpr int ThirdEvening = 5, Year = 365 * 24;
    const struct {
        int start, hours;
    } cases[] = {{ThirdEvening, 0},         {ThirdEvening, -24},        {ThirdEvening, -30 * 24},
                 {ThirdEvening, -9},        {ThirdEvening, 9},          {ThirdEvening, 24},
                 {ThirdEvening, -6 * Year}, {ThirdEvening, -56 * Year}, {0, -6 * Year + 3},
                 {0, -56 * Year + 3},       {0, 2 * Year + 3},          {0, -Year + 3},
                 {ThirdEvening, Year}};
    for (auto [wrong, hours] : cases) {
        SCOPED_TRACE(std::to_string(hours) + " hours at start " + std::to_string(wrong));
        ScratchFolder folder;
        for (int start = 0; start < 14; ++start) {
            OwnGame run(folder.path);
            run.utc += (8 + 12 * start + (start == wrong ? hours : 0)) * Hour;
            run.wait(1);
            cloud().call("assetStoreRelateFunctions-sevenDayReward", {{"tz", "Africa/Abidjan"}}, {});
            run.wait(0.5);
            auto given = run.server().read({"system", "rewards", hub().getCurrentUserId()})["week"]["given"];
            // At the start with the wrong clock, the player may get the next day's gift too early. Then there
            // is none the next morning, so the number of gifts is correct again.
            if (start != wrong) {
                EXPECT_EQ(given.size(), size_t(start / 2 + 1));
            }
        }
    }
}

TEST_F(Damage, AccountSurvivesTheLossOfThePreferences) {
    ASSERT_TRUE(fs::remove(folder.path / "preferences.json"));
    OwnGame run(folder.path);
    EXPECT_EQ(run.wait(1).coins(), 31337);
    EXPECT_EQ(hub().getCurrentUserId(), uid);
    EXPECT_EQ(campaignStats().level, 12);
}

TEST_F(Damage, FullDiskIsReportedAndNothingIsLost) {
    OwnGame run(folder.path);
    run.wait(1);
    auto signalled = std::signal(SIGXFSZ, SIG_IGN);
    rlimit before{};
    ::getrlimit(RLIMIT_FSIZE, &before);
    const rlimit full{0, before.rlim_max};
    ::setrlimit(RLIMIT_FSIZE, &full);
    campaignStats().level = 13;
    StorePlayerStats();
    statsSync().updateChallengeModeStats();
    auto told = run.wait(5).notice();
    bool isToBlame = isDataFolderUnwritable();
    ::setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, signalled);

    EXPECT_THAT(told, HasSubstr(folder.path.string()));
    EXPECT_TRUE(isToBlame);
    EXPECT_EQ(run.wait(10).notice(), "");
    EXPECT_EQ(run.server().read({"default", "Y", uid, "c", "l"}), 13);
}

TEST_F(Damage, GameRunsOfflineIfTheDatabaseCannotBeOpened) {
    fs::rename(file, folder.path / "kept");
    fs::create_directory(file);
    {
        OwnGame run(folder.path);
        EXPECT_EQ(run.wait(20).notice(), "");
        EXPECT_EQ(hub().getCurrentUserId(), uid);
    }
    fs::remove(file);
    fs::rename(folder.path / "kept", file);
    OwnGame run(folder.path);
    EXPECT_EQ(run.wait(1).coins(), 31337);
    EXPECT_EQ(run.server().read({"default", "Y", uid, "c", "l"}), 12)
        << "the last request before the game ended";
}

TEST(ServerInGame, AnswersWithinTwoFramesAndStopsDuringAPause) {
    ScratchFolder folder;
    OwnGame run(folder.path, false);
    auto frame = [&] { // runs a frame, and waits until the storage is ready
        run.wait(0.05);
        run.server().finish();
    };
    for (int frames = 0; frames < 20; ++frames) frame();
    Replies<Snapshot> answer;
    run.game.post([&] { cloud().call("addAndUpdateAndroidId", {{"aId", "new"}}, answer); });
    frame();
    frame();
    frame();
    EXPECT_TRUE(answer.last().ok());

    Path presence{"presence", "P", hub().getCurrentUserId()};
    find<ServerConnector>()->isOffline = true;
    run.wait(20);
    run.utc += 3600000;
    frame();
    run.wait(5);
    EXPECT_EQ(run.server().read(presence), 1);
    run.wait(10);
    EXPECT_EQ(run.server().read(presence), 0);
}

} // namespace
