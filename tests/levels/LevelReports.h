/*
 * Takes the place of the `MatchLog` service and turns its calls into short texts in `all`, in call
 * order, for tests to compare.
 */
#pragma once

#include "ReplaceService.h"
#include "shared/services/Backend.h"

#include <map>

/// Records the levels and matches that are reported to the developers' log, such as "first start of level 3".
struct LevelReports : Object, MatchLog {
    LevelReports() { replaceService<MatchLog>(*this); }
    void SendGameLaunchData(const std::string&) override {}
    void SendLevelStats(int position, const std::string& code) override {
        static const std::map<std::string, std::string> events{{"FLS", "first start"},
                                                               {"LS", "start"},
                                                               {"FLC", "first end"},
                                                               {"LC", "end"},
                                                               {"LL", "loss and continuation"}};
        // `at` throws for a code without an entry, so an unknown event can't pass unnoticed. "FLC"
        // at position 3 gives "first end of level 3".
        all.push_back(events.at(code) + " of level " + std::to_string(position));
    }
    void SendOnlineMatchData(int, int, int, bool running) override {
        if (!running) all.push_back("match over");
    }
    std::vector<std::string> all;
};
