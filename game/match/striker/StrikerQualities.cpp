#include "match/striker/StrikerQualities.h"

#include "match/striker/StrikerCatalogue.h"
#include "platform/App.h"

#include <algorithm>

namespace {

/// Attributes of strikers that the game shows. Friction is left out, because players wouldn't notice the
/// difference.
constexpr struct {
    const char *term, *sign;
    float StrikerAttributes::*value;
} ShownAttributes[] = {{"striker_speed", "bolt", &StrikerAttributes::forceFactor},
                       {"striker_weight", "weight", &StrikerAttributes::mass},
                       {"striker_bounce", "bounce", &StrikerAttributes::bounciness},
                       {"striker_aim", "target", &StrikerAttributes::aimLength},
                       {"striker_time", "clock", &StrikerAttributes::turnSeconds}};

} // namespace

void StrikerQualities::showFor(int asset, AssetType type) {
    // Only strikers have attributes. For other items, the empty catalogue hides the list.
    auto catalogue = type == AssetType::STRIKER ? strikerCatalogue() : Strikers();
    auto* striker = findStriker(catalogue, asset);
    show(striker);
    if (!striker) return;
    if (empty()) // the first call creates the rows
        for (auto& attribute : ShownAttributes) add(attribute.term).sign = attribute.sign;
    for (size_t i = 0; i < size(); ++i) {
        auto value = ShownAttributes[i].value;
        auto [least, most] = std::ranges::minmax(catalogue, {}, value);
        float range = most.*value - least.*value;
        (*this)[i].amount = range > 0 ? (striker->*value - least.*value) / range : 0.5; // 0.5: all are equal
    }
}
