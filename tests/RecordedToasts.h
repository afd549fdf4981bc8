#pragma once

#include "ReplaceService.h"
#include "shared/services/Toasts.h"

/// A fake `Toasts` that records the text key of each message to the player.
struct RecordedToasts : Object, Toasts {
    RecordedToasts() { replaceService<Toasts>(*this); }
    void ShowToast(const std::string& term, Text::Parameters, double) override { all.push_back(term); }
    /// Empty if there was no toast.
    std::string last() const { return all.empty() ? "" : all.back(); }

    std::vector<std::string> all;
};
