#pragma once

#include "platform/Characters.h"

#include <algorithm>
#include <span>
#include <string>
#include <string_view>

/// A city that online matches are played in. All else that the game has for it is named after it: its terms
/// "City_India" and "About_India", its pictures "cities/india.jpg", its tune "bet-city-india"...
struct BetRoomItem {
    std::string_view itemName;
    /// What the back of its card is painted in, from the top to the foot.
    std::string_view top, foot;
    /// Only where the terms "find_in_..." for its chests spell it otherwise.
    std::string_view inChests = {};

    /// Its name in those of its files: "india".
    std::string file() const { return lower(itemName); }
    std::string GetCityTerm() const { return "City_" + std::string(itemName); }
    std::string GetAboutTerm() const { return "About_" + std::string(itemName); }
    /// "In chests: India", or for a thing that dearer cities have too "India+".
    std::string GetChestsTerm(bool dearerToo) const {
        return "find_in_" + (inChests.empty() ? file() : std::string(inChests)) + (dearerToo ? "+" : "") +
               "_chests";
    }

private:
    static std::string lower(std::string_view text) {
        std::string all(text);
        std::ranges::transform(all, all.begin(), lowerCase);
        return all;
    }
};

/// The cities that this version of the game can draw. Chests, games and servers know one by its place here,
/// so a new one goes to the end. Where it lies on the players' way, and what a win there brings, is a row of
/// server/data/cities.json.
struct BetRoomItemList {
    static constexpr BetRoomItem BetRoomItems[] = {{"India", "#a5512b", "#5b2a2c"},
                                                   {"Singapore", "#0d6f7c", "#08424e", "singapure"},
                                                   {"France", "#2a41a0", "#18205c"},
                                                   {"London", "#a3231c", "#541712"},
                                                   {"USA", "#5a2f86", "#301a50"}};

    /// In either case; -1 when no city has that name.
    static int GetIndexbyName(std::string_view name, std::span<const BetRoomItem> items = BetRoomItems) {
        for (int index = 0; index < int(items.size()); ++index)
            if (std::ranges::equal(items[size_t(index)].itemName, name, {}, lowerCase, lowerCase))
                return index;
        return -1;
    }
    /// Absent for -1, and for one that only a newer version has.
    static const BetRoomItem* at(int index) {
        return index >= 0 && index < int(std::size(BetRoomItems)) ? &BetRoomItems[index] : nullptr;
    }
};
