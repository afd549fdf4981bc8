#include "backend/cloud/RemoteConfig.h"

#include "platform/Json.h"
#include "platform/Numbers.h"
#include "platform/PreferenceStore.h"

RemoteConfig::Values& RemoteConfig::activeValues() {
    if (!currentValues)
        currentValues =
            readRecordText<Values>(app().preferences().getText(session.preferenceKey("configuration")))
                .value_or(Values{});
    return *currentValues;
}

/// Loads the settings from the server, unless the stored ones are recent and have the right version.
void RemoteConfig::fetch(double cacheSeconds, const std::string& version, Reply<bool> done) {
    auto ageMs = app().utc() - activeValues().fetchedAt; // negative if the device's clock was changed
    bool isRecent = ageMs >= 0 && double(ageMs) < cacheSeconds * 1000;
    bool hasValues = !activeValues().byKey.empty() && activeValues().version == version;
    if (hasValues && isRecent) return done(true);
    // `Kind::Write` waits for a connection. With `Kind::Read`, the request would fail if the game is started
    // offline.
    session.request({{"op", "config"}}, Session::Kind::Write, [=, this](const Snapshot& answer) {
        auto values = answer.as<TextMap<std::string>>();
        if (values) fetchedValues = Values{app().utc(), std::move(*values), version};
        done(values.has_value());
    });
}

bool RemoteConfig::activate() {
    if (!fetchedValues) return false;
    bool differs = fetchedValues->byKey != activeValues().byKey;
    currentValues = std::exchange(fetchedValues, std::nullopt);
    app().preferences().setText(session.preferenceKey("configuration"), recordText(*currentValues));
    return differs;
}

std::string RemoteConfig::text(std::string_view key) {
    for (auto* values : {&activeValues().byKey, &defaults})
        if (auto* value = values->find(key)) return *value;
    return {};
}

std::optional<int64_t> RemoteConfig::integer(std::string_view key) { return numberOf<int64_t>(text(key)); }
std::optional<double> RemoteConfig::number(std::string_view key) { return numberOf<double>(text(key)); }

bool RemoteConfig::flag(std::string_view key) {
    auto value = text(key);
    return value == "1" || value == "true" || value == "True";
}

TextMap<std::string> RemoteConfig::all() {
    auto values = defaults;
    for (auto& [key, value] : activeValues().byKey) values[key] = value;
    return values;
}
