#include "server/World.h"

#include "levels/catalogue/LevelManager.h"
#include "shared/Constants.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/services/Campaign.h"
#include "shell/SceneManager.h"

#include <fstream>
#include <set>

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto Token = R"({"coinColor":"Black","x":1,"y":0,"z":1})";
/// Each level file of these tests has levels with 101 or 102 shots, so the tests can tell which file is in
/// use. No built-in level has so many shots.
constexpr int Old = 101, New = 102;
/// The versions of the level files.
constexpr int BuiltInVersion = Constants::DefaultFileVersion, OldVersion = BuiltInVersion + 1,
              NewVersion = OldVersion + 1;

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

struct InvalidFile {
    const char* problem;
    std::string text;
};
std::vector<InvalidFile> invalidFiles() {
    auto endingWith = [](const std::string& last) { return levelFile(40, New, last); };
    auto withToken = [&](const std::string& token) { return endingWith(level(3, token)); };
    auto valid = levelFile(40, New);
    return {{"empty", ""},
            {"a web page", "<!DOCTYPE html><title>Page Not Found</title>"},
            {"no levels", "[]"},
            {"an unfinished list", "["},
            {"a level without a list", level(New)},
            {"no complete block of 16 levels", levelFile(15, New)},
            {"cut off within a level", valid.substr(0, 2000)},
            {"cut off before the end of the list", valid.substr(0, valid.size() - 2)},
            {"two lists", valid + "[]"},
            {"a comma at the end", endingWith(" ")},
            {"an empty level", endingWith("null")},
            {"a number as a level", endingWith("7")},
            {"a list as a level", endingWith("[]")},
            {"a level without tokens", withToken("")},
            {"an unknown colour", withToken(R"({"coinColor":"Green"})")},
            {"a number that is too large", withToken(R"({"coinColor":"Black","x":1e99})")},
            {"a text that isn't a number", withToken(R"({"coinColor":"Black","x":"nan"})")},
            {"a token left of the board", withToken(R"({"coinColor":"Black","x":-2.8})")},
            {"a token beyond the board", withToken(R"({"coinColor":"Black","z":2.65})")},
            {"an obstacle off the board",
             endingWith(level(3, Token, R"(,"obstacleList":[{"coinColor":"obstacle_1","z":-3}])"))},
            {"too many nested lists", endingWith(std::string(100000, '[') + std::string(100000, ']'))}};
}

TEST(LevelReader, ReadsLevelsWithUnusualTexts) {
    const std::string ByteOrderMark = "\xEF\xBB\xBF";
    auto unusual = level(0, R"({"coinColor":"Queen","x":-2.5,"z":"0.5"})",
                         R"(,"index":7,"idea":"}] \"{\\","obstacleList":[{"coinColor":"obstacle_2","x":1}])");
    auto levels = readLevels(ByteOrderMark + " \r\n" + levelFile(30, 3, "\t" + unusual + " "));
    ASSERT_TRUE(levels) << levels.problem;
    ASSERT_EQ(levels->size(), 31u) << "30 usual levels, and the unusual one";
    auto& last = levels->back();
    EXPECT_EQ(last.index, 7);
    EXPECT_EQ(last.coinsList.at(0).z, 0.5f);
    EXPECT_EQ(last.obstacleList.at(0).coinColor, "obstacle_2");
}

struct Catalogue : World {
    Game& game = device(StoresData);
    std::optional<Game::In> in{game};

    /// Restarts the app an hour later, so that it loads the configuration again. Then runs it for `seconds`.
    void restartApp(double seconds = 3) {
        in.reset();
        utc += 3'600'000;
        restart(game);
        in.emplace(game);
        wait(seconds);
    }
    /// Offers a level file on the server. The app loads it at its next start if the version is new.
    void publish(int version, const std::string& name, const std::string& text) {
        data->configuration["lf_v"] = std::to_string(version);
        data->configuration["lf_name"] = name;
        data->levelFiles = {{name, text}};
    }
    void installOldFile() {
        publish(OldVersion, "old.txt", levelFile(32, Old));
        restartApp();
        ASSERT_EQ(levelsInUse(), Old);
    }
    void openScene(const char* scene) {
        app().scenes().add(scene, [](Object&) {});
        app().scenes().load(scene);
    }

    static constexpr int BuiltIn = 0, None = -1;
    /// Returns `Old`, `New`, `BuiltIn` or `None`.
    static int levelsInUse() {
        auto& list = levelManager().LevelList;
        return list.empty() ? None : list[0].numberOfShots < Old ? BuiltIn : list[0].numberOfShots;
    }
    fs::path folder() const { return fs::path(game.folder) / "levels"; }
    static std::string fileName(int version) { return std::to_string(version) + ".json"; }
    /// The names of the level files on the device: `fileName` of their versions.
    std::vector<std::string> storedFiles() const {
        std::vector<std::string> names;
        for (auto& file : fs::directory_iterator(folder())) names.push_back(file.path().filename());
        return names;
    }
};

// --- The start of the game

TEST_F(Catalogue, BuiltInLevelsAreParsedOnlyOnce) {
    levelManager().loadLevels();
    ASSERT_EQ(levelsInUse(), BuiltIn) << testing::PrintToString(game.log);
    EXPECT_TRUE(find<Campaign>()->hasLevels());
    EXPECT_EQ(Prefs::LevelData, "") << "stored levels would hide those of an update";

    levelManager().LevelList.clear();
    wait(2);
    levelManager().loadLevels();
    EXPECT_EQ(levelsInUse(), None) << "the second call does nothing";
}

TEST(LevelManager, MissingBuiltInFileIsLogged) {
    std::vector<std::string> log;
    App game({.assets = "missing", .log = [&](auto line) { log.emplace_back(line); }});
    App::Enter in(game);
    game.make<LevelManager>().loadLevels();
    EXPECT_THAT(log, ElementsAre("levels: the built-in file is missing or invalid"));
}

// If the preference `LevelData` has levels, they replace those of the file.
TEST_F(Catalogue, InvalidStoredTextFallsBackToTheFile) {
    installOldFile();
    for (auto& file : invalidFiles()) {
        SCOPED_TRACE(file.problem);
        Prefs::LevelData = file.text;
        restartApp(0);
        levelManager().loadLevels();
        EXPECT_EQ(levelsInUse(), Old);
        EXPECT_EQ(Prefs::LevelData, "") << "the invalid text is deleted";
    }
}

TEST_F(Catalogue, DamagedFileIsReplacedAndDownloadedAgain) {
    installOldFile();
    fs::resize_file(folder() / fileName(OldVersion), 500);
    restartApp(0);
    levelManager().loadLevels();
    EXPECT_EQ(levelsInUse(), BuiltIn);
    wait(2);
    EXPECT_EQ(levelsInUse(), Old) << "the server still offers this file";
}

TEST_F(Catalogue, LevelsOlderThanTheBuiltInOnesAreDeleted) {
    Prefs::FileVersion = BuiltInVersion - 1;
    Prefs::LevelData = levelFile(16, Old);
    fs::create_directories(folder());
    std::ofstream(folder() / fileName(BuiltInVersion - 1)) << levelFile(16, Old);
    levelManager().loadLevels();
    EXPECT_EQ(levelsInUse(), BuiltIn);
    EXPECT_EQ(Prefs::FileVersion, BuiltInVersion);
    EXPECT_THAT(storedFiles(), IsEmpty());
}

// --- A newer file

TEST_F(Catalogue, NewerFileReplacesTheOldFile) {
    installOldFile();
    // The new file has the same name as the app's preferences, but must not overwrite them.
    publish(NewVersion, "preferences.json", levelFile(48, New));
    Prefs::LevelData = levelFile(16, Old); // has priority over files, so the new file must delete it
    restartApp();
    EXPECT_EQ(levelsInUse(), New);

    // At the next start without a server, the app uses the stored file.
    server.reset();
    restartApp();
    EXPECT_EQ(levelsInUse(), New);
    EXPECT_EQ(levelManager().blockCount(), 3) << "48 levels in blocks of 16";
    EXPECT_EQ(Prefs::FileVersion, NewVersion);
    EXPECT_THAT(storedFiles(), ElementsAre(fileName(NewVersion)));
}

TEST_F(Catalogue, InvalidDownloadIsIgnoredAndRepeatedAtTheNextStart) {
    installOldFile();
    auto expectOldFileAfterRestart = [this] {
        restartApp(1);
        EXPECT_EQ(levelsInUse(), Old);
        EXPECT_EQ(Prefs::FileVersion, OldVersion);
        EXPECT_THAT(storedFiles(), ElementsAre(fileName(OldVersion)));
    };
    for (auto& file : invalidFiles()) {
        SCOPED_TRACE(file.problem);
        publish(NewVersion, "new.txt", file.text);
        expectOldFileAfterRestart();
    }
    // A file name from the server must not lead to another folder.
    for (auto* unsafeName : {"../new.txt", "a/new.txt", "..", "new%2e.txt"}) {
        SCOPED_TRACE(unsafeName);
        publish(NewVersion, unsafeName, levelFile(16, New));
        expectOldFileAfterRestart();
    }

    // The configuration has the new version, but the file is missing on the server.
    publish(NewVersion, "new.txt", levelFile(16, New));
    auto files = std::exchange(data->levelFiles, {});
    expectOldFileAfterRestart();
    EXPECT_THAT(game.log, testing::Contains("levels: no new file: 404 "));

    data->levelFiles = files;
    restartApp();
    EXPECT_EQ(levelsInUse(), New);
}

TEST_F(Catalogue, KillDuringADownloadLeavesOneValidFile) {
    installOldFile();
    publish(NewVersion, "new.txt", levelFile(32, New));
    restartApp(0);
    std::set<int> seen;
    for (int frames = 0; frames < 40; ++frames, frame()) {
        // Starts another app with a copy of the files, as if the first app had been killed in this frame.
        // Copies only the levels and the preferences. The folder may also contain a temporary file, which can
        // disappear during the copy.
        auto copy = scratch.path / ("killed" + std::to_string(frames));
        fs::create_directories(copy);
        for (auto* name : {"levels", "preferences.json"})
            fs::copy(fs::path(game.folder) / name, copy / name, fs::copy_options::recursive);
        App next({.data = copy, .assets = "assets"});
        App::Enter in(next);
        next.make<LevelManager>().loadLevels();
        EXPECT_EQ(levelsInUse(), Prefs::FileVersion == NewVersion ? New : Old);
        seen.insert(levelsInUse());
    }
    EXPECT_THAT(seen, ElementsAre(Old, New));
}

TEST_F(Catalogue, FileThatCannotBeStoredIsUsedAndDownloadedAgain) {
    std::ofstream(folder()) << "a file with the name of the folder";
    publish(NewVersion, "new.txt", levelFile(16, New));
    restartApp();
    EXPECT_EQ(levelsInUse(), New);
    EXPECT_EQ(Prefs::FileVersion, BuiltInVersion) << "so that the next start loads the file again";
}

TEST_F(Catalogue, LevelsAreNotReplacedWhileTheMapOrALevelIsOpen) {
    installOldFile();
    publish(NewVersion, "new.txt", levelFile(16, New));
    restartApp(0);
    for (auto* scene : {SceneManager::levelSceneName, SceneManager::Game_Level}) {
        openScene(scene);
        wait(2);
        levelManager().loadLevels();
        EXPECT_EQ(levelsInUse(), Old);
        EXPECT_EQ(Prefs::FileVersion, NewVersion) << "the new file is stored already";
    }
    openScene("Elsewhere");
    wait(0.2);
    EXPECT_EQ(levelsInUse(), New);
}

TEST_F(Catalogue, ServerRejectsAnIncompleteLevelFile) {
    auto serverFolder = scratch.path / "data";
    fs::copy("server/data", serverFolder, fs::copy_options::recursive);
    fs::create_directories(serverFolder / "levels");
    const auto name = data->configuration["lf_name"]; // the server accepts no other name for its only file
    std::ofstream(serverFolder / "levels" / name) << levelFile(16, New);
    publish(NewVersion, name, "");
    data->levelFiles = ServerData::read(serverFolder).levelFiles;
    restartApp();
    EXPECT_EQ(levelsInUse(), New);

    fs::resize_file(serverFolder / "levels" / name, 100);
    EXPECT_THROW(ServerData::read(serverFolder), std::runtime_error);
}

// --- How many players fail a level

TEST_F(Catalogue, FailureRateIsComputedOnlyFromValidCounts) {
    constexpr int Unknown = -1;
    const struct {
        Json started, won; ///< the numbers of players who have started and won a level
        int failedPercentage;
    } levels[] = {
        {.started = "40", .won = "30", .failedPercentage = 25},
        {.started = "30", .won = "10", .failedPercentage = 66}, // rounded down
        {.started = 20, .won = 0, .failedPercentage = 100},
        {.started = "8000000000", .won = "2000000000", .failedPercentage = 75},
        {.started = "3", .won = "1", .failedPercentage = 66},
        // A rate below 1 % isn't shown.
        {.started = "50", .won = "50", .failedPercentage = Unknown},
        {.started = "1000", .won = "999", .failedPercentage = Unknown},
        // These counts are invalid.
        {.started = "30", .won = "40", .failedPercentage = Unknown},
        {.started = "30", .won = "-1", .failedPercentage = Unknown},
        {.started = "many", .won = "1", .failedPercentage = Unknown},
        {.started = "30", .won = nullptr, .failedPercentage = Unknown},
        {.started = "99999999999999999999999", .won = "1", .failedPercentage = Unknown},
    };
    Json counts;
    for (int position = 0; auto& level : levels)
        counts["l" + std::to_string(position++)] = {{"fs", level.started}, {"fw", level.won}};
    Prefs::LevelPlayerStats = counts.dump();
    for (int position = 0; auto& level : levels)
        EXPECT_EQ(levelManager().ReturnFailedPercentage(position++), level.failedPercentage)
            << level.won << " of " << level.started;
    EXPECT_EQ(levelManager().ReturnFailedPercentage(50), Unknown) << "a level without counts";
}

TEST_F(Catalogue, CountsAreLoadedOncePerRunAndStored) {
    constexpr int Unknown = -1;
    auto failedPercentage = [] { return levelManager().ReturnFailedPercentage(4); };
    auto restartSignedIn = [&] {
        restartApp(0);
        signIn(game);
        wait(2);
    };
    Prefs::LevelPlayerStats = "["; // invalid
    // In the server's record of a level, "fs" is the number of players who have started it, and "fw" the
    // number of those who have won it.
    setServerValue("levels/LV/l4", {{"p", "90"}, {"w", "50"}, {"fs", "40"}, {"fw", "30"}});
    wait(2);
    signIn(game);
    EXPECT_EQ(failedPercentage(), Unknown) << "the player signed in too late";
    restartSignedIn();
    EXPECT_EQ(failedPercentage(), 25) << "30 of 40 players have won";

    setServerValue("levels/LV/l4/fw", "20");
    wait(5);
    EXPECT_EQ(failedPercentage(), 25) << "the new count is loaded at the next start";
    restartSignedIn();
    EXPECT_EQ(failedPercentage(), 50) << "20 of 40 players have won";

    // Without usable counts from the server, the stored ones stay in use.
    for (auto& useless : {Json(), Json("none")}) {
        setServerValue("levels/LV/l4", useless);
        restartSignedIn();
        EXPECT_EQ(failedPercentage(), 50);
    }
    server.reset();
    restartSignedIn();
    EXPECT_EQ(failedPercentage(), 50);
}

} // namespace
