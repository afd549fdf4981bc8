#include "backend/logs/BigQueryManager.h"

#include "backend/hub/Addresses.h"
#include "platform/Device.h"
#include "platform/Json.h"
#include "records/Room.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/DeveloperSwitches.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"
#include "time/Dates.h"

using enum GameTypeEnum;

namespace {

constexpr const char *LevelRow = "4", *LaunchOrMatchRow = "6";

std::string uid() {
    auto* account = find<Account>();
    return account ? account->getCurrentUserId() : "";
}

/// Returns the device's local time as "yyyyMMddHHmmssffff".
std::string timestamp() {
    auto now = Dates::getLocalTime();
    auto digits = Dates::DateTimeText(now);
    std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
    auto milliseconds = (now - std::chrono::floor<std::chrono::seconds>(now)).count();
    auto fraction = std::to_string(10000 + milliseconds * 10).substr(1); // four digits, with leading zeros
    return digits + fraction;
}

void addOrigin(Json& row) {
    row["app_versioncode"] = app().device().versionCode;
    row["country"] = PlayerIdentity::PlayerCountry();
    row["actual_country"] = app().device().country;
}

/// Adds the player's balances and numbers of matches.
void addStats(Json& row, bool withGems) {
    auto* decoded = decodedStats();
    auto stats = decoded ? *decoded : UserStats_Node{};
    row["total_coins_after"] = stats.multiplayerStats.totalCoins;
    if (withGems) row["total_gems_after"] = stats.multiplayerStats.totalGems;
    row["offline_games"] = stats.soloStats.playedCount;
    row["online_games"] = std::max(0, stats.multiplayerStats.totalPlayed);
}

/// Returns the log's code for the kind of opponents, such as "C1" for one computer opponent. Null if there is
/// no code for them.
const char* opponentCode(int players, GameTypeEnum type) {
    auto& chosen = chosenMatch();
    if (chosen.IsOnlineMode()) {
        // "FO1" and "FO2": all players are friends. "TMF2": a friend is the partner, against two others.
        // "TMR2": the partner is random, too. "LM1": one random opponent.
        bool isWithFriends = chosen.PrivateRoomType > 0 || type == PRIVATE;
        if (isWithFriends && !chosen.IsGame2VS2()) return "FO1";
        if (isWithFriends) return chosen.PrivateRoomType == Room::Teams ? "FO2" : "TMF2";
        if (type != MULTIPLAYER) return nullptr;
        return chosen.IsGame2VS2() ? "TMR2" : "LM1";
    }
    // Offline, the opponents are computer players, or friends on the same device.
    if (players == 2) return chosen.IsAgainstComputer() ? "C1" : "FF1";
    if (players == 4) return chosen.IsAgainstComputer() ? "C2" : "FF2";
    return nullptr;
}

/// Returns the log's code for the start or the end of a match, such as "GS_C1F". Null if there is no code for
/// the opponents.
Json matchCode(int players, GameTypeEnum type, bool running) {
    auto& chosen = chosenMatch();
    std::string prefix = running ? "GS_" : "GE_"; // game started, game ended
    if (chosen.GameType == CHALLENGE) return prefix + "Levels";
    auto* opponents = opponentCode(players, type);
    if (!opponents) return nullptr;
    const char* variant = "C"; // classic
    if (chosen.IsDiscPool()) variant = "P";
    if (chosen.IsFreeStyle()) variant = "F";
    return prefix + opponents + variant;
}

} // namespace

void BigQueryManager::SendGameLaunchData(const std::string& launchCode) {
    if (!Prefs::CanSendGameLaunchData) return;
    Json row{{"uid", uid()}};
    addOrigin(row);
    row["tx_detail"] = launchCode;
    addStats(row, /*withGems=*/true);
    sendLogging(row, LaunchOrMatchRow);
}

void BigQueryManager::SendLevelStats(int level, const std::string& event) {
    sendLogging({{"uid", uid()}, {"level", level}, {"event", event}}, LevelRow);
}

/// Logs the start or the end of a match. Despite its name, this function logs offline matches, too.
void BigQueryManager::SendOnlineMatchData(int players, int /*variant*/, int gameType, bool running) {
    auto& chosen = chosenMatch();
    auto& scene = SceneManager::GetCurrentSceneName();
    if (scene == SceneManager::TutorialSceneName || scene == SceneManager::SuperShotSceneName) return;
    bool isLogged =
        chosen.IsOnlineMode() ? Prefs::OnlineGameBigQueryStatus : Prefs::OfflineGameBigQueryStatus;
    if (!isLogged) return;
    if (chosen.IsTeamUpMode() || chosen.HasFourSeats()) players = 4;
    if (chosen.GameType == CHALLENGE) players = 1;

    Json row{{"uid", uid()}, {"match_player", players}};
    addOrigin(row); // the app's version and the player's country
    row["tx_detail"] = matchCode(players, GameTypeEnum(gameType), running);
    row["timestamp"] = timestamp();
    addStats(row, /*withGems=*/false);
    sendLogging(row, LaunchOrMatchRow);
}

/// Sends a row to the developers' log. `infoType` tells the log what kind of row it is.
void BigQueryManager::sendLogging(const Json& row, const char* infoType) {
    if (developerSwitches().printBigQueryLogging) logLine("match log: " + jsonText(row));
    if (auto* http = find<Http>())
        http->send({.url = addresses().loggingUrl,
                    .method = "POST",
                    .headers = {{"Content-Type", "json"}},
                    .body = jsonText({{"infoType", infoType}, {"data", jsonText(row)}})},
                   {});
}
