#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <regex>

namespace fs = std::filesystem;

namespace {

using Names = std::vector<std::string>;

/// The house, floor on floor, and the rooms of the floors that have many. Each file includes what lies on
/// its own floor and those below, and on its own floor its own room and those before it.
const Names Floors = {"core", "server", "game", "app", "tools"};
const std::map<std::string, Names> Rooms = {
    {"core", {"platform", "time", "wire", "records", "board", "rules"}},
    {"server",
     {"storage", "records", "numbers", "account", "competition", "rewards", "store", "match", "social",
      "requests", "sessions"}},
    {"game",
     {"shared", "shell", "match", "matchui", "backend", "store", "online", "rooms", "rewards", "levels",
      "progression", "social", "competition", "home"}}};

size_t placeOf(const Names& names, const std::string& name) {
    return size_t(std::ranges::find(names, name) - names.begin());
}

std::string textOf(const fs::path& file) {
    std::ifstream stream(file);
    return {std::istreambuf_iterator<char>(stream), {}};
}

/// Calls back with each source file of a folder and the name in each of its include lines.
void forIncludes(const std::string& top,
                 const std::function<void(const fs::path&, const std::string&)>& each) {
    static const std::regex include(R"(#include\s+[<"]([^">]+)[">])");
    int files = 0;
    for (auto& entry : fs::recursive_directory_iterator(top)) {
        if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
        ++files;
        auto text = textOf(entry.path());
        for (std::sregex_iterator it(text.begin(), text.end(), include), end; it != end; ++it)
            each(entry.path(), (*it)[1]);
    }
    EXPECT_GT(files, 10) << top;
}

/// Where an included file of the project lies; nothing for one from outside.
fs::path placeOfIncluded(const fs::path& by, const std::string& name) {
    for (auto& folder : {fs::path("core"), fs::path("game"), fs::path("tools"), fs::path(), by.parent_path()})
        if (fs::exists(folder / name)) return folder / name;
    return {};
}

TEST(Structure, AFileIncludesOnlyWhatLiesBelowIt) {
    for (auto& floor : Floors)
        forIncludes(floor, [&](const fs::path& file, const std::string& name) {
            auto included = placeOfIncluded(file, name);
            if (included.empty()) return;
            auto below = included.begin()->string();
            EXPECT_LE(placeOf(Floors, below), placeOf(Floors, floor)) << file << " includes " << name;
            auto rooms = Rooms.find(floor);
            // What lies beside the rooms, as Game.cpp does, knows all of them.
            if (below != floor || rooms == Rooms.end() || std::distance(file.begin(), file.end()) == 2)
                return;
            auto own = placeOf(rooms->second, std::next(file.begin())->string());
            ASSERT_LT(own, rooms->second.size()) << file << " lies in no room of the plan";
            EXPECT_LE(placeOf(rooms->second, std::next(included.begin())->string()), own)
                << file << " includes " << name;
        });
}

TEST(Structure, OnlyTheAppKnowsQt) {
    for (auto* floor : {"core", "server", "game"})
        forIncludes(floor, [&](const fs::path& file, const std::string& name) {
            EXPECT_FALSE(name.starts_with("Q")) << file << " includes " << name;
        });
}

// The game and its server may lie on two machines, so they know each other by their line alone.
TEST(Structure, OnlyWhatJoinsThemIncludesTheServerInTheGame) {
    forIncludes("game", [&](const fs::path& file, const std::string& name) {
        if (name.starts_with("server/")) {
            EXPECT_EQ(file.parent_path(), "game") << file << " includes " << name;
        }
    });
}

// It takes seconds to compile, in every file that gets it.
TEST(Structure, NoHeaderOfTheGameBringsTheJsonLibrary) {
    for (auto* top : {"core", "game", "app"})
        forIncludes(top, [&](const fs::path& file, const std::string& name) {
            if (file.extension() != ".h" || file.filename() == "Json.h") return;
            EXPECT_TRUE(name != "platform/Json.h" && name != "nlohmann/json.hpp")
                << file << ": platform/JsonName.h has the name";
        });
}

TEST(Structure, EachSoundIsHeardSomewhere) {
    std::string played;
    for (auto& entry : fs::recursive_directory_iterator("game"))
        if (entry.path().extension() == ".cpp" || entry.path().filename() == "CoinBurst.h")
            played += textOf(entry.path());
    static const std::regex clip(R"(SoundEffect (\w+)\{)");
    auto clips = textOf("game/shared/services/Clips.h");
    for (std::sregex_iterator it(clips.begin(), clips.end(), clip), end; it != end; ++it)
        EXPECT_TRUE(std::regex_search(played, std::regex("Clip::" + (*it)[1].str() + "\\b"))) << (*it)[1];
}

TEST(Structure, AFeatureHasOneNameAndIsInstalled) {
    auto isRoom = [](const std::string& name) {
        return std::ranges::any_of(
            Rooms, [&](auto& floor) { return placeOf(floor.second, name) < floor.second.size(); });
    };
    for (std::string top : {"ui", "tests"})
        for (auto& entry : fs::recursive_directory_iterator(top)) {
            auto path = fs::relative(entry.path(), top);
            if (!entry.is_directory() || path.filename() == "parts" || !isRoom(*path.begin())) continue;
            EXPECT_TRUE(fs::is_directory("game" / path) || fs::is_directory("core" / path))
                << entry.path() << " has no folder in game/ or core/";
        }
    // One that is forgotten would be left out without a word.
    auto game = textOf("game/Game.cpp");
    std::regex install(R"(void (install\w+)\(App&)");
    for (auto& entry : fs::recursive_directory_iterator("game")) {
        if (entry.path().filename() != "install.cpp") continue;
        auto text = textOf(entry.path());
        std::smatch found;
        ASSERT_TRUE(std::regex_search(text, found, install)) << entry.path();
        EXPECT_NE(game.find("FEATURE(" + found[1].str() + ")"), game.npos) << entry.path();
    }
}

} // namespace
