#pragma once

#include "shared/services/Backend.h"

/// Posts rows about starts, matches and levels to the makers' log, one request for each. Nobody waits for the
/// answer, and a row that is made offline is lost.
class BigQueryManager : public Object, public MatchLog {
public:
    BigQueryManager() { provide<MatchLog>(*this); }

    void SendGameLaunchData(const std::string& launchCode) override;
    void SendLevelStats(int level, const std::string& event) override;
    /// The variant is the one that is chosen in the session state.
    void SendOnlineMatchData(int players, int variant, int gameType, bool running) override;

private:
    static void sendLogging(const Json& row, const char* infoType);
};
