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

constexpr size_t MostFileBytes = 8 * 1024 * 1024;

/// True if the level map or a level is open. Then other code must not change `LevelList` or `SelectedLevel`,
/// because these scenes use them.
bool isCampaignOpen() {
    auto scene = SceneManager::GetCurrentSceneName();
    return scene == SceneManager::levelSceneName || scene == SceneManager::Game_Level;
}

/// Returns whether a file name is safe to append to a URL. Only letters, digits and "-_." are allowed.
bool isPlainName(std::string_view name) {
    constexpr std::string_view Signs = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.";
    return !name.empty() && name[0] != '.' && name.find_first_not_of(Signs) == name.npos;
}

} // namespace

LevelManager::LevelManager() { provide<LevelManager>(*this); }

void LevelManager::followBackend() {
    if (auto* config = find<RemoteConfigManager>())
        config->onNewLevelFile.connect(this, [this](int version) { downloadFileFromServer(version); });
    auto selectReached = [this] {
        if (!isCampaignOpen()) SelectedLevel = LevelProgress::reached();
    };
    selectReached(); // uses the device's progress until the account's is loaded
    statsSync().onStatsLoaded.connect(this, selectReached);
    statistics.LoadLevelDataFromServer();
}

// --- Reading the level list at the start

void LevelManager::frame() {
    if (parsing()) ParseLevelsData();
}

void LevelManager::finishParsing() {
    while (parsing()) ParseLevelsData();
}

/// Reads a few levels of the level file. If the file is invalid, continues with the next `Source`.
void LevelManager::ParseLevelsData() {
    if (!reader) {
        if (Prefs::FileVersion < Constants::DefaultFileVersion) {
            Prefs::LevelData.remove();
            Prefs::FileVersion = Constants::DefaultFileVersion;
        }
        LevelFiles::tidy();
        reader.emplace(Prefs::LevelData.get());
    }
    if (reader->readSlice()) return;
    if (reader->problem().empty())
        LevelList = std::move(reader->levels);
    else if (source == BuiltIn)
        logLine("levels: the built-in file is invalid: " + reader->problem());
    else
        return refuseSource();
    reader.reset();
    isParsed = true;
}

void LevelManager::refuseSource() {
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
    auto take = [this, version](HttpResponse response) {
        if (!response.ok())
            return logLine("levels: no new file: " + std::to_string(response.status) + " " + response.error);
        stop("takeDownload");
        run("takeDownload", takeDownload(version, std::move(response.body)));
    };
    cloud().send({.url = addresses().levelFileUrl + name, .mostBytes = MostFileBytes}, {this, take});
}

Routine LevelManager::takeDownload(int version, std::string text) {
    co_await until([this] { return !parsing(); });
    LevelReader fresh(std::move(text));
    while (fresh.readSlice()) co_await nextFrame();
    if (!fresh.problem().empty())
        co_return logLine("levels: the downloaded file is invalid: " + fresh.problem());
    LevelFiles::keep(version, fresh.text());
    while (isCampaignOpen()) co_await nextFrame();
    LevelList = std::move(fresh.levels);
}
