#pragma once

#include "platform/Node.h"
#include "records/BetRoomItemList.h"

/// A city that is shown, by its place in `BetRoomItemList`; -1 for none. Its picture reads the name that the
/// city's files have, "india", or nothing.
class CityProp : public Prop<int> {
public:
    CityProp(Node& node, const char* name, int city = -1) : Prop(node, name, city) {}
    using Prop::operator=;

    Value read() const override {
        auto* city = BetRoomItemList::at(*this);
        return city ? city->file() : "";
    }
};
