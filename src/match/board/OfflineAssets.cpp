/*
 * Stores how far each cosmetic is unlocked and spends the chosen ones on an offline match. The
 * choice is a JSON object from type name to id, and applying it deletes both the choice and the
 * unlock state.
 */
#include "match/board/OfflineAssets.h"

#include "match/board/Board.h"
#include "match/board/BoardPrefs.h"
#include "platform/Json.h"
#include "platform/PreferenceStore.h"

namespace {

// Type STRIKER with id 14 gives "OFFLINESTRIKER14"; changing the form would orphan saved states.
std::string stateKey(std::string_view type, int id) {
    return "OFFLINE" + std::string(type) + std::to_string(id);
}

} // namespace

std::span<const CarromAssets> CarromAssets::all() {
    using enum OfflineAssetsType;
    // Ids 1 to 4 are boards, 9 to 12 token sets: there is one of each so far, so that none is offered.
    static constexpr CarromAssets assets[] = {
        {5, STRIKER, "sapphire", true}, {6, STRIKER, "ruby", true}, {7, STRIKER, "emerald", true},
        {8, STRIKER, "ivory", true},    {13, STRIKER, "peacock"},   {14, STRIKER, "saffron"},
        {15, STRIKER, "amethyst"},      {16, STRIKER, "coral"},     {17, STRIKER, "midnight"},
        {18, STRIKER, "pearl"},         {19, STRIKER, "onyx"},      {20, STRIKER, "ice"},
    };
    return assets;
}

CarromAssets::State CarromAssets::LoadAssetsState() const {
    if (isDefault) return Unlocked;
    // States are saved as numbers, Unlocked being 2, so the order of the enum must not change.
    return State(app().preferences().getInt(stateKey(nameOf(Type), Id)));
}

void CarromAssets::SaveState(State state) const {
    app().preferences().setInt(stateKey(nameOf(Type), Id), state);
}

bool useOfflineAssets(Board& board) {
    // Malformed text yields a value that is no object instead of an exception.
    auto chosen = Json::parse(Prefs::AssetsInUse.get(), nullptr, false);
    // Cleared before the check, so even an unreadable choice is gone afterwards.
    Prefs::AssetsInUse = "";
    if (!chosen.is_object()) return false;
    bool isOther = false;
    for (auto& asset : CarromAssets::all()) {
        auto it = chosen.find(nameOf(asset.Type));
        if (it == chosen.end() || *it != asset.Id) continue;
        app().preferences().remove(stateKey(nameOf(asset.Type), asset.Id));
        // The usual striker leaves each seat its own colour.
        constexpr int UsualStriker = 5;
        // The usual striker is spent too, but changes no look and does not count as another one.
        if (asset.Id == UsualStriker) continue;
        for (auto& striker : board.strikers) striker->look = asset.picture;
        isOther = true;
    }
    return isOther;
}
