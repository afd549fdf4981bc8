#include "OpenScreen.h"
#include "backend/cloud/Cloud.h"
#include "backend/cloud/Snapshot.h"
#include "backend/hub/AccountSession.h"
#include "backend/hub/StatsSync.h"
#include "records/ChallengeStats_Node.h"
#include "records/MultiplayerStats_Node.h"
#include "server/RecordWrites.h"
#include "server/World.h"
#include "server/account/Booster.h"
#include "server/records/Change.h"
#include "server/storage/SqliteStorage.h"
#include "shared/services/Backend.h"
#include "shared/session/PlayerStats.h"
#include "shell/popups/PopupUi.h"
#include "time/Spans.h"
#include "wire/Protocol.h"

#include <csignal>
#include <fstream>
#include <sqlite3.h>
#include <sys/resource.h>
#include <sys/stat.h>

namespace fs = std::filesystem;
using testing::HasSubstr;

namespace {

std::string bytesOf(const fs::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

void write(const fs::path& file, const std::string& bytes) { std::ofstream(file, std::ios::binary) << bytes; }

TEST(SqliteStorage, CommitIsAtomicAndChecksTheVersions) {
    constexpr int64_t Deadline = 500;
    ScratchFolder folder;
    {
        SqliteStorage storage({folder.path});
        auto commit = [&](Storage::Commit commit) {
            storage.commit(std::move(commit));
            storage.awaitAllResults();
            return storage.takeResults().value().committed.value();
        };
        EXPECT_TRUE(commit({.writes = {createRecord("a", "1", Deadline), createRecord("b", "2")},
                            .logLines = {{"rows", "one"}},
                            .serverTime = 77}));
        EXPECT_FALSE(commit({.writes = {replaceRecord("a", 1, "3"), createRecord("b", "4")},
                             .logLines = {{"rows", "two"}},
                             .serverTime = 88}))
            << "b exists already";
        EXPECT_FALSE(commit({.writes = {removeRecord("a", 9)}})) << "a has version 1";
        EXPECT_TRUE(commit({.writes = {removeRecord("b", 1)}, .serverTime = 99}));
    }

    SqliteStorage storage({folder.path});
    storage.load("a");
    storage.load("b");
    storage.awaitAllResults();
    auto results = storage.takeResults().value();
    EXPECT_EQ(results.opened.value().serverTime, 99) << "the time of the last commit";
    EXPECT_EQ(results.opened.value().deadlines.at(0).deadline, Deadline);
    EXPECT_EQ(results.loaded.at(0).text, "1");
    EXPECT_EQ(results.loaded.at(1).text, "");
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
    int campaignLevelOnServer() {
        return server().read({"default", "Y", hub().getCurrentUserId(), "c", "l"}).get<int>();
    }
    /// Returns the text of the open popup; empty if there is none.
    std::string popupText() {
        auto* popup = findScreen<PopupUi>(game);
        return popup ? popup->message.text() : "";
    }

    static constexpr int64_t Midnight = 1767225600000;
    int64_t utc = Midnight;
    App game;
    App::Enter in{game};
};

/// Fixture with the files of a game that was played once. The player has `Coins` coins, and has reached
/// `Level` in the campaign.
struct SavedGame : testing::Test {
    static constexpr int Coins = 31337, Level = 12;

    SavedGame() {
        OwnGame run(folder.path);
        run.wait(1);
        uid = hub().getCurrentUserId();
        run.server().change([&](Change& change) { change.set({"default", "Y", uid, "m", "c"}, Coins); });
        reachLevel(Level);
    }
    static void reachLevel(int level) {
        campaignStats().level = level;
        StorePlayerStats();
        statsSync().updateChallengeModeStats();
    }

    ScratchFolder folder;
    const fs::path database = folder.path / "server/server.db",
                   goodCopy = folder.path / "server/server.good.db";
    std::string uid;
};

// A game has its own server. If the server's database is damaged, the game restores a backup copy.
TEST_F(SavedGame, LastGoodCopyOfADamagedDatabaseIsRestored) {
    const auto coins = std::to_string(Coins);
    const struct {
        const char* what;
        std::function<std::string(std::string)> damage;
    } cases[] = {
        {"another first digit of the coins",
         [&](auto bytes) { return bytes.replace(bytes.find(coins), 1, "9"); }},
        {"an empty file", [](auto) { return ""; }},
        {"half of the file", [](auto bytes) { return bytes.substr(0, bytes.size() / 2); }},
        {"another file header", [](auto bytes) { return bytes.replace(0, 16, 16, '?'); }},
        {"zeros in the disk sector that contains the coins",
         [&](auto bytes) { return bytes.replace(bytes.find(coins) / 512 * 512, 512, 512, '\0'); }},
        {"an index that no longer leads to the account's record",
         [key = "default/Y/" + uid](auto bytes) {
             for (auto at = bytes.find(key); at != bytes.npos; at = bytes.find(key, at + 1))
                 if (bytes[at + key.size()] != '{') bytes[at] = 'D'; // the record itself begins with "{"
             return bytes;
         }},
    };
    for (int count = 1; auto& [what, damage] : cases) {
        SCOPED_TRACE(what);
        auto damaged = damage(bytesOf(database));
        write(database, damaged);
        EXPECT_THAT(SqliteStorage({database.parent_path()}).refusal(),
                    HasSubstr(database.string() + " is damaged"));
        EXPECT_TRUE(bytesOf(database) == damaged) << "only the game repairs its database itself";

        OwnGame run(folder.path);
        EXPECT_THAT(run.wait(1).popupText(), HasSubstr("last good copy"));
        EXPECT_EQ(hub().getCurrentUserId(), uid);
        EXPECT_EQ(run.coins(), Coins);
        EXPECT_TRUE(bytesOf(database.string() + ".damaged" + std::to_string(count++)) == damaged)
            << "the damaged file is kept";
    }
    EXPECT_EQ(OwnGame(folder.path).wait(1).popupText(), "") << "the restored database is good";

    fs::remove(database);
    EXPECT_EQ(OwnGame(folder.path).wait(1).coins(), Coins) << "a missing database is restored, too";
}

/// While this object exists, the block at `position` in a file can't be read, as on a worn-out disk.
class UnreadableBlock {
public:
    UnreadableBlock(const fs::path& file, off_t position) {
        struct stat status{};
        ::stat(file.c_str(), &status);
        inode = status.st_ino;
        unreadable = position;
        replaceRead("read", reinterpret_cast<sqlite3_syscall_ptr>(read));
        replaceRead("pread", reinterpret_cast<sqlite3_syscall_ptr>(pread));
        replaceRead("pread64", reinterpret_cast<sqlite3_syscall_ptr>(pread));
    }
    ~UnreadableBlock() {
        for (auto* name : {"read", "pread", "pread64"}) replaceRead(name, nullptr);
    }

private:
    /// SQLite calls `function` instead of the system's. Null restores the system's function.
    static void replaceRead(const char* name, sqlite3_syscall_ptr function) {
        auto* system = sqlite3_vfs_find(nullptr);
        system->xSetSystemCall(system, name, function);
    }
    static bool isUnreadable(int file, size_t size, off_t position) {
        struct stat status{};
        ::fstat(file, &status);
        bool isInside = unreadable >= position && unreadable < position + off_t(size);
        if (status.st_ino != inode || !isInside) return false;
        errno = EIO;
        return true;
    }
    static ssize_t read(int file, void* buffer, size_t size) {
        return isUnreadable(file, size, ::lseek(file, 0, SEEK_CUR)) ? -1 : ::read(file, buffer, size);
    }
    static ssize_t pread(int file, void* buffer, size_t size, off_t position) {
        return isUnreadable(file, size, position) ? -1 : ::pread(file, buffer, size, position);
    }

    static inline ino_t inode;
    static inline off_t unreadable;
};

TEST_F(SavedGame, LastGoodCopyIsRestoredIfTheDatabaseCannotBeRead) {
    constexpr off_t PageSize = 16384;
    for (off_t page = 0; page < off_t(fs::file_size(database)); page += PageSize) {
        SCOPED_TRACE(page);
        UnreadableBlock block(database, page);
        OwnGame run(folder.path);
        EXPECT_THAT(run.wait(1).popupText(), HasSubstr("last good copy"));
        EXPECT_EQ(run.coins(), Coins);
    }
}

// The database of the game's own server is damaged, and so is its backup copy.
TEST_F(SavedGame, NewAccountGetsTheProgressIfThereIsNoGoodCopy) {
    write(database, "rubbish");
    write(goodCopy, "more rubbish");
    OwnGame run(folder.path);
    EXPECT_THAT(run.wait(2).popupText(), HasSubstr("could not be restored"));
    EXPECT_TRUE(hub().isUserGuestLoggedIn());
    EXPECT_EQ(run.campaignLevelOnServer(), Level) << "the game stores the player's level itself, too";
    EXPECT_EQ(bytesOf(database.string() + ".damaged1"), "rubbish");
    EXPECT_EQ(bytesOf(goodCopy.string() + ".damaged1"), "more rubbish");
}

// The server's time never goes back. After the device's clock was a day ahead, the server's time stays ahead
// by this day until the clock has caught up.
TEST(OwnServer, TimePassesWithoutTheGameAlsoAfterAWrongClock) {
    constexpr double Tolerance = 0.01;
    ScratchFolder folder;
    auto serverHour = [](OwnGame& run) {
        run.wait(1);
        return double(run.server().now() - OwnGame::Midnight) / Span::Hour;
    };
    auto serverHourAtStart = [&](int clockHour) {
        OwnGame run(folder.path);
        run.utc += clockHour * Span::Hour;
        return serverHour(run);
    };
    EXPECT_NEAR(serverHourAtStart(24), 24, Tolerance);
    EXPECT_NEAR(serverHourAtStart(1), 24 + 1, Tolerance) << "now the clock is correct";
    EXPECT_NEAR(serverHourAtStart(9), 24 + 9, Tolerance);
    EXPECT_NEAR(serverHourAtStart(60), 60, Tolerance) << "the clock has passed the server's time";

    OwnGame run(folder.path);
    run.utc += 60 * Span::Hour;
    EXPECT_NEAR(serverHour(run), 60, Tolerance);
    run.utc -= 5 * Span::Hour;
    EXPECT_NEAR(serverHour(run), 60, Tolerance) << "the clock was set back while the game runs";
    run.utc += 8 * Span::Hour;
    EXPECT_NEAR(serverHour(run), 63, Tolerance) << "the game was paused";
}

/// A new player starts the game each morning and evening of a week, and gets one gift a day. At one start,
/// the device's clock is wrong, by mistake or to get more gifts.
TEST(OwnServer, WrongClockNeitherTakesNorBringsWelcomeGifts) {
    constexpr int FirstMorning = 0, ThirdEvening = 5, Starts = 14;
    constexpr int Day = 24, Year = 365 * Day;
    const struct {
        int wrongStart;
        int wrongHours; ///< how far the clock is ahead at this start
    } cases[] = {{ThirdEvening, 0},
                 {ThirdEvening, -Day},
                 {ThirdEvening, -30 * Day},
                 {ThirdEvening, -9},
                 {ThirdEvening, 9},
                 {ThirdEvening, Day},
                 {ThirdEvening, -6 * Year},
                 {ThirdEvening, -56 * Year},
                 {FirstMorning, -6 * Year + 3},
                 {FirstMorning, -56 * Year + 3},
                 {FirstMorning, 2 * Year + 3},
                 {FirstMorning, -Year + 3},
                 {ThirdEvening, Year}};
    for (auto [wrongStart, wrongHours] : cases) {
        SCOPED_TRACE(std::to_string(wrongHours) + " hours ahead at start " + std::to_string(wrongStart));
        ScratchFolder folder;
        for (int start = 0; start < Starts; ++start) {
            OwnGame run(folder.path);
            int hour = 8 + 12 * start; // at 8 and at 20 o'clock
            run.utc += (hour + (start == wrongStart ? wrongHours : 0)) * Span::Hour;
            run.wait(1);
            cloud().call("assetStoreRelateFunctions-sevenDayReward", {{"tz", "Africa/Abidjan"}}, {});
            run.wait(0.5);
            auto gifts = run.server().read({"system", "rewards", hub().getCurrentUserId()})["week"]["given"];
            // At the start with the wrong clock, the player may get the next day's gift too early. Then there
            // is none the next morning, so the number of gifts is correct again.
            if (start != wrongStart) {
                int day = start / 2 + 1;
                EXPECT_EQ(gifts.size(), size_t(day));
            }
        }
    }
}

// A booster ends at a time of the clock. The device sleeps meanwhile.
TEST(OwnServer, BoosterEndsWhileTheGameIsPaused) {
    ScratchFolder folder;
    OwnGame run(folder.path);
    run.wait(1);
    Caller player{hub().getCurrentUserId()};
    auto isShown = [&] { return run.server().read({"default", "Y", player.uid, "P", "b", "pu"}) == 1; };
    run.server().change([&](Change& change) { Booster::add(change, player, /*days=*/1); });
    run.utc += 23 * Span::Hour;
    run.wait(1);
    EXPECT_TRUE(isShown());
    run.utc += 2 * Span::Hour;
    run.wait(1);
    EXPECT_FALSE(isShown());
}

// The device's secret is in another file. With it, the server finds the account of this device.
TEST_F(SavedGame, AccountSurvivesTheLossOfThePreferences) {
    ASSERT_TRUE(fs::remove(folder.path / "preferences.json"));
    OwnGame run(folder.path);
    EXPECT_EQ(run.wait(1).coins(), Coins);
    EXPECT_EQ(hub().getCurrentUserId(), uid);
    EXPECT_EQ(campaignStats().level, Level);
}

TEST_F(SavedGame, FullDiskIsReportedAndNothingIsLost) {
    OwnGame run(folder.path);
    run.wait(1);

    // While no file may grow, all writes fail as on a full disk.
    auto signalHandler = std::signal(SIGXFSZ, SIG_IGN);
    rlimit usualLimit{};
    ::getrlimit(RLIMIT_FSIZE, &usualLimit);
    const rlimit noGrowth{0, usualLimit.rlim_max};
    ::setrlimit(RLIMIT_FSIZE, &noGrowth);
    reachLevel(Level + 1);
    auto popupText = run.wait(5).popupText();
    bool isReported = isDataFolderUnwritable();
    ::setrlimit(RLIMIT_FSIZE, &usualLimit);
    std::signal(SIGXFSZ, signalHandler);

    EXPECT_THAT(popupText, HasSubstr(folder.path.string()));
    EXPECT_TRUE(isReported);
    EXPECT_EQ(run.wait(10).popupText(), "") << "the disk has space again";
    EXPECT_EQ(run.campaignLevelOnServer(), Level + 1);
}

// Without its database, the game's own server can't start.
TEST_F(SavedGame, GameRunsOfflineIfTheDatabaseCannotBeOpened) {
    auto movedAway = folder.path / "kept";
    fs::rename(database, movedAway);
    fs::create_directory(database); // a folder can't be opened as a database
    {
        OwnGame run(folder.path);
        EXPECT_EQ(run.wait(20).popupText(), "");
        EXPECT_EQ(hub().getCurrentUserId(), uid);
    }
    fs::remove(database);
    fs::rename(movedAway, database);

    OwnGame run(folder.path);
    EXPECT_EQ(run.wait(1).coins(), Coins);
    EXPECT_EQ(run.campaignLevelOnServer(), Level) << "stored just before the first run ended";
}

TEST(ServerInGame, AnswersWithinTwoFramesAndStopsDuringAPause) {
    ScratchFolder folder;
    OwnGame run(folder.path, /*waitsForStorage=*/false);
    auto runFrame = [&] {
        run.wait(0.05);
        run.server().finish(); // waits for the storage
    };
    for (int frames = 0; frames < 20; ++frames) runFrame();

    Replies<Snapshot> answer;
    run.game.post([&] { cloud().call("addAndUpdateAndroidId", {{"aId", "new"}}, answer); });
    runFrame(); // sends the request
    runFrame();
    runFrame();
    EXPECT_TRUE(answer.last().ok());

    // A player without a connection counts as offline after `AbsenceSeconds`. The hour of the pause isn't
    // part of them.
    auto presence = [&] { return run.server().read({"presence", "P", hub().getCurrentUserId()}); };
    find<ServerConnector>()->isOffline = true;
    run.wait(Protocol::AbsenceSeconds - 10);
    run.utc += Span::Hour;
    runFrame();
    run.wait(5);
    EXPECT_EQ(presence(), World::AtHome);
    run.wait(10);
    EXPECT_EQ(presence(), World::Away);
}

} // namespace
