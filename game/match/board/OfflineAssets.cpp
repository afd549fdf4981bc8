#include "match/board/OfflineAssets.h"

#include "match/board/Board.h"
#include "match/board/BoardPrefs.h"
#include "platform/Json.h"
#include "platform/PreferenceStore.h"

namespace {

constexpr int DefaultStriker = 5;

std::string stateKey(std::string_view type, int id) {
    return "OFFLINE" + std::string(type) + std::to_string(id);
}

void applyAsset(Board& board, const CarromAssets& asset) {
    switch (asset.Type) {
    case OfflineAssetsType::BOARD:
        return board.setLook(asset.image);
    case OfflineAssetsType::TOKENS:
        for (int kind : {CoinController::COIN_BLACK, CoinController::COIN_WHITE, CoinController::COIN_QUEEN})
            board.setTokenLook(kind, asset.image);
        return;
    case OfflineAssetsType::STRIKER:
        if (asset.Id == DefaultStriker) return; // each seat keeps its own colour
        for (auto& striker : board.strikers) striker->look = asset.image;
    }
}

} // namespace

std::span<const CarromAssets> CarromAssets::all() {
    using enum OfflineAssetsType;
    // Each row has the item's id, its kind and its image. The first item of each kind is the default. Items
    // with `true` are unlocked from the start.
    static constexpr CarromAssets assets[] = {
        {1, BOARD, "", true},       {2, BOARD, "walnut", true},    {3, BOARD, "marble"},
        {4, BOARD, "bamboo"},       {9, TOKENS, "", true},         {10, TOKENS, "marble", true},
        {11, TOKENS, "lotus"},      {12, TOKENS, "jade"},          {5, STRIKER, "sapphire", true},
        {6, STRIKER, "ruby", true}, {7, STRIKER, "emerald", true}, {8, STRIKER, "ivory", true},
        {13, STRIKER, "peacock"},   {14, STRIKER, "saffron"},      {15, STRIKER, "amethyst"},
        {16, STRIKER, "coral"},     {17, STRIKER, "midnight"},     {18, STRIKER, "pearl"},
        {19, STRIKER, "onyx"},      {20, STRIKER, "ice"},
    };
    return assets;
}

CarromAssets::State CarromAssets::LoadAssetsState() const {
    if (isDefault) return Unlocked;
    return State(app().preferences().getInt(stateKey(nameOf(Type), Id)));
}

void CarromAssets::SaveState(State state) const {
    app().preferences().setInt(stateKey(nameOf(Type), Id), state);
}

void useOfflineAssets(Board& board) {
    // The preference contains the id of each kind of item, such as {"BOARD": 2, "STRIKER": 5, "TOKENS": 9}.
    auto chosenIds = Json::parse(Prefs::AssetsInUse.get(), nullptr, /*allow_exceptions=*/false);
    Prefs::AssetsInUse = ""; // the choice is valid for one match only
    if (!chosenIds.is_object()) return;
    for (auto& asset : CarromAssets::all()) {
        auto it = chosenIds.find(nameOf(asset.Type));
        if (it == chosenIds.end() || *it != asset.Id) continue;
        // Players unlock an item for one match only, so lock the item again. Default items stay unlocked.
        app().preferences().remove(stateKey(nameOf(asset.Type), asset.Id));
        applyAsset(board, asset);
    }
}
