#pragma once

#include "platform/Characters.h"

#include <algorithm>
#include <span>
#include <string>
#include <string_view>

/// A city in which online matches are played. Its texts, images and music are named after it: "City_India"
/// and "About_India", "cities/india.jpg", "bet-city-india" and so on.
struct BetRoomItem {
    std::string_view itemName;
    /// Colours of the gradient on the back of the city's card, from top to bottom.
    std::string_view topColour, footColour;
    /// The city's spelling in text keys such as "find_in_singapure_chests". If empty, the keys use
    /// `fileName()`.
    std::string_view chestKeyName = {};

    /// Returns the city's name as it is used in file names, such as "india".
    std::string fileName() const { return lower(itemName); }
    std::string GetCityTerm() const { return "City_" + std::string(itemName); }
    std::string GetAboutTerm() const { return "About_" + std::string(itemName); }
    /// Returns the key of a text such as "In chests: India", which tells players where to find an item. If
    /// `dearerToo` is true, the text is "In chests: India+", because chests of more expensive cities have the
    /// item, too.
    std::string GetChestsTerm(bool dearerToo) const {
        return "find_in_" + (chestKeyName.empty() ? fileName() : std::string(chestKeyName)) +
               (dearerToo ? "+" : "") + "_chests";
    }

private:
    static std::string lower(std::string_view text) {
        std::string all(text);
        std::ranges::transform(all, all.begin(), lowerCase);
        return all;
    }
};

/// The cities that this version of the app can draw. Chests, devices and servers store a city's position in
/// this array, so add new cities at the end. The order in which players reach the cities is defined in
/// server/data/cities.json.
struct BetRoomItemList {
    static constexpr BetRoomItem BetRoomItems[] = {{"India", "#a5512b", "#5b2a2c"},
                                                   {"Singapore", "#0d6f7c", "#08424e", "singapure"},
                                                   {"France", "#2a41a0", "#18205c"},
                                                   {"London", "#a3231c", "#541712"},
                                                   {"USA", "#5a2f86", "#301a50"}};

    /// Returns the position of a city, or -1 if no city has that name. Ignores upper and lower case.
    static int GetIndexbyName(std::string_view name, std::span<const BetRoomItem> items = BetRoomItems) {
        for (int index = 0; index < int(items.size()); ++index)
            if (std::ranges::equal(items[size_t(index)].itemName, name, {}, lowerCase, lowerCase))
                return index;
        return -1;
    }
    /// Returns null for -1, and for a city that only newer versions of the app have.
    static const BetRoomItem* at(int index) {
        return index >= 0 && index < int(std::size(BetRoomItems)) ? &BetRoomItems[index] : nullptr;
    }
};
