#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>

namespace fs = std::filesystem;

namespace {

const std::vector<std::string> Folders = {"platform", "shared",      "shell",  "match",       "matchui",
                                          "backend",  "store",       "online", "rooms",       "rewards",
                                          "levels",   "progression", "social", "competition", "home"};

long rankOf(const std::string& folder) {
    return std::find(Folders.begin(), Folders.end(), folder) - Folders.begin();
}

// What a lower folder needs of a higher one it asks for through a role; and only app/ knows Qt.
TEST(Structure, FoldersIncludeOnlyWhatLiesBelowThem) {
    std::regex include(R"(^\s*#include\s+[<"]([^">]+)[">])");
    int files = 0;
    for (auto& entry : fs::recursive_directory_iterator("src")) {
        if (!entry.is_regular_file()) continue;
        auto path = fs::relative(entry.path(), "src");
        auto folder = path.begin()->string();
        bool top = std::next(path.begin()) == path.end(); // Game.cpp, which knows everybody
        if (!top) {
            ASSERT_LT(rankOf(folder), long(Folders.size())) << folder << " is no folder of the plan";
        }
        ++files;
        std::ifstream file(entry.path());
        std::smatch found;
        for (std::string line; std::getline(file, line);) {
            if (!std::regex_search(line, found, include)) continue;
            auto included = found[1].str();
            EXPECT_TRUE(included[0] != 'Q' && included.find("Qt") == std::string::npos)
                << path << ": " << line;
            auto other = included.substr(0, included.find('/'));
            EXPECT_TRUE(top || other != "server") << path << " knows the server only by its line";
            if (top || other == included || rankOf(other) == long(Folders.size())) continue;
            EXPECT_LE(rankOf(other), rankOf(folder)) << path << " includes " << included;
        }
    }
    EXPECT_GT(files, 20);
}

// It runs on its own too, and must judge a shot by nothing but the board's bodies and the rules.
TEST(Structure, TheServerIncludesNothingOfTheGamesOwn) {
    std::regex include(R"(^\s*#include\s+("|<Q).*)");
    std::regex allowed(
        R"(#include "(server/|platform/|shared/|match/(rules/|board/Board(Bodies|Sheet)\.h)).*)");
    int includes = 0;
    for (auto& entry : fs::recursive_directory_iterator("server")) {
        if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);) {
            if (!std::regex_match(line, include)) continue;
            ++includes;
            EXPECT_TRUE(std::regex_match(line, allowed)) << entry.path() << ": " << line;
        }
    }
    EXPECT_GT(includes, 20);
}

std::string textOf(const fs::path& file) {
    std::ifstream stream(file);
    return {std::istreambuf_iterator<char>(stream), {}};
}

// It takes seconds to compile, in every file that gets it.
TEST(Structure, NoHeaderOfTheGameBringsTheJsonLibrary) {
    for (auto* top : {"src", "app"})
        for (auto& entry : fs::recursive_directory_iterator(top)) {
            if (entry.path().extension() != ".h" || entry.path().filename() == "Json.h") continue;
            auto text = textOf(entry.path());
            for (auto* library : {"#include \"platform/Json.h\"", "nlohmann/json.hpp"})
                EXPECT_EQ(text.find(library), text.npos)
                    << entry.path() << ": platform/JsonName.h has the name";
        }
}

TEST(Structure, AFeatureHasOneNameAndIsInstalled) {
    for (std::string top : {"ui", "tests"})
        for (auto& entry : fs::recursive_directory_iterator(top)) {
            auto path = fs::relative(entry.path(), top);
            if (!entry.is_directory() || path.filename() == "parts" ||
                rankOf(*path.begin()) == long(Folders.size()))
                continue;
            EXPECT_TRUE(fs::is_directory("src" / path)) << entry.path() << " has no folder in src/";
        }
    // One that is forgotten would be left out without a word.
    auto game = textOf("src/Game.cpp");
    std::regex install(R"(void (install\w+)\(App&)");
    for (auto& entry : fs::recursive_directory_iterator("src")) {
        if (entry.path().filename() != "install.cpp") continue;
        auto text = textOf(entry.path());
        std::smatch found;
        ASSERT_TRUE(std::regex_search(text, found, install)) << entry.path();
        EXPECT_NE(game.find("FEATURE(" + found[1].str() + ")"), game.npos) << entry.path();
    }
}

} // namespace
