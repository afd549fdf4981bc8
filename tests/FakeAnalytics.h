#pragma once

#include "ReplaceService.h"
#include "shared/services/Analytics.h"

/// Records each analytics event as a line, such as "GAME_COMPLETE mode=level" or "rewarded_failed extraLife".
struct FakeAnalytics : Object, Analytics {
    FakeAnalytics() { replaceService<Analytics>(*this); }
    void logEvent(std::string_view name, const Parameters& parameters) override {
        note({name});
        for (auto& [key, value] : parameters) events.back() += " " + key + "=" + value;
    }
    void logRewardedEvent(std::string_view name, std::string_view placement) override {
        note({name, placement});
    }
    void logEarnedVirtualCurrencyEvent(std::string_view currency, int64_t amount, std::string_view placement,
                                       std::string_view source) override {
        note({"earned", std::to_string(amount), currency, placement, source});
    }
    void logSpendVirtualCurrencyEvent(std::string_view currency, int64_t amount,
                                      std::string_view item) override {
        note({"spent", std::to_string(amount), currency, item});
    }
    void logScreen(std::string_view) override {}

    std::vector<std::string> events;

private:
    void note(std::initializer_list<std::string_view> words) {
        auto& line = events.emplace_back();
        for (auto word : words) line.append(line.empty() ? "" : " ").append(word);
    }
};
