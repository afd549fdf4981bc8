#include "backend/cloud/RemoteConfig.h"

#include "platform/Json.h"
#include "platform/Numbers.h"
#include "platform/PreferenceStore.h"

RemoteConfig::Values& RemoteConfig::active() {
    if (!restored)
        restored = readRecordText<Values>(app().preferences().getText(session.keyFor("configuration")))
                       .value_or(Values{});
    return *restored;
}

void RemoteConfig::fetch(double cacheSeconds, const std::string& numbers, Reply<bool> done) {
    auto age = app().utc() - active().fetched;
    bool isYoung = age >= 0 && double(age) < cacheSeconds * 1000;
    if (!active().byKey.empty() && isYoung && active().numbers == numbers) return done(true);
    // `Kind::Write` waits for a connection. With `Kind::Read`, the request would fail if the game is started
    // offline.
    session.request({{"op", "config"}}, Session::Kind::Write, [=, this](const Snapshot& answer) {
        auto values = answer.as<TextMap<std::string>>();
        if (values) fresh = Values{app().utc(), std::move(*values), numbers};
        done(values.has_value());
    });
}

bool RemoteConfig::activate() {
    if (!fresh) return false;
    bool differs = fresh->byKey != active().byKey;
    restored = std::exchange(fresh, std::nullopt);
    app().preferences().setText(session.keyFor("configuration"), recordText(*restored));
    return differs;
}

std::string RemoteConfig::text(std::string_view key) {
    for (auto* values : {&active().byKey, &defaults})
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
    for (auto& [key, value] : active().byKey) values[key] = value;
    return values;
}
