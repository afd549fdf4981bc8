#pragma once

#include "platform/Node.h"
#include "records/BetRoomItemList.h"

/// A property that holds a city as its index in `BetRoomItemList`, or -1 for no city. QML reads the property
/// as a text: the city's name in file names, such as "india", or an empty text.
class CityProp : public Prop<int> {
public:
    CityProp(Node& node, const char* name, int city = -1) : Prop(node, name, city) {}
    using Prop::operator=;

    Value read() const override {
        auto* city = BetRoomItemList::at(*this);
        return city ? city->file() : "";
    }
};
