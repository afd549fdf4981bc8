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

/// The layers of the source, from the lowest to the highest. A file may only include files of its own layer
/// and of lower ones.
const Names Layers = {"core", "server", "game", "app", "tools"};
/// The modules inside the layers. Within its layer, a module may only include the modules listed before it.
const std::map<std::string, Names> Modules = {
    {"core", {"platform", "time", "wire", "records", "board", "rules"}},
    {"server",
     {"storage", "records", "numbers", "account", "competition", "rewards", "store", "match", "social",
      "requests", "sessions"}},
    {"game",
     {"shared", "shell", "match", "matchui", "backend", "store", "online", "rooms", "rewards", "levels",
      "progression", "social", "competition", "home"}}};

/// Returns the place of a name in a list, from 0. Returns the size of the list if it doesn't have this name.
size_t positionIn(const Names& names, const std::string& name) {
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

/// Returns the path of an included file. Empty if the file doesn't belong to the project.
fs::path pathOfIncluded(const fs::path& includingFile, const std::string& name) {
    for (auto& folder :
         {fs::path("core"), fs::path("game"), fs::path("tools"), fs::path(), includingFile.parent_path()})
        if (fs::exists(folder / name)) return folder / name;
    return {};
}

TEST(Structure, FilesIncludeOnlyTheirOwnAndLowerLayers) {
    for (auto& layer : Layers)
        forIncludes(layer, [&](const fs::path& file, const std::string& name) {
            auto included = pathOfIncluded(file, name);
            if (included.empty()) return;
            auto includedLayer = included.begin()->string();
            EXPECT_LE(positionIn(Layers, includedLayer), positionIn(Layers, layer))
                << file << " includes " << name;

            // Within a layer, the same applies to its modules.
            auto modules = Modules.find(layer);
            if (includedLayer != layer || modules == Modules.end()) return;
            // Files outside the modules, such as `game/Game.cpp`, may include all modules.
            bool isOutsideModules = std::distance(file.begin(), file.end()) == 2;
            if (isOutsideModules) return;
            auto module = std::next(file.begin())->string(),
                 includedModule = std::next(included.begin())->string();
            ASSERT_LT(positionIn(modules->second, module), modules->second.size())
                << file << " is in a folder that is no module";
            EXPECT_LE(positionIn(modules->second, includedModule), positionIn(modules->second, module))
                << file << " includes " << name;
        });
}

TEST(Structure, OnlyTheAppLayerIncludesQt) {
    for (auto* layer : {"core", "server", "game"})
        forIncludes(layer, [&](const fs::path& file, const std::string& name) {
            EXPECT_FALSE(name.starts_with("Q")) << file << " includes " << name;
        });
}

// The server can run on another computer. So the game's features must send messages to it instead of calling
// its functions.
TEST(Structure, OnlyFilesDirectlyInGameIncludeTheServer) {
    forIncludes("game", [&](const fs::path& file, const std::string& name) {
        if (name.starts_with("server/")) {
            EXPECT_EQ(file.parent_path(), "game") << file << " includes " << name;
        }
    });
}

// The JSON library adds seconds to the compile time of every file that includes it.
TEST(Structure, NoHeaderIncludesTheJsonLibrary) {
    for (auto* top : {"core", "game", "app"})
        forIncludes(top, [&](const fs::path& file, const std::string& name) {
            if (file.extension() != ".h" || file.filename() == "Json.h") return;
            EXPECT_TRUE(name != "platform/Json.h" && name != "nlohmann/json.hpp")
                << file << " must include platform/JsonName.h instead, which declares the type";
        });
}

TEST(Structure, EachSoundIsPlayedSomewhere) {
    std::string sourceText;
    for (auto& entry : fs::recursive_directory_iterator("game"))
        if (entry.path().extension() == ".cpp" || entry.path().filename() == "CoinBurst.h")
            sourceText += textOf(entry.path());
    static const std::regex declaration(R"(SoundEffect (\w+)\{)");
    auto clips = textOf("game/shared/services/Clips.h");
    for (std::sregex_iterator it(clips.begin(), clips.end(), declaration), end; it != end; ++it) {
        auto clip = (*it)[1].str();
        EXPECT_TRUE(std::regex_search(sourceText, std::regex("Clip::" + clip + "\\b"))) << clip;
    }
}

// A feature has the same folder in game/ (or core/), ui/ and tests/.
TEST(Structure, FeatureFoldersHaveOneNameAndAreInstalled) {
    auto isModule = [](const std::string& name) {
        return std::ranges::any_of(
            Modules, [&](auto& layer) { return positionIn(layer.second, name) < layer.second.size(); });
    };
    for (std::string top : {"ui", "tests"})
        for (auto& entry : fs::recursive_directory_iterator(top)) {
            auto path = fs::relative(entry.path(), top);
            if (!entry.is_directory() || path.filename() == "parts" || !isModule(*path.begin())) continue;
            EXPECT_TRUE(fs::is_directory("game" / path) || fs::is_directory("core" / path))
                << entry.path() << " has no folder in game/ or core/";
        }

    // `Game.cpp` must name each feature. Otherwise, the feature would be missing without an error.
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
