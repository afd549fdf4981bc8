#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "records/AssetConfig.h"
#include "shared/CityProp.h"

/// A card for an item whose pieces can be in a chest. A press opens a popup with a large picture.
class ChestFind : public Row {
public:
    ChestFind();
    void Init(const AssetConfig& asset);

    /// The item's image. If the item is a frame or an avatar, `look` is the frame and `portrait` is the image
    /// inside.
    Prop<std::string> look{*this, "look"}, portrait{*this, "portrait"};
    Prop<AssetCategory> category{*this, "category"};
    /// Collected and required pieces, such as "12/50". `collected` is the same as a fraction from 0 to 1.
    Text pieces{*this, "pieces"};
    Prop<double> collected{*this, "collected"};
    /// How many pieces of the item the chest can contain, such as "2 - 5". Hidden if unknown.
    Text range{*this, "range"};
    Button card{*this, "card"};

private:
    int id = -1;
    AssetType type = AssetType::STRIKER;
};

/// Lists the cities where players can win chests, and the items that they can still collect from each city's
/// chests.
class ChestCities : public Group {
public:
    explicit ChestCities(Node& page);

    struct City : Row {
        explicit City(int cityIndex);
        CityProp city{*this, "city"};
        Text name{*this, "name"}, chestName{*this, "chestName"};
        Prop<std::string> chestType{*this, "chestType"};
        Prop<bool> chosen{*this, "chosen"};
        Button button{*this, "button"};
    };
    List<City> cities{*this, "cities"};
    /// Items that chests of the selected city can contain. The number of rows is fixed; unused rows are
    /// hidden.
    List<ChestFind> finds{*this, "finds"};
    /// Shown instead of `finds` if the player has already collected all items of the city.
    Text allFound{*this, "allFound", "All_found_here"};

private:
    void enabled() override;
    void refresh();
    void selectCity(int cityIndex);

    int selectedCity = -1;
};

/// Returns the translation key of a city's name, or an empty text if the city is unknown. `cityIndex` is the
/// city's index in `BetRoomItemList`, as text.
std::string cityTerm(const std::string& cityIndex);
