#pragma once

#include "platform/Node.h"
#include "records/BetRoomItemList.h"

/// A property with a city's index in `BetRoomItemList`, or -1 for no city. QML gets a name such as "india"
/// instead of the index.
class CityProp : public Prop<int> {
public:
    CityProp(Node& node, const char* name, int city = -1) : Prop(node, name, city) {}
    using Prop::operator=;

    Value read() const override {
        auto* city = BetRoomItemList::at(*this);
        return city ? city->fileName() : "";
    }
};
