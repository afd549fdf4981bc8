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
            if (top || other == included || rankOf(other) == long(Folders.size())) continue;
            EXPECT_LE(rankOf(other), rankOf(folder)) << path << " includes " << included;
        }
    }
    EXPECT_GT(files, 20);
}

} // namespace
