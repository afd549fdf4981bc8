#include "backend/logs/Logger.h"

#include "platform/App.h"

#include <gmock/gmock.h>

#include <map>

TEST(Logger, WritesInDevelopersBuildsOnly) {
    std::vector<std::string> lines;
    App game{{.log = [&](auto line) { lines.emplace_back(line); }}};
    App::Enter in(game);
    Logger::LogWarning("bet ", 5, " is gone");
    Logger::LogDictionary("Bets", std::map<std::string, int>{{"a", 1}, {"b", 2}});
    auto written = testing::ElementsAre("Warning: bet 5 is gone", "Bets Key:a  ||   Value: 1",
                                        "Bets Key:b  ||   Value: 2");
    if (Logger::Enabled)
        EXPECT_THAT(lines, written);
    else
        EXPECT_THAT(lines, testing::IsEmpty());
}
