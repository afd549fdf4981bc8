#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "records/AssetConfig.h"
#include "shared/CityProp.h"

/// An asset whose pieces may be in a chest. Pressing the card opens a popup with a large picture.
class ChestFind : public Row {
public:
    ChestFind();
    void Init(const AssetConfig& asset);

    /// The pictures of the asset, from its `AssetSight`.
    Prop<std::string> look{*this, "look"}, portrait{*this, "portrait"};
    Prop<AssetCategory> category{*this, "category"};
    /// Collected and required pieces, such as "12/50". `collected` is the same as a fraction from 0 to 1.
    Text pieces{*this, "pieces"};
    Prop<double> collected{*this, "collected"};
    /// Number of pieces that may be in the chest, such as "2 - 5". Hidden if unknown.
    Text range{*this, "range"};
    Button card{*this, "card"};

private:
    int id = -1;
    AssetType type = AssetType::STRIKER;
};

/// Lists the cities where chests can be won, and the assets that the player can still collect from each
/// city's chests.
class ChestCities : public Group {
public:
    explicit ChestCities(Node& page);

    struct City : Row {
        explicit City(int design);
        CityProp city{*this, "city"};
        Text name{*this, "name"}, chestName{*this, "chestName"};
        Prop<std::string> chestType{*this, "chestType"};
        Prop<bool> chosen{*this, "chosen"};
        Button button{*this, "button"};
    };
    List<City> cities{*this, "cities"};
    /// Assets of the selected city. The number of rows is fixed; unused rows are hidden.
    List<ChestFind> finds{*this, "finds"};
    /// Shown instead of `finds` if the player has already found all assets of the city.
    Text allFound{*this, "allFound", "All_found_here"};

private:
    void enabled() override;
    void refresh();
    void choose(int design);

    int chosen = -1;
};

/// Returns the text key of a city. `place` is its index in `BetRoomItemList`, as stored in a chest. Empty if
/// the city is unknown.
std::string cityTerm(const std::string& place);
