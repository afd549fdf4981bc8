#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "records/AssetConfig.h"

/// An attribute in which strikers differ, such as speed. `amount` is 0 for the lowest value in the catalogue
/// and 1 for the highest.
struct StrikerQuality : Row {
    explicit StrikerQuality(const char* term) : what(*this, "what", term) {}
    Text what;
    Prop<std::string> sign{*this, "sign"};
    Prop<double> amount{*this, "amount"};
};

/// Lists the attributes of a striker, such as its speed, with a bar for each. They matter only in online
/// matches.
class StrikerQualities : public List<StrikerQuality> {
public:
    explicit StrikerQualities(Node& parent) : List(parent, "qualities") { hide(); }

    /// Shows the attributes of a striker. Hides the list for other kinds of items, and if there is no
    /// catalogue of strikers.
    void showFor(int asset, AssetType type = AssetType::STRIKER);
};
