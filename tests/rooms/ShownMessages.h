#pragma once

#include "ReplaceService.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/Toasts.h"

/// Records the text keys of the messages that the app shows, and how many missing coins the shop offers.
struct ShownMessages : Object, Toasts, ShopRedirection {
    ShownMessages() {
        replaceService<Toasts>(*this);
        replaceService<ShopRedirection>(*this);
    }
    void ShowToast(const std::string& term, Text::Parameters, double) override { all.push_back(term); }
    bool Show_ShopRedirection(Currency, int64_t missing) override {
        all.push_back("missing coins: " + std::to_string(missing));
        return true;
    }
    std::vector<std::string> all;
};
