#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "records/AssetConfig.h"
#include "shared/CityProp.h"

/// An asset whose pieces may lie in a chest. A press shows it large.
class ChestFind : public Row {
public:
    ChestFind();
    void Init(const AssetConfig& asset);

    /// Its `AssetSight`.
    Prop<std::string> look{*this, "look"}, portrait{*this, "portrait"};
    Prop<AssetCategory> category{*this, "category"};
    /// "12/50", and the part that this is.
    Text pieces{*this, "pieces"};
    Prop<double> collected{*this, "collected"};
    /// How many may be in the chest, where that is known: "2 - 5".
    Text range{*this, "range"};
    Button card{*this, "card"};

private:
    int id = -1;
    AssetType type = AssetType::STRIKER;
};

/// Where chests are won, and what those of each city may hold that the player can still collect.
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
    /// For the chosen one. There are always as many; those that are too many are hidden.
    List<ChestFind> finds{*this, "finds"};
    /// In place of them: the player has all that can be found there.
    Text allFound{*this, "allFound", "All_found_here"};

private:
    void enabled() override;
    void refresh();
    void choose(int design);

    int chosen = -1;
};

/// The term for a city by its place in `BetRoomItemList`, as a chest has it; empty for none.
std::string cityTerm(const std::string& place);
