#include "backend/config/RemoteConfigManager.h"

#include "backend/cloud/Cloud.h"
#include "backend/config/ConfigPrefs.h"
#include "backend/config/ConfigTable.h"
#include "backend/logs/Logger.h"
#include "platform/Connection.h"
#include "platform/PreferenceStore.h"
#include "shared/Constants.h"
#include "shared/prefs/LevelPrefs.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/session/AdBreaks.h"

namespace {

constexpr double CacheSeconds = 30 * 60;

/// Resets the settings that the previous server has sent, because the current server might not send the same
/// keys. Returns true if the app has changed its server.
bool leaveOtherServer() {
    auto* connector = find<ServerConnector>();
    if (!connector) return false;
    std::string before = Prefs::ConfiguredBy;
    Prefs::ConfiguredBy = connector->address();
    if (before.empty() || before == connector->address()) return false;
    for (auto& mirror : configMirrors())
        if (!prefsTables().isSetByHand(mirror.target)) mirror.target.remove();
    return true;
}

/// True if the stored value is missing or has the wrong type. The store then returns whatever default it is
/// given, so two different defaults give different results.
bool isLost(const PrefRow& row) {
    auto& store = app().preferences();
    auto key = row.storeKey();
    if (std::holds_alternative<std::string_view>(row.missing))
        return store.getText(key, "") != store.getText(key, "?");
    if (std::holds_alternative<float>(row.missing)) return store.getFloat(key, 0) != store.getFloat(key, 1);
    return store.getInt(key, 0) != store.getInt(key, 1);
}

void copy(bool (*isDue)(const PrefRow&)) {
    for (auto& [key, read, target] : configMirrors())
        if (!prefsTables().isSetByHand(target) && isDue(target))
            if (auto value = read(cloud().config, key)) target.store(*value);
}

} // namespace

void RemoteConfigManager::initializeRemoteConfig() {
    if (Prefs::FileVersion < Constants::DefaultFileVersion) {
        Prefs::LevelData = "";
        Prefs::FileVersion = Constants::DefaultFileVersion;
    }
    auto& config = cloud().config;
    bool wasFetchedBefore = !config.all().empty();
    config.setDefaults(configDefaults());
    bool hasMoved = leaveOtherServer();
    // Copies the stored settings now, because the fetch reports only changes, and may not succeed.
    if (wasFetchedBefore && hasMoved) {
        remoteConfigResponse();
    } else if (wasFetchedBefore) {
        copy(isLost); // restores values that a damaged file has lost
        copyForThisRun();
    }
    line = cloud().session.listenToInfo("numbers", this,
                                        [this](const Snapshot& numbers) { FetchDataAsync(numbers.text()); });
}

void RemoteConfigManager::FetchDataAsync(const std::string& numbers) {
    auto take = [this](bool fetched) {
        if (!fetched) return;
        // Checks the level file even if no setting has changed, because its last download may have failed.
        cloud().config.activate() ? remoteConfigResponse() : checkLevelFile();
    };
    cloud().config.fetch(CacheSeconds, numbers, {this, take});
}

void RemoteConfigManager::remoteConfigResponse() {
    copy([](const PrefRow&) { return true; });
    Logger::Log("##### emojiconfig :  ", Prefs::EmojiCongig.get());
    copyForThisRun();
    // Notifies other features last, so that an error in their code can't prevent a setting from being copied.
    checkLevelFile();
    onCopied();
}

/// Copies the settings that aren't stored in preferences to the objects that use them.
void RemoteConfigManager::copyForThisRun() {
    auto& config = cloud().config;
    auto flow = config.text("ab_flow_test");
    AB_TEST = flow.empty() ? "A" : flow;
    if (auto between = config.integer("interstitialInterval_v1"); between > 0)
        adBreaks().InterstitialInterval = *between;
    if (auto first = config.integer("interstitialInterval_session"); first > 0)
        adBreaks().SessionInterstitialInterval = *first;
}

void RemoteConfigManager::checkLevelFile() {
    auto version = cloud().config.integer("lf_v").value_or(0);
    if (version <= Prefs::FileVersion || !std::in_range<int>(version)) return;
    if (auto name = cloud().config.text("lf_name"); !name.empty()) Prefs::FileName = name;
    onNewLevelFile(int(version));
}
