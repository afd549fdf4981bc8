#include "store/page/AssetOffer.h"

#include "records/BuiltInAssets.h"
#include "shared/AvatarsList.h"
#include "shared/Constants.h"
#include "shared/Formatter.h"
#include "shared/services/Ads.h"
#include "shared/services/Analytics.h"
#include "shared/services/Clips.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shell/home/HomeScreen.h"
#include "shell/waiting/RewardedVideo.h"
#include "store/assets/AssetsManager.h"
#include "store/purchases/PurchaseManager.h"

namespace {

constexpr RewardedVideo Video{RewardedAd::AssetPurchase, Constants::PLACEMENT::ASSETCARD};
constexpr double CelebrationSeconds = 3.4;

/// Reports that the player has watched a video to get an item. This also works if the item's screen has been
/// closed.
void countVideo(int id, Reply<bool> done) {
    auto onCounted = [done](bool isCounted) {
        if (auto* analytics = find<Analytics>(); analytics && isCounted)
            analytics->logEarnedVirtualCurrencyEvent("assetitem", 1, Constants::PLACEMENT_CURRENCY::ASSETCARD,
                                                     Constants::SOURCE_CURRENCY::ADS);
        done(isCounted);
    };
    assetsManager().CountVideo(id, {&assetsManager(), onCounted});
}

} // namespace

AssetImages::AssetImages(int id, AssetType assetType) {
    if (!assetsList().IsAssetAvailable(id, assetType)) return;
    auto& asset = assetsList().GetAssets(id, assetType);
    // An avatar is shown inside the frame that the player has equipped.
    constexpr int DefaultFrame = -1; // `GetAssets` returns the default item for an unknown id
    auto* equippedFrame = equippedAssets().find(equippedKey(AssetType::FRAME));
    int frameId = equippedFrame ? *equippedFrame : DefaultFrame;
    bool isAvatar = assetType == AssetType::AVATAR;
    auto& drawnAsset = isAvatar ? assetsList().GetAssets(frameId, AssetType::FRAME) : asset;
    // `portrait` is the picture inside the frame. For an avatar, it is that avatar, but the default avatar
    // stands for the picture of the player's profile. For other items, it is the avatar that the player uses.
    portrait = !isAvatar ? AvatarsList::getImage(PlayerIdentity::getUserAvatar())
               : id == defaultAssetOf(AssetType::AVATAR)
                   ? AvatarsList::getImage(PlayerIdentity::PlayerAvatarId())
                   : asset.GetDisplay();
    static constexpr const char* folders[] = {"strikers/", "board/", "discs/", "", "frames/"}; // by type
    // Boards and tokens have several pictures, in a folder of their own.
    bool isFolder =
        (assetType == AssetType::THEME || assetType == AssetType::PUCK) && !drawnAsset.imageName.empty();
    look = folders[size_t(drawnAsset.type)] + drawnAsset.imageName + (isFolder ? "/" : "");
}

AssetOffer::AssetOffer(Node& parent, Seller seller) : Group(parent, "offer"), seller(seller) {
    purchase.onClick = [this] { OnClickPurchase(); };
    adsWatchBtn.onClick = [this] { OnClickWatchAds(); };
    iapBtn.onClick = [this] { OnClickIAP(); };
    use.onClick = [this] { OnClickUse(); };
    assetsManager().onChanged.connect(this, [this] { UpdateStatus(); });
    purchases().onChanged.connect(this, [this] { UpdateStatus(); });
}

void AssetOffer::Init(int newId, AssetType newType) {
    if (id == newId) return UpdateStatus();
    // Stops the animations that were started for the previous item.
    disabled();
    id = newId;
    assetType = newType;
    UpdateStatus();
}

void AssetOffer::disabled() {
    adLoading.showLoading(false);
    cancel("Feast");
    fresh = false;
}

void AssetOffer::UpdateStatus() {
    static const AssetConfig unknownAsset; // shown until the catalogue is loaded
    auto* found = assetsManager().GetAssetByID(id);
    auto& asset = found ? *found : unknownAsset;
    category = asset.category;
    if (isDefaultAsset(id))
        txtName.term("OLD");
    else
        txtName = AssetsManager::displayName(asset);
    AssetImages images(id, assetType);
    look = images.look;
    portrait = images.portrait;

    auto status = assetsManager().GetAssetStatus(id, assetType);
    bool isForMoney = asset.category == AssetCategory::IAP;
    owned = status >= AssetStatus::Owned;
    inUse = status == AssetStatus::InUse;
    use.show(status == AssetStatus::Owned && !look->empty());
    // While the shop is open during a match, items can't be equipped. A match has no `HomeScreen`.
    use.interactable = seller == Seller::Store || find<HomeScreen>();

    auto payment = asset.GetAssetPurchaseType();
    bool isForSale = status == AssetStatus::ForSale && !isForMoney && seller == Seller::Store;
    bool isForVideos = payment == AssetPurchaseType::REWARD_VIDEO;
    adsWatchBtn.show(isForSale && isForVideos && hasRewardedVideos());
    totalAds = "×" + std::to_string(std::max(0, asset.assetCost.value - asset.assetCost.watchedAds));
    purchase.show(isForSale && !isForVideos);
    price = Formatter::AbbreviateNumberInit(asset.assetCost.value);
    inGems = payment == AssetPurchaseType::GEM;

    iapAmountTxt = purchases().getPrice(asset.skuid);
    iapBtn.show(!owned && isForMoney && !iapAmountTxt.text().empty());

    // An item that can't be bought here shows where to get it.
    bool isLocked = !owned && !purchase.shown() && !adsWatchBtn.shown() && !iapBtn.shown();
    txtLocked.show(isLocked && (!isForMoney || seller == Seller::Store)); // the shop doesn't refer to itself
    locked = !owned && (status == AssetStatus::Locked || isForMoney || seller == Seller::Shop);
    pieces.show(isLocked && !isForSale && !isForMoney && asset.pieces > 0);
    pieces = std::to_string(asset.ownedPieces) + "/" + std::to_string(asset.pieces);
    collected = asset.pieces > 0 ? std::min(1.0, double(asset.ownedPieces) / asset.pieces) : 0;
    if (isForSale && isForVideos)
        txtLocked.term("NO_ADS_AVAILABLE");
    else if (asset.category == AssetCategory::WELCOME_REWARD)
        txtLocked.term(AssetsManager::ReturnFinalTermFromCategory());
    else
        txtLocked.term(isForMoney ? "purchase_asset_in_shop" : AssetsManager::ReturnFinalTerm(asset.betRoom));
}

// --- Getting and using an item

void AssetOffer::showBought(int boughtId) {
    // The card may show another item by now.
    if (boughtId != id || !owned) return;
    fresh = true;
    later("Feast", CelebrationSeconds, [this] { fresh = false; });
    playClip(Clip::RewardActivated);
}

void AssetOffer::OnClickPurchase() {
    auto onResult = [this, boughtId = id](bool isSold) {
        if (isSold) showBought(boughtId);
    };
    assetsManager().TryPurchase(id, {this, onResult});
}

void AssetOffer::OnClickWatchAds() {
    if (adLoading.IsActive()) return;
    auto onCounted = [this, boughtId = id](bool isCounted) {
        if (isCounted) showBought(boughtId); // does nothing if more videos are needed
    };
    Reply<bool> done{this, onCounted};
    watchForReward(Video, adLoading, AssetsManager::PurchaseFunction,
                   [itemId = id, done] { countVideo(itemId, done); });
}

void AssetOffer::OnClickIAP() {
    auto* asset = assetsManager().GetAssetByID(id);
    if (!asset) return;
    auto onResult = [this, boughtId = id](PurchaseResult result) {
        if (!isCredited(result)) return;
        assetsManager().GetUserAssetsData({this, [this, boughtId] { showBought(boughtId); }});
    };
    // The server checks that the product still contains this item.
    purchases().Buy(asset->skuid, {{"asset", id}}, {this, onResult});
}

void AssetOffer::OnClickUse() {
    assetsManager().equip(id, assetType);
    playClip(Clip::StrikerShine);
    onUsed();
}
