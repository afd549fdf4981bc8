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

/// These scenes hold positions in the list, and the selected level is theirs.
bool isCampaignOpen() {
    auto scene = SceneManager::GetCurrentSceneName();
    return scene == SceneManager::levelSceneName || scene == SceneManager::Game_Level;
}

/// Nothing that would lead elsewhere at the end of an address.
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
    selectReached(); // by the device's own record, which the server's may just repeat
    statsSync().onStatsLoaded.connect(this, selectReached);
    statistics.LoadLevelDataFromServer();
}

// --- The start's list

void LevelManager::frame() {
    if (parsing()) ParseLevelsData();
}

void LevelManager::finishParsing() {
    while (parsing()) ParseLevelsData();
}

/// One slice of the first source that hasn't been refused.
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
        logLine("levels: the game's own file is refused: " + reader->problem());
    else
        return refuseSource();
    reader.reset();
    isParsed = true;
}

void LevelManager::refuseSource() {
    if (!reader->text().empty()) logLine("levels: a stored file is refused: " + reader->problem());
    if (source == Cached) {
        Prefs::LevelData.remove();
        source = Downloaded;
        reader.emplace(LevelFiles::downloaded());
        return;
    }
    // A file that was lost is asked for again.
    if (Prefs::FileVersion > Constants::DefaultFileVersion) Prefs::FileVersion.remove();
    source = BuiltIn;
    reader.emplace(LevelFiles::builtIn());
}

// --- A newer one

void LevelManager::downloadFileFromServer(int version) {
    std::string name = Prefs::FileName;
    if (!isPlainName(name)) return logLine("levels: the new file has no plain name");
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
    if (!fresh.problem().empty()) co_return logLine("levels: the new file is refused: " + fresh.problem());
    LevelFiles::keep(version, fresh.text());
    while (isCampaignOpen()) co_await nextFrame();
    LevelList = std::move(fresh.levels);
}
