/*
 * Turns each analytics call into one JSON object and appends it as a line to the journal. Calls
 * for particular events build a list of parameters and pass it to `logEvent`, which cuts the list
 * at the first empty value, or directly to `logEventInFireBase`, which keeps empty values. Both
 * ways end in `write`, after the list is limited to `MaxParameters`. `setProperty` skips these
 * steps and calls `write` itself.
 */
#include "backend/analytics/FireBaseAnalyticsHelper.h"

#include "backend/logs/Logger.h"
#include "platform/Json.h"
#include "records/UserStats_Node.h"
#include "shared/services/Ads.h"
#include "shared/session/DeveloperSwitches.h"
#include "shared/session/PlayerStats.h"

#include <ranges>

using std::string;

// Without a data folder, `journal` stays empty and nothing is stored, but `write` can still print
// the lines.
FireBaseAnalyticsHelper::FireBaseAnalyticsHelper() {
    provide<Analytics>(*this);
    provide<FireBaseAnalyticsHelper>(*this);
    if (auto& folder = app().dataFolder(); !folder.empty())
        journal.emplace(std::filesystem::path(folder) / FileName, MaxBytes);
}

// The developer switch works independently of the journal. `JournalFile::append` silently drops a
// line that is longer than `MaxBytes`, including its line break.
void FireBaseAnalyticsHelper::write(const Json& line) {
    if (developerSwitches().printFirebaseAnalytics) logLine("analytics: " + jsonText(line));
    if (journal) journal->append(jsonText(line));
}

void FireBaseAnalyticsHelper::logEventInFireBase(std::string_view name, const Parameters& parameters) {
    Logger::Log("Analytics - eventName : ", name);
    auto pairs = Json::object();
    // Keeps the first five parameters and drops the rest without a message, so of seven, the last
    // two are lost. Starting from `Json::object()` makes an event without parameters contain `{}`
    // and not null.
    for (auto& [key, value] : parameters | std::views::take(MaxParameters)) pairs[key] = value;
    write({{"time", app().utc()}, {"event", name}, {"parameters", pairs}});
}

// For the values "computer", "" and "3", only the first is logged, although the third is set. If
// no value is empty, `firstEmpty` is the end and the whole list is copied.
void FireBaseAnalyticsHelper::logEvent(std::string_view name, const Parameters& parameters) {
    auto firstEmpty = std::ranges::find_if(parameters, [](auto& pair) { return pair.second.empty(); });
    logEventInFireBase(name, Parameters(parameters.begin(), firstEmpty));
}

// `stage` is "0" if the player's stats are not available. An empty `placement` removes `stage` as
// well, because `logEvent` stops there.
void FireBaseAnalyticsHelper::logRewardedEvent(std::string_view name, std::string_view placement) {
    auto* stats = decodedStats();
    logEvent(name, {{"placement", string(placement)},
                    {"stage", std::to_string(stats ? stats->multiplayerStats.level : 0)}});
}

void FireBaseAnalyticsHelper::logEarnedVirtualCurrencyEvent(std::string_view currency, int64_t amount,
                                                            std::string_view placement,
                                                            std::string_view source) {
    // Bypasses `logEvent`, so that an empty `placement` doesn't remove the `source` behind it. The
    // amount is stored as text, such as "50".
    logEventInFireBase("earn_virtual_currency", {{"virtual_currency_name", string(currency)},
                                                 {"value", std::to_string(amount)},
                                                 {"placement", string(placement)},
                                                 {"source", string(source)}});
}

void FireBaseAnalyticsHelper::logSpendVirtualCurrencyEvent(std::string_view currency, int64_t amount,
                                                           std::string_view item) {
    // The order matters here: an empty `item` costs only `item_name`, but an empty `currency`
    // would remove all three parameters.
    logEvent("spend_virtual_currency", {{"virtual_currency_name", string(currency)},
                                        {"value", std::to_string(amount)},
                                        {"item_name", string(item)}});
}

void FireBaseAnalyticsHelper::logScreen(std::string_view name) {
    logEventInFireBase("screen_view", {{"screen_name", string(name)}});
}

/// Logs the revenue of an advert. `valuemicros` is in millionths of the currency.
void FireBaseAnalyticsHelper::SendLogEvent_For_Ads(const string& valuemicros, const string& currency,
                                                   const string& precision, const string& adunitid,
                                                   const string& network) {
    // These five parameters use up `MaxParameters`, so a sixth at the end would never be written.
    // A `valuemicros` of "2500" means 0.0025 of the currency.
    logEventInFireBase("paid_ad_impression", {{"valuemicros", valuemicros},
                                              {"currency", currency},
                                              {"precision", precision},
                                              {"adunitid", adunitid},
                                              {"network", network}});
}

// Looks for `Ads` at each call. A property that is set while there is none is dropped, not kept
// for later. An empty value is written as it is.
void FireBaseAnalyticsHelper::setProperty(std::string_view propertyName, std::string_view propertyValue) {
    if (find<Ads>()) write({{"time", app().utc()}, {"property", propertyName}, {"value", propertyValue}});
}
