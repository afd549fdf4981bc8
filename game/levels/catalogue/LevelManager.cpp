#include "levels/catalogue/LevelManager.h"

#include "backend/cloud/Cloud.h"
#include "backend/config/RemoteConfigManager.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/StatsSync.h"
#include "levels/catalogue/LevelFiles.h"
#include "levels/catalogue/LevelProgress.h"
#include "platform/Device.h"
#include "shared/prefs/LevelPrefs.h"
#include "shell/SceneManager.h"

namespace {

constexpr size_t MaxFileBytes = 8 * 1024 * 1024;

/// True if the level map or a level is open. Then other code must not change `LevelList` or `SelectedLevel`,
/// because these scenes use them.
bool isCampaignOpen() {
    auto scene = SceneManager::GetCurrentSceneName();
    return scene == SceneManager::levelSceneName || scene == SceneManager::Game_Level;
}

/// Returns whether a file name is safe to append to a URL. Only letters, digits and "-_." are allowed.
bool isPlainName(std::string_view name) {
    constexpr std::string_view AllowedCharacters =
        "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.";
    return !name.empty() && name[0] != '.' && name.find_first_not_of(AllowedCharacters) == name.npos;
}

} // namespace

LevelManager::LevelManager() { provide<LevelManager>(*this); }

void LevelManager::listenToServer() {
    if (auto* config = find<RemoteConfigManager>())
        config->onNewLevelFile.connect(this, [this](int version) { downloadFileFromServer(version); });
    auto selectCurrentLevel = [this] {
        // While the map or a level is open, the selection must not change.
        if (!isCampaignOpen()) SelectedLevel = LevelProgress::nextLevel();
    };
    selectCurrentLevel(); // uses the device's progress until the account's is loaded
    statsSync().onStatsLoaded.connect(this, selectCurrentLevel);
    statistics.LoadLevelDataFromServer();
}

// --- Reading the level list at the start

void LevelManager::loadLevels() {
    if (isLoaded) return;
    isLoaded = true;
    // After an update of the app, its own levels can be newer than the downloaded ones. For
    // `DefaultFileVersion`, `downloaded` returns nothing, so that the built-in levels are used.
    if (Prefs::FileVersion < Constants::DefaultFileVersion) {
        Prefs::LevelData.remove();
        Prefs::FileVersion = Constants::DefaultFileVersion;
    }
    LevelFiles::deleteOldFiles();
    if (useLevels(Prefs::LevelData.get())) return; // only developers set `LevelData`
    Prefs::LevelData.remove();
    if (useLevels(LevelFiles::downloaded())) return;
    // The stored file is missing or invalid. Resetting its version makes the game download it again.
    if (Prefs::FileVersion > Constants::DefaultFileVersion) Prefs::FileVersion.remove();
    if (!useLevels(LevelFiles::builtIn())) logLine("levels: the built-in file is missing or invalid");
}

bool LevelManager::useLevels(const std::string& text) {
    auto levels = readLevels(text);
    if (levels)
        LevelList = std::move(*levels);
    else if (!text.empty())
        logLine("levels: a file is invalid: " + levels.problem);
    return levels.has_value();
}

// --- Downloading a newer level list

void LevelManager::downloadFileFromServer(int version) {
    std::string name = Prefs::FileName; // from the remote configuration
    if (!isPlainName(name)) return logLine("levels: the new file's name is invalid");
    auto onReply = [this, version](HttpResponse response) {
        if (!response.ok())
            return logLine("levels: no new file: " + std::to_string(response.status) + " " + response.error);
        stop("takeDownload"); // an older file may still wait to be installed
        run("takeDownload", installDownload(version, std::move(response.body)));
    };
    cloud().send({.url = addresses().levelFileUrl + name, .mostBytes = MaxFileBytes}, {this, onReply});
}

/// Stores a new level file. Uses its levels as soon as no screen of the campaign is open.
Routine LevelManager::installDownload(int version, std::string text) {
    auto newLevels = readLevels(text);
    if (!newLevels) co_return logLine("levels: the downloaded file is invalid: " + newLevels.problem);
    LevelFiles::store(version, text);
    while (isCampaignOpen()) co_await nextFrame();
    LevelList = std::move(*newLevels);
}
