#pragma once

#include <string>
#include <vector>

struct Country {
    std::string name, code;
};

/// All countries by their names in the player's language, in its order.
std::vector<Country> countries();
/// Empty for a code that is none.
std::string countryName(const std::string& code);
