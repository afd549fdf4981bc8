#pragma once

#include "backend/analytics/AnalyticsEvents.h"
#include "backend/analytics/JournalFile.h"
#include "platform/App.h"
#include "platform/JsonName.h"
#include "shared/services/Analytics.h"

#include <optional>

/// Writes down what players do, a line of JSON for each, in the data folder:
///
///     {"time":1767225600000,"event":"GAME_BEGIN","parameters":{"mode":"computer","submode":"BW"}}
///     {"time":1767225600000,"property":"league","value":"Gold"}
class FireBaseAnalyticsHelper : public Object, public Analytics, public AnalyticsEvents {
public:
    static constexpr const char* FileName = "analytics.jsonl";
    static constexpr size_t MostBytes = 1'000'000, MostParameters = 5;

    FireBaseAnalyticsHelper();

    void logEvent(std::string_view name, const Parameters& parameters = {}) override;
    /// The same with empty values kept.
    void logEventInFireBase(std::string_view name, const Parameters& parameters);

    void logRewardedEvent(std::string_view name, std::string_view placement) override;
    void logEarnedVirtualCurrencyEvent(std::string_view currency, int64_t amount, std::string_view placement,
                                       std::string_view source) override;
    void logSpendVirtualCurrencyEvent(std::string_view currency, int64_t amount,
                                      std::string_view item) override;
    void logScreen(std::string_view name) override;
    /// An advert that was paid for.
    void SendLogEvent_For_Ads(const std::string& valuemicros, const std::string& currency,
                              const std::string& precision, const std::string& adunitid,
                              const std::string& network);
    /// Something that holds for the player from now on. Only in a game that has its adverts.
    void setProperty(std::string_view propertyName, std::string_view propertyValue);

private:
    void write(const Json& line);

    std::optional<JournalFile> journal;
};
