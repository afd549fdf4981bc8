#pragma once

#include "shared/services/Backend.h"

/// Sends data about starts, matches and levels to the developers' log, with one request for each row. The
/// game doesn't wait for the answer. Rows from offline play are lost.
class BigQueryManager : public Object, public MatchLog {
public:
    BigQueryManager() { provide<MatchLog>(*this); }

    void SendGameLaunchData(const std::string& launchCode) override;
    void SendLevelStats(int level, const std::string& event) override;
    /// `variant` is ignored, because `chosenMatch()` has it, too.
    void SendOnlineMatchData(int players, int variant, int gameType, bool running) override;

private:
    static void sendLogging(const Json& row, const char* infoType);
};
