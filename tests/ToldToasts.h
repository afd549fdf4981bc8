#pragma once

#include "StandIn.h"
#include "shared/services/Toasts.h"

/// Takes the place of the toasts: what the player has been told, by its terms.
struct ToldToasts : Object, Toasts {
    ToldToasts() { standIn<Toasts>(*this); }
    void ShowToast(const std::string& term, Text::Parameters, double) override { all.push_back(term); }
    std::vector<std::string> all;
};
