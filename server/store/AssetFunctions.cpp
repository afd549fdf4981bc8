#include "records/BuiltInAssets.h"
#include "server/account/Accounts.h"
#include "server/account/OwnedAssets.h"
#include "server/numbers/AssetsData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Function.h"

namespace {

/// Result codes. The client chooses its message to the player by them.
enum {
    Sold = 200,
    NoVideoLeft = 106,
    NotEnoughMoney = 107,
    NotForSale = 110,
    AlreadyOwned = 111,
    NoSuchAsset = 112,
    PriceChanged = 114,
    NeedsMoreVideos = 115
};

/// Returns the answer to a request that has failed, with one of the codes above.
Json refused(int code) { return {{"s", false}, {"c", code}}; }

/// Returns an item of the catalogue with the player's progress, such as the number of collected pieces.
AssetConfig withProgress(Change& change, const std::string& uid, const AssetConfig& asset) {
    auto progress = OwnedAssets::progressOf(change, uid, asset.id);
    auto own = asset;
    own.ownedPieces = progress.pieces;
    own.status = progress.status;
    own.assetCost.watchedAds = progress.videos;
    return own;
}

struct Arguments {
    int assetId = 0, assetsId = 0;
    AssetType assetsType = AssetType::STRIKER;
    std::optional<int> price; ///< the price that the client has shown

    template <class Me>
    static inline const Field<Me> fields[] = {{"assetId", &Me::assetId},
                                              {"assetsId", &Me::assetsId},
                                              {"assetsType", &Me::assetsType},
                                              {"price", &Me::price}};
};

} // namespace

Json getAssetsConfigData(Change& change, const Caller&, const Json&) {
    return {{"s", true},
            {"data", recordJson(change.data.assets->catalogue)},
            {"betData", recordJson(change.data.assets->chests)}};
}

Json getUserAssetsData(Change& change, const Caller& caller, const Json&) {
    Assets own;
    for (auto& [key, asset] : change.data.assets->catalogue)
        own[key] = withProgress(change, caller.uid, asset);
    return {{"s", true}, {"data", recordJson(own)}};
}

/// Sells an item for coins, gems or videos. If the item costs videos, each request stands for one watched
/// video.
Json purchaseAsset(Change& change, const Caller& caller, const Json& arguments) {
    auto request = readOrRefuse<Arguments>(arguments);
    int id = request.assetId;
    auto* asset = change.data.assets->catalogue.find(std::to_string(id));
    if (!asset) return refused(NoSuchAsset);
    auto own = withProgress(change, caller.uid, *asset);
    if (own.status == AssetConfig::Bought) return refused(AlreadyOwned);
    if (own.status != AssetConfig::ForSale) return refused(NotForSale);
    using enum AssetPurchaseType;
    switch (asset->GetAssetPurchaseType()) {
    case IN_APP_PURCHASE:
        return refused(NotForSale);
    case REWARD_VIDEO: {
        auto videos = OwnedAssets::countVideo(change, caller.uid, id);
        if (!videos) return refused(NoVideoLeft);
        if (*videos < asset->assetCost.value) return {{"s", true}, {"c", NeedsMoreVideos}, {"vw", *videos}};
        break;
    }
    case COIN:
    case GEM: {
        if (request.price.value_or(asset->assetCost.value) != asset->assetCost.value)
            return refused(PriceChanged);
        auto* balance = asset->GetAssetPurchaseType() == GEM ? Accounts::Gems : Accounts::Coins;
        if (!change.attempt([&] { Accounts::pay(change, caller, balance, asset->assetCost.value); }))
            return refused(NotEnoughMoney);
    }
    }
    OwnedAssets::grant(change, caller.uid, id);
    return {{"s", true}, {"c", int(Sold)}};
}

/// Equips an item, such as a striker or an avatar.
Json onAssetsUse(Change& change, const Caller& caller, const Json& arguments) {
    auto request = readOrRefuse<Arguments>(arguments);
    if (!OwnedAssets::canEquip(change, caller.uid, request.assetsType, request.assetsId))
        return refused(NotForSale); // the player doesn't own the item
    // The items in use are stored under "a". Choosing the default avatar deletes the stored avatar. Apps then
    // show the portrait from the player's profile.
    bool isOwnAvatar = request.assetsId == defaultAssetOf(AssetType::AVATAR);
    change.set(Accounts::statsPath(caller) / "a" / equippedKey(request.assetsType),
               isOwnAvatar ? Json() : Json(request.assetsId));
    return success();
}
