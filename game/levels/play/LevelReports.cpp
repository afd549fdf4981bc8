#include "levels/play/LevelReports.h"

#include "levels/catalogue/LevelNumbers.h"
#include "levels/catalogue/LevelProgress.h"
#include "levels/play/PlayPrefs.h"
#include "match/striker/StrikerReports.h"
#include "platform/Json.h"
#include "records/UserStats_Node.h"
#include "rules/LevelRules.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/Tutorials.h"

namespace {

enum Status { Started, Won };

/// Reports a start or a win of a level to the server, in two calls. With the first, the server counts all
/// starts and wins. With the second, it counts only each player's first start and first win of the level.
void UpdateLevelStats(int position, Status status, const Pref<int>& highestReported) {
    bool isFirst = position > highestReported;
    if (isFirst) highestReported = position;
    auto* server = find<CloudFunctionCaller>();
    if (!server) return;
    Json record{{"level", position}, {"status", int(status)}};
    server->CallFunction("UpdateLevelStats", record, {});
    if (!hasInternet()) return;
    record["fs"] = int(isFirst && status == Started); // 1 for the first start
    record["fw"] = int(isFirst && status == Won);     // 1 for the first win
    server->CallFunction("UpdateLevelStats", record, {});
}

/// Sends the start or the end of a level to the developers' log. The prefix "F" marks the player's first
/// start or end of this level.
void SendLevelStats(int position, const std::string& event, bool isNextLevel, const Pref<int>& lastLogged) {
    bool isFirst = isNextLevel && lastLogged != position;
    if (isFirst) lastLogged = position;
    if (auto* log = find<MatchLog>()) log->SendLevelStats(position, isFirst ? "F" + event : event);
}

/// Logs the start of a new player's first match. Players in test group "B" have the short tutorial.
void logFirstGame() {
    constexpr int NotBegun = 0, Begun = 1, AllLogged = 3; // values of `FTU_2_Gameplay`
    if (Prefs::TutorialAB == "B") {
        if (Prefs::FTU_2_Gameplay != NotBegun) return;
        logEvent("FTU_2_First_Game_begin", {{"Game_Made", matchKind()}});
        Prefs::FTU_2_Gameplay = Begun;
    } else if (tutorials().Tutorial2()) {
        logEvent("FTU_Level_1_begin");
        Prefs::FTU_2_Gameplay = AllLogged; // so that the events "FTU_2_..." of group "B" aren't logged
    }
}

} // namespace

void LevelReports::reportStart(int position) {
    if (auto* analytics = find<Analytics>()) analytics->logScreen("Level Game Play ");
    auto label = LevelNumbers::label(position);
    logEvent("level_start", {{"level_name", label}});
    logEvent("GAME_BEGIN", {{"mode", "level"}, {"submode", label}});
    logFirstGame();
    // `UpdateLevelStats` is for the server's statistics, and `SendLevelStats` for the developers' log.
    UpdateLevelStats(position, Started, Prefs::LevelEntryFirstTime);
    bool isNextLevel =
        position == LevelProgress::nextLevel() && getStarsAtLevel(&PlayerStats(), position) <= 0;
    constexpr const char* LevelStart = "LS"; // the event's code in the developers' log
    // `levelPlayedFirst` stores the position, so that a later start of the level isn't logged as its first.
    SendLevelStats(position, LevelStart, isNextLevel, Prefs::levelPlayedFirst);
}

void LevelReports::reportEnd(int position, bool won) {
    if (won) UpdateLevelStats(position, Won, Prefs::LevelCompletionFirstTime);
    constexpr const char* LevelEnd = "LC";
    bool isNextLevel = position == LevelProgress::nextLevel();
    SendLevelStats(position, LevelEnd, isNextLevel, Prefs::levelCompletedFirst);
}

void LevelReports::reportExit(int position, int shotsFired) {
    logEvent(
        "GAME_LEFT",
        {{"mode", "level"}, {"submode", LevelNumbers::label(position)}, {"no", std::to_string(shotsFired)}});
    if (position == 0 && tutorials().Tutorial2()) logFirstLevelEvent("FTU_Level1_left");
}

void LevelReports::logFirstLevelEvent(const char* event) {
    if (Prefs::TutorialAB == "A") logEvent(event);
}
