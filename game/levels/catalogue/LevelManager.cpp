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
        if (!isCampaignOpen()) SelectedLevel = LevelProgress::nextLevel();
    };
    selectCurrentLevel(); // uses the device's progress until the account's is loaded
    statsSync().onStatsLoaded.connect(this, selectCurrentLevel);
    statistics.LoadLevelDataFromServer();
}

// --- Reading the level list at the start

void LevelManager::frame() {
    if (isParsing()) ParseLevelsData();
}

void LevelManager::finishParsing() {
    while (isParsing()) ParseLevelsData();
}

/// Reads a few levels of the level file. If the file is invalid, continues with the next `Source`.
void LevelManager::ParseLevelsData() {
    if (!reader) {
        if (Prefs::FileVersion < Constants::DefaultFileVersion) {
            Prefs::LevelData.remove();
            Prefs::FileVersion = Constants::DefaultFileVersion;
        }
        LevelFiles::deleteOldFiles();
        reader.emplace(Prefs::LevelData.get());
    }
    if (reader->readNextLevels()) return;
    if (reader->problem().empty())
        LevelList = std::move(reader->levels);
    else if (source == BuiltIn)
        logLine("levels: the built-in file is invalid: " + reader->problem());
    else
        return useNextSource();
    reader.reset();
    isParsed = true;
}

void LevelManager::useNextSource() {
    if (!reader->text().empty()) logLine("levels: a stored file is invalid: " + reader->problem());
    if (source == Cached) {
        Prefs::LevelData.remove();
        source = Downloaded;
        reader.emplace(LevelFiles::downloaded());
        return;
    }
    // The stored file is missing or invalid. Resetting its version makes the game download it again.
    if (Prefs::FileVersion > Constants::DefaultFileVersion) Prefs::FileVersion.remove();
    source = BuiltIn;
    reader.emplace(LevelFiles::builtIn());
}

// --- Downloading a newer level list

void LevelManager::downloadFileFromServer(int version) {
    std::string name = Prefs::FileName;
    if (!isPlainName(name)) return logLine("levels: the new file's name is invalid");
    auto onReply = [this, version](HttpResponse response) {
        if (!response.ok())
            return logLine("levels: no new file: " + std::to_string(response.status) + " " + response.error);
        stop("takeDownload");
        run("takeDownload", installDownload(version, std::move(response.body)));
    };
    cloud().send({.url = addresses().levelFileUrl + name, .mostBytes = MaxFileBytes}, {this, onReply});
}

Routine LevelManager::installDownload(int version, std::string text) {
    co_await until([this] { return !isParsing(); });
    LevelReader newReader(std::move(text));
    while (newReader.readNextLevels()) co_await nextFrame();
    if (!newReader.problem().empty())
        co_return logLine("levels: the downloaded file is invalid: " + newReader.problem());
    LevelFiles::store(version, newReader.text());
    while (isCampaignOpen()) co_await nextFrame();
    LevelList = std::move(newReader.levels);
}
