#pragma once

#include "StandIn.h"
#include "shared/services/Backend.h"

/// Records the reported level events as texts, such as "LS 3" for the start of level 3, and "over" at the end
/// of a match.
struct LevelReports : Object, MatchLog {
    LevelReports() { standIn<MatchLog>(*this); }
    void SendGameLaunchData(const std::string&) override {}
    void SendLevelStats(int level, const std::string& event) override {
        all.push_back(event + " " + std::to_string(level));
    }
    void SendOnlineMatchData(int, int, int, bool running) override {
        if (!running) all.push_back("over");
    }
    std::vector<std::string> all;
};
