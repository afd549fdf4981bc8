#include "social/profile/Countries.h"

#include "platform/App.h"
#include "platform/Texts.h"
#include "shared/prefs/AccountPrefs.h"

#include <algorithm>
#include <fstream>
#include <sstream>

/// Reads a list of lines such as "India#IN". Skips invalid lines and repeated country codes.
std::vector<Country> countries() {
    std::ifstream translated(app().options().assets + "/countries/" +
                             app().singleton<Texts>().languageCode() + ".txt");
    std::istringstream english(Prefs::CountryData.get());
    std::istream& lines = translated ? static_cast<std::istream&>(translated) : english;
    std::vector<Country> all;
    for (std::string line; std::getline(lines, line);) {
        auto separator = line.find('#');
        if (separator == line.npos || separator == 0) continue;
        Country country{line.substr(0, separator), line.substr(separator + 1)};
        if (!country.code.empty() && !std::ranges::count(all, country.code, &Country::code))
            all.push_back(std::move(country));
    }
    return all;
}

std::string countryName(const std::string& code) {
    auto all = countries();
    auto found = std::ranges::find(all, code, &Country::code);
    return found == all.end() ? "" : found->name;
}
