#pragma once

#include <string>
#include <vector>

struct Country {
    std::string name, code;
};

/// Returns all countries with their names in the player's language, in that language's order.
std::vector<Country> countries();
/// Returns "" if the country code is unknown.
std::string countryName(const std::string& code);
