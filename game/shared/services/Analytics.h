#pragma once

#include "platform/App.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// Logs events for statistics about the players' behaviour. The functions never fail and return no result.
class Analytics {
public:
    using Parameters = std::vector<std::pair<std::string, std::string>>;

    virtual ~Analytics() = default;
    /// Logs an event with up to five parameters. If a parameter has an empty value, that parameter and all
    /// after it are left out.
    virtual void logEvent(std::string_view name, const Parameters& parameters = {}) = 0;
    /// Logs a step of a rewarded video, such as "rewarded_opt_in". `placement` is the offer that the video
    /// belongs to, such as "luckySpin".
    virtual void logRewardedEvent(std::string_view name, std::string_view placement) = 0;
    virtual void logEarnedVirtualCurrencyEvent(std::string_view currency, int64_t amount,
                                               std::string_view placement, std::string_view source) = 0;
    virtual void logSpendVirtualCurrencyEvent(std::string_view currency, int64_t amount,
                                              std::string_view item) = 0;
    virtual void logScreen(std::string_view name) = 0;
};

/// Logs an event, if the app has an implementation of `Analytics`.
inline void logEvent(std::string_view name, const Analytics::Parameters& parameters = {}) {
    if (auto* analytics = find<Analytics>()) analytics->logEvent(name, parameters);
}
