#pragma once

#include "platform/App.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// Counts what players do. Never fails, never answers.
class Analytics {
public:
    using Parameters = std::vector<std::pair<std::string, std::string>>;

    virtual ~Analytics() = default;
    /// An event with up to five parameters; the first empty value is left out, with all after it.
    virtual void logEvent(std::string_view name, const Parameters& parameters = {}) = 0;
    /// A step of the way through a rewarded video ("rewarded_opt_in"...), with the player's stage.
    virtual void logRewardedEvent(std::string_view name, std::string_view placement) = 0;
    virtual void logEarnedVirtualCurrencyEvent(std::string_view currency, int64_t amount,
                                               std::string_view placement, std::string_view source) = 0;
    virtual void logSpendVirtualCurrencyEvent(std::string_view currency, int64_t amount,
                                              std::string_view item) = 0;
    virtual void logScreen(std::string_view name) = 0;
};

/// Counts an event, if anybody counts.
inline void logEvent(std::string_view name, const Analytics::Parameters& parameters = {}) {
    if (auto* analytics = find<Analytics>()) analytics->logEvent(name, parameters);
}
