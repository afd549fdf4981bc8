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

/// The layers of the source, and the modules of the layers that have some. A file may include files of its
/// own layer and of those listed before it. Within its layer, it may include its own module and those listed
/// before it.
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

/// Calls `each` for every include line in a folder's source files, with the file and the included name.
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

/// Returns the path of an included file of the project; empty for a file from outside.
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
            // Files outside the modules, such as `Game.cpp`, may include all modules.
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

// The game and its server may run on two computers, so they may only use a connection to reach each other.
TEST(Structure, OnlyWhatJoinsThemIncludesTheServerInTheGame) {
    forIncludes("game", [&](const fs::path& file, const std::string& name) {
        if (name.starts_with("server/")) {
            EXPECT_EQ(file.parent_path(), "game") << file << " includes " << name;
        }
    });
}

// The JSON library adds seconds to the compile time of every file that includes it.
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
    // If `Game.cpp` didn't name a feature, the feature would be missing without any error.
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
