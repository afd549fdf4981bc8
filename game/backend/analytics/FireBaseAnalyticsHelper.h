#pragma once

#include "backend/analytics/AnalyticsEvents.h"
#include "backend/analytics/JournalFile.h"
#include "platform/App.h"
#include "platform/JsonName.h"
#include "shared/services/Analytics.h"

#include <optional>

/// Writes analytics events to a file in the data folder. Each line is a JSON object:
///
///     {"time":1767225600000,"event":"GAME_BEGIN","parameters":{"mode":"computer","submode":"BW"}}
///     {"time":1767225600000,"property":"league","value":"Gold"}
class FireBaseAnalyticsHelper : public Object, public Analytics, public AnalyticsEvents {
public:
    static constexpr const char* FileName = "analytics.jsonl";
    static constexpr size_t MaxBytes = 1'000'000, MaxParameters = 5;

    FireBaseAnalyticsHelper();

    void logEvent(std::string_view name, const Parameters& parameters = {}) override;
    /// Logs empty parameters, too. `logEvent` logs only the parameters before the first empty one.
    void logEventInFireBase(std::string_view name, const Parameters& parameters);

    void logRewardedEvent(std::string_view name, std::string_view placement) override;
    void logEarnedVirtualCurrencyEvent(std::string_view currency, int64_t amount, std::string_view placement,
                                       std::string_view source) override;
    void logSpendVirtualCurrencyEvent(std::string_view currency, int64_t amount,
                                      std::string_view item) override;
    void logScreen(std::string_view name) override;
    /// Logs that an advertiser has paid for an advert that was shown.
    void SendLogEvent_For_Ads(const std::string& valuemicros, const std::string& currency,
                              const std::string& precision, const std::string& adunitid,
                              const std::string& network);
    /// Logs a property that the player has from now on, such as their league. Does nothing if the app was
    /// built without adverts.
    void setProperty(std::string_view propertyName, std::string_view propertyValue);

private:
    void write(const Json& line);

    std::optional<JournalFile> journal;
};
