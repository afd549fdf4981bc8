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

/// If the app now uses another server, deletes the settings of the previous server and returns true.
bool resetIfServerChanged() {
    auto* connector = find<ServerConnector>();
    if (!connector) return false;
    std::string previousAddress = Prefs::ConfiguredBy;
    Prefs::ConfiguredBy = connector->address();
    if (previousAddress.empty() || previousAddress == connector->address()) return false;
    for (auto& mapping : configMappings()) // except those that a developer has set
        if (!prefsTables().isOverridden(mapping.preference)) mapping.preference.remove();
    return true;
}

/// True if the preference has no valid stored value. Then each read returns the default that is passed to it.
bool isLost(const PrefRow& row) {
    auto& store = app().preferences();
    auto key = row.storeKey();
    if (std::holds_alternative<std::string_view>(row.defaultValue))
        return store.getText(key, "") != store.getText(key, "?");
    if (std::holds_alternative<float>(row.defaultValue))
        return store.getFloat(key, 0) != store.getFloat(key, 1);
    return store.getInt(key, 0) != store.getInt(key, 1);
}

/// Copies the server's settings to the preferences for which `shouldCopy` returns true.
void copySettings(bool (*shouldCopy)(const PrefRow&)) {
    for (auto& mapping : configMappings()) {
        auto& preference = mapping.preference;
        bool isSetByDeveloper = prefsTables().isOverridden(preference);
        if (isSetByDeveloper || !shouldCopy(preference)) continue;
        if (auto value = mapping.read(cloud().config, mapping.key)) preference.store(*value);
    }
}

} // namespace

void RemoteConfigManager::initializeRemoteConfig() {
    // Deletes the stored level data if this version of the app contains newer data.
    if (Prefs::FileVersion < Constants::DefaultFileVersion) {
        Prefs::LevelData = "";
        Prefs::FileVersion = Constants::DefaultFileVersion;
    }
    auto& config = cloud().config;
    bool wasFetchedBefore = !config.all().empty();
    config.setDefaults(configDefaults());
    bool hasServerChanged = resetIfServerChanged();
    // `config` contains the settings that were last fetched from the current server. Copies them to the
    // preferences now, because the next fetch does this only if it finds changes.
    if (wasFetchedBefore && hasServerChanged) {
        remoteConfigResponse();
    } else if (wasFetchedBefore) {
        copySettings(isLost); // restores values that a damaged file has lost
        applyUnstoredSettings();
    }
    // "numbers" is the version of the server's settings. The callback runs after the first connection, and
    // again when a later connection brings another version.
    versionListener = cloud().session.listenToInfo(
        "numbers", this, [this](const Snapshot& version) { FetchDataAsync(version.text()); });
}

void RemoteConfigManager::FetchDataAsync(const std::string& version) {
    auto onFetched = [this](bool fetched) {
        if (!fetched) return;
        bool hasChanged = cloud().config.activate(); // puts the new settings into use
        if (hasChanged)
            remoteConfigResponse();
        else
            checkLevelFile(); // even now, because the file's last download may have failed
    };
    cloud().config.fetch(CacheSeconds, version, {this, onFetched});
}

/// Copies all settings to the preferences, and notifies the features that use them.
void RemoteConfigManager::remoteConfigResponse() {
    copySettings([](const PrefRow&) { return true; });
    Logger::Log("##### emojiconfig :  ", Prefs::EmojiCongig.get());
    applyUnstoredSettings();
    // `checkLevelFile` and `onCopied` run code of other features. An error there must not prevent the copying
    // above.
    checkLevelFile();
    onCopied();
}

/// Copies settings that aren't stored as preferences to the objects that use them, such as `adBreaks()`.
void RemoteConfigManager::applyUnstoredSettings() {
    auto& config = cloud().config;
    auto flow = config.text("ab_flow_test"); // the player's group in an A/B test
    AB_TEST = flow.empty() ? "A" : flow;
    // The shortest times between two full-screen adverts, and between the app's start and the first advert.
    // Both are in milliseconds.
    if (auto interval = config.integer("interstitialInterval_v1"); interval > 0)
        adBreaks().InterstitialInterval = *interval;
    if (auto sessionInterval = config.integer("interstitialInterval_session"); sessionInterval > 0)
        adBreaks().SessionInterstitialInterval = *sessionInterval;
}

void RemoteConfigManager::checkLevelFile() {
    auto version = cloud().config.integer("lf_v").value_or(0);
    if (version <= Prefs::FileVersion || !std::in_range<int>(version)) return;
    if (auto name = cloud().config.text("lf_name"); !name.empty()) Prefs::FileName = name;
    onNewLevelFile(int(version));
}
