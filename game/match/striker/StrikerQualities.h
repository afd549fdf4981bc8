#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "records/AssetConfig.h"

/// Something in which strikers differ. The least of the catalogue has 0 of it, the most 1.
struct StrikerQuality : Row {
    explicit StrikerQuality(const char* term) : what(*this, "what", term) {}
    Text what;
    Prop<std::string> sign{*this, "sign"};
    Prop<double> amount{*this, "amount"};
};

/// How a striker plays online, for whoever chooses it, buys it or is given it. `StrikerQualities.qml` draws
/// it.
class StrikerQualities : public List<StrikerQuality> {
public:
    explicit StrikerQualities(Node& parent) : List(parent, "qualities") { hide(); }

    /// Hidden for assets of another kind, and where all strikers play alike.
    void tellOf(int asset, AssetType type = AssetType::STRIKER);
};
