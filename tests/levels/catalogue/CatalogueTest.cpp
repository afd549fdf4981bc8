#include "server/World.h"

#include "levels/catalogue/LevelManager.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/services/Campaign.h"
#include "shell/SceneManager.h"

#include <fstream>
#include <set>

namespace fs = std::filesystem;
using testing::ElementsAre;

namespace {

constexpr auto Token = R"({"coinColor":"Black","x":1,"y":0,"z":1})";
/// Each level file of these tests has levels with 101 or 102 shots, so the tests can tell which file is in
/// use. No built-in level has so many shots.
constexpr int Old = 101, New = 102;

std::string level(int shots, const std::string& tokens = Token, const std::string& more = "") {
    return R"({"numberOfShots":)" + std::to_string(shots) + R"(,"coinsList":[)" + tokens + "]" + more + "}";
}

/// Returns a file with `count` levels that have `shots` shots each. The text `last` is added as the last
/// level.
std::string levelFile(int count, int shots, const std::string& last = "") {
    std::string text = "[";
    for (int i = 0; i < count; ++i) text += (i ? ",\n" : "") + level(shots);
    return text + (last.empty() ? "" : "," + last) + "]\n";
}

std::vector<std::string> badFiles() {
    auto with = [](const std::string& last) { return levelFile(40, New, last); };
    return {"",
            "<!DOCTYPE html><title>Page Not Found</title>",
            "[]",
            "[",
            level(New),
            levelFile(15, New),
            levelFile(40, New).substr(0, 2000),
            levelFile(40, New).substr(0, levelFile(40, New).size() - 2),
            levelFile(40, New) + "[]",
            with(" "),
            with("null"),
            with("7"),
            with("[]"),
            with(level(3, "")),
            with(level(3, R"({"coinColor":"Green"})")),
            with(level(3, R"({"coinColor":"Black","x":1e99})")),
            with(level(3, R"({"coinColor":"Black","x":"nan"})")),
            with(level(3, R"({"coinColor":"Black","x":-2.8})")),
            with(level(3, R"({"coinColor":"Black","z":2.65})")),
            with(level(3, Token, R"(,"obstacleList":[{"coinColor":"obstacle_1","z":-3}])")),
            with(std::string(100000, '[') + std::string(100000, ']'))};
}

TEST(LevelReader, ReadsLevelsWithUnusualTexts) {
    auto odd = level(0, R"({"coinColor":"Queen","x":-2.5,"z":"0.5"})",
                     R"(,"index":7,"idea":"}] \"{\\","obstacleList":[{"coinColor":"obstacle_2","x":1}])");
    auto levels = readLevels("\xEF\xBB\xBF \r\n" + levelFile(30, 3, "\t" + odd + " "));
    ASSERT_TRUE(levels) << levels.problem;
    ASSERT_EQ(levels->size(), 31u);
    auto& last = levels->back();
    EXPECT_EQ(std::tuple(last.index, last.coinsList.at(0).z, last.obstacleList.at(0).coinColor),
              std::tuple(7, 0.5f, "obstacle_2"));
}

struct Catalogue : World {
    Game& game = device(true);
    std::optional<Game::In> in{game};

    /// Restarts the app an hour later, so that it loads the configuration again. Then runs it for `seconds`.
    void startAgain(double seconds = 3) {
        in.reset();
        utc += 3'600'000;
        restart(game);
        in.emplace(game);
        wait(seconds);
    }
    void publish(int version, const std::string& name, const std::string& text) {
        data->configuration["lf_v"] = std::to_string(version);
        data->configuration["lf_name"] = name;
        data->levelFiles = {{name, text}};
    }
    void holdOldFile() {
        publish(11, "old.txt", levelFile(32, Old));
        startAgain();
        ASSERT_EQ(inUse(), Old);
    }
    void open(const char* scene) {
        app().scenes().add(scene, [](Object&) {});
        app().scenes().load(scene);
    }

    static constexpr int BuiltIn = 0, None = -1;
    static int inUse() {
        auto& list = levelManager().LevelList;
        return list.empty() ? None : list[0].numberOfShots < Old ? BuiltIn : list[0].numberOfShots;
    }
    fs::path folder() const { return fs::path(game.folder) / "levels"; }
    std::vector<std::string> stored() const {
        std::vector<std::string> names;
        for (auto& file : fs::directory_iterator(folder())) names.push_back(file.path().filename());
        return names;
    }
};

// --- The start of the game

TEST_F(Catalogue, BuiltInLevelsAreParsedOnlyOnce) {
    levelManager().loadLevels();
    ASSERT_EQ(inUse(), BuiltIn) << testing::PrintToString(game.log);
    EXPECT_TRUE(find<Campaign>()->hasLevels());
    EXPECT_EQ(Prefs::LevelData, "") << "stored levels would hide those of an update";
    levelManager().LevelList.clear();
    wait(2);
    levelManager().loadLevels();
    EXPECT_EQ(inUse(), None);
}

TEST_F(Catalogue, InvalidStoredTextFallsBackToTheFile) {
    holdOldFile();
    for (auto& text : badFiles()) {
        SCOPED_TRACE(text.substr(text.size() - std::min<size_t>(text.size(), 80)));
        Prefs::LevelData = text;
        startAgain(0);
        levelManager().loadLevels();
        EXPECT_EQ(inUse(), Old);
        EXPECT_EQ(Prefs::LevelData, "");
    }
}

TEST_F(Catalogue, DamagedFileIsReplacedAndDownloadedAgain) {
    holdOldFile();
    fs::resize_file(folder() / "11.json", 500);
    startAgain(0);
    levelManager().loadLevels();
    EXPECT_EQ(inUse(), BuiltIn);
    wait(2);
    EXPECT_EQ(inUse(), Old);
}

TEST_F(Catalogue, LevelsOlderThanTheBuiltInOnesAreDeleted) {
    Prefs::FileVersion = 9;
    Prefs::LevelData = levelFile(16, Old);
    fs::create_directories(folder());
    std::ofstream(folder() / "9.json") << levelFile(16, Old);
    levelManager().loadLevels();
    EXPECT_EQ(inUse(), BuiltIn);
    EXPECT_EQ(Prefs::FileVersion, 10);
    EXPECT_THAT(stored(), ElementsAre());
}

// --- A newer file

TEST_F(Catalogue, NewerFileReplacesTheOldFile) {
    holdOldFile();
    // The new file has the same name as the app's preferences, but must not overwrite them.
    publish(12, "preferences.json", levelFile(48, New));
    Prefs::LevelData = levelFile(16, Old);
    startAgain();
    EXPECT_EQ(inUse(), New);
    server.reset();
    startAgain();
    EXPECT_EQ(std::tuple(inUse(), levelManager().blockCount(), Prefs::FileVersion.get()),
              std::tuple(New, 3, 12));
    EXPECT_THAT(stored(), ElementsAre("12.json"));
}

TEST_F(Catalogue, InvalidDownloadIsIgnoredAndRepeatedAtTheNextStart) {
    holdOldFile();
    auto expectOld = [this] {
        startAgain(1);
        EXPECT_EQ(std::pair(inUse(), Prefs::FileVersion.get()), std::pair(Old, 11));
        EXPECT_THAT(stored(), ElementsAre("11.json"));
    };
    for (auto& text : badFiles()) {
        SCOPED_TRACE(text.substr(text.size() - std::min<size_t>(text.size(), 80)));
        publish(12, "new.txt", text);
        expectOld();
    }
    for (auto* name : {"../new.txt", "a/new.txt", "..", "new%2e.txt"}) {
        SCOPED_TRACE(name);
        publish(12, name, levelFile(16, New));
        expectOld();
    }
    publish(12, "new.txt", levelFile(16, New));
    auto files = std::exchange(data->levelFiles, {});
    expectOld();
    EXPECT_THAT(game.log, testing::Contains("levels: no new file: 404 "));
    data->levelFiles = files;
    startAgain();
    EXPECT_EQ(inUse(), New);
}

TEST_F(Catalogue, KillDuringADownloadLeavesOneValidFile) {
    holdOldFile();
    publish(12, "new.txt", levelFile(32, New));
    startAgain(0);
    std::set<int> seen;
    for (int frames = 0; frames < 40; ++frames, frame()) {
        // Copies only the levels and the preferences. The folder may also contain a temporary file, which can
        // disappear during the copy.
        auto copy = scratch.path / ("killed" + std::to_string(frames));
        fs::create_directories(copy);
        for (auto* name : {"levels", "preferences.json"})
            fs::copy(fs::path(game.folder) / name, copy / name, fs::copy_options::recursive);
        App next({.data = copy, .assets = "assets"});
        App::Enter in(next);
        next.make<LevelManager>().loadLevels();
        EXPECT_EQ(inUse(), Prefs::FileVersion == 12 ? New : Old);
        seen.insert(inUse());
    }
    EXPECT_THAT(seen, ElementsAre(Old, New));
}

TEST_F(Catalogue, FileThatCannotBeStoredIsUsedAndDownloadedAgain) {
    std::ofstream(folder()) << "in the way";
    publish(12, "new.txt", levelFile(16, New));
    startAgain();
    EXPECT_EQ(std::pair(inUse(), Prefs::FileVersion.get()), std::pair(New, 10));
}

TEST_F(Catalogue, LevelsAreNotReplacedWhileTheMapOrALevelIsOpen) {
    holdOldFile();
    publish(12, "new.txt", levelFile(16, New));
    startAgain(0);
    for (auto* scene : {SceneManager::levelSceneName, SceneManager::Game_Level}) {
        open(scene);
        wait(2);
        levelManager().loadLevels();
        EXPECT_EQ(std::pair(inUse(), Prefs::FileVersion.get()), std::pair(Old, 12));
    }
    open("Elsewhere");
    wait(0.2);
    EXPECT_EQ(inUse(), New);
}

TEST_F(Catalogue, ServerRejectsAnIncompleteLevelFile) {
    auto own = scratch.path / "data";
    fs::copy("server/data", own, fs::copy_options::recursive);
    fs::create_directories(own / "levels");
    std::ofstream(own / "levels/new.txt") << levelFile(16, New);
    publish(12, "new.txt", "");
    data->levelFiles = ServerData::read(own).levelFiles;
    startAgain();
    EXPECT_EQ(inUse(), New);
    fs::resize_file(own / "levels/new.txt", 100);
    EXPECT_THROW(ServerData::read(own), std::runtime_error);
}

// --- How many players fail a level

TEST_F(Catalogue, FailureRateIsComputedOnlyFromValidCounts) {
    const struct {
        Json came, won;
        int failed;
    } cases[] = {
        {"40", "30", 25}, {"30", "10", 66},  {20, 0, 100},        {"8000000000", "2000000000", 75},
        {"3", "1", 66},   {"50", "50", -1},  {"1000", "999", -1}, {"30", "40", -1},
        {"30", "-1", -1}, {"many", "1", -1}, {"30", nullptr, -1}, {"99999999999999999999999", "1", -1}};
    Json counts;
    for (auto& c : cases) counts["l" + std::to_string(&c - cases)] = {{"fs", c.came}, {"fw", c.won}};
    Prefs::LevelPlayerStats = counts.dump();
    for (auto& c : cases)
        EXPECT_EQ(levelManager().ReturnFailedPercentage(int(&c - cases)), c.failed) << c.came;
    EXPECT_EQ(levelManager().ReturnFailedPercentage(50), -1);
}

TEST_F(Catalogue, CountsAreLoadedOncePerRunAndStored) {
    auto percentage = [] { return levelManager().ReturnFailedPercentage(4); };
    auto startSignedIn = [&] {
        startAgain(0);
        signIn(game);
        wait(2);
        return percentage();
    };
    Prefs::LevelPlayerStats = "[";
    setServerValue("levels/LV/l4", {{"p", "90"}, {"w", "50"}, {"fs", "40"}, {"fw", "30"}});
    wait(2);
    signIn(game);
    EXPECT_EQ(percentage(), -1) << "the player signed in too late";
    EXPECT_EQ(startSignedIn(), 25);
    setServerValue("levels/LV/l4/fw", "20");
    wait(5);
    EXPECT_EQ(percentage(), 25);
    EXPECT_EQ(startSignedIn(), 50);

    for (auto& useless : {Json(), Json("none")}) {
        setServerValue("levels/LV/l4", useless);
        EXPECT_EQ(startSignedIn(), 50);
    }
    server.reset();
    EXPECT_EQ(startSignedIn(), 50);
}

} // namespace
