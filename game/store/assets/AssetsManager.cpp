#include "store/assets/AssetsManager.h"

#include "backend/claims/RewardClaims.h"
#include "backend/cloud/AskServer.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/StatsSync.h"
#include "platform/Json.h"
#include "platform/Numbers.h"
#include "platform/PreferenceStore.h"
#include "records/BetRoomItemList.h"
#include "records/BuiltInAssets.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Answers.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "store/assets/AssetPrefs.h"
#include "time/Dates.h"

#include <algorithm>
#include <tuple>

namespace {

struct CatalogueReply {
    bool isSuccess = false;
    Assets data;
    BetDataClass betData;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"s", &Me::isSuccess}, {"data", &Me::data}, {"betData", &Me::betData}};
};

struct PurchaseReply {
    bool isSuccess = false;
    int code = 0, videosWatched = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"s", &Me::isSuccess}, {"c", &Me::code}, {"vw", &Me::videosWatched}};
};

bool isForMoney(const AssetConfig& asset) { return asset.category == AssetCategory::IAP; }

/// Returns the number of days until the item's sale ends, including today.
int daysLeft(const AssetConfig& asset) {
    return Dates::getDayOfYearDifference(Dates::getCurrentDate(), asset.saleEndDate) + 1;
}

/// Returns the server's count of all changes of what the player owns, including their items.
OtherMembers changeCount() {
    auto& extras = PlayerStats().extras;
    return extras ? extras->others : OtherMembers();
}

std::string storageKey() { return "assets_" + hub().getCurrentUserId(); }

} // namespace

AssetsManager::AssetsManager() : bundledData(builtInAssets()) { provide(*this); }

void AssetsManager::started() {
    freshState.keepOnDevice(BetCityData, Prefs::CityChests, onChanged); // the chests of each city
    // The server may have answered a purchase only after the app was restarted.
    find<RewardClaims>()->onLateReply.connect(this, [this](const std::string& function, const Snapshot&) {
        if (function == PurchaseFunction) GetUserAssetsData();
    });
}

bool AssetsManager::isActive() { return Prefs::ActiveAssetStore; }

/// Loads the player's items again if they have changed. If an earlier request has failed, loads the
/// catalogue and the items.
void AssetsManager::refresh() {
    if (!masterAssetConfig) return; // the app's start or the sign-in loads the catalogue first
    if (!isFromServer)
        GetAssetStoreData(); // then also loads the player's items
    else if (changeCountAtRequest != changeCount())
        GetUserAssetsData();
}

// --- The catalogue

void AssetsManager::GetAssetStoreData(Reply<> done) {
    if (!isActive()) return done();
    int version = int(cloud().config.integer("AssetStore_v").value_or(0));
    if (isFromServer && Prefs::Bundle_AssetStore_version >= version) return done();
    if (!masterAssetConfig) buildCatalogue(); // from the last known data, until the server answers
    callbacks.push_back(std::move(done));
    if (callbacks.size() > 1) return; // the catalogue is already being loaded
    auto onReply = [this, version](Snapshot reply) {
        auto catalogue = reply.as<CatalogueReply>();
        isFromServer = catalogue && catalogue->isSuccess;
        if (isFromServer) {
            bundledData = std::move(catalogue->data); // replaces the catalogue that is built into the app
            BetCityData = std::move(catalogue->betData);
            Prefs::Bundle_AssetStore_version = version;
            buildCatalogue();
            GetUserAssetsData();
        }
        for (auto& callback : std::exchange(callbacks, {})) callback();
    };
    cloud().call("assetStoreRelateFunctions-getAssetsConfigData", Json::object(), {this, onReply});
}

void AssetsManager::buildCatalogue() {
    auto& catalogue = masterAssetConfig.emplace();
    saleAssets.clear();
    for (auto [id, type] : DefaultAssets) catalogue[std::to_string(id)] = {.id = id, .type = type};
    for (auto& [key, asset] : bundledData) {
        auto id = numberOf<int>(key);
        bool isOnSale = Prefs::DirectAssetSaleActive && asset.isOnSale == 1 && daysLeft(asset) > 0;
        bool isUnavailable = isForMoney(asset) && !isOnSale;
        if (!id || catalogue.contains(key) || isUnavailable) continue;
        auto& newItem = catalogue[key];
        newItem = asset;
        newItem.id = *id;
        if (isForMoney(asset)) saleAssets.push_back(*id);
    }
    restoreOwnItems(); // from this device, including those that are no longer sold
    onChanged();
}

void AssetsManager::GetUserAssetsData(Reply<> done) {
    if (!masterAssetConfig) return done();
    changeCountAtRequest = changeCount(); // `refresh` requests the items again after the next change
    auto onReply = [this, done, user = hub().getCurrentUserId()](Snapshot reply) {
        auto result = reply.as<CatalogueReply>();
        if (!result || !result->isSuccess) {
            isFromServer = false; // so the next connection loads the catalogue and the player's items again
        } else if (masterAssetConfig && user == hub().getCurrentUserId()) {
            mergeOwnItems(std::move(result->data));
            SaveUserData();
            onChanged();
        }
        done();
    };
    cloud().call("assetStoreRelateFunctions-getUserAssetsData", Json::object(), {this, onReply});
}

void AssetsManager::mergeOwnItems(Assets ownItems) {
    for (auto& [key, asset] : ownItems) {
        auto id = numberOf<int>(key);
        if (!id || isDefaultAsset(*id)) continue;
        if (isForMoney(asset)) {
            asset.isOnSale = std::ranges::count(saleAssets, *id) != 0;
            // Skips items whose sale has ended, unless the player has bought them.
            if (!asset.isOnSale && asset.status != AssetConfig::Bought) continue;
        }
        auto& catalogueItem = (*masterAssetConfig)[key];
        catalogueItem = std::move(asset);
        catalogueItem.id = *id;
    }
}

/// Restores the player's items from the copy on this device, until the server sends them. The copy's prices
/// and names are ignored, because the catalogue may be newer.
void AssetsManager::restoreOwnItems() {
    auto stored = readRecordText<Assets>(app().preferences().getText(storageKey()));
    if (!stored) return;
    for (auto& [key, asset] : *stored) {
        if (auto* catalogueItem = masterAssetConfig->find(key)) {
            catalogueItem->ownedPieces = asset.ownedPieces;
            catalogueItem->status = asset.status;
            catalogueItem->assetCost.watchedAds = asset.assetCost.watchedAds;
        } else if (asset.status == AssetConfig::Bought) {
            mergeOwnItems({{key, asset}});
        }
    }
}

void AssetsManager::ClearMasterAssetData() {
    masterAssetConfig.reset();
    isFromServer = false;
    saleAssets.clear();
    onChanged();
}

void AssetsManager::LogOut() {
    Prefs::NewlyAddedAssets = "";
    ClearMasterAssetData();
}

void AssetsManager::SaveUserData() {
    if (masterAssetConfig) app().preferences().setText(storageKey(), recordText(*masterAssetConfig));
}

const AssetConfig* AssetsManager::GetAssetByID(int id) const {
    return masterAssetConfig ? masterAssetConfig->find(std::to_string(id)) : nullptr;
}

AssetStatus AssetsManager::GetAssetStatus(int id, AssetType type) const {
    auto* equippedId = equippedAssets().find(equippedKey(type));
    if (id == (equippedId ? *equippedId : defaultAssetOf(type))) return AssetStatus::InUse;
    if (isDefaultAsset(id)) return AssetStatus::Owned;
    auto* asset = GetAssetByID(id);
    if (!asset) return AssetStatus::Locked;
    // An item without pictures in this version of the game never counts as for sale or owned.
    bool hasArt = assetsList().IsAssetAvailable(id, asset->type);
    if (hasArt && Prefs::ToggleUnlockAssets == 1) return AssetStatus::Owned; // a switch for developers
    // The server's numbers are 1 lower than those of `AssetStatus`.
    static_assert(int(AssetStatus::ForSale) == AssetConfig::ForSale + 1);
    static_assert(int(AssetStatus::Owned) == AssetConfig::Bought + 1);
    if (hasArt && asset->status != AssetConfig::Locked) return AssetStatus(asset->status + 1);
    bool isCollecting = asset->ownedPieces > 0 && (!hasArt || asset->ownedPieces < asset->pieces);
    return isCollecting ? AssetStatus::Collecting : AssetStatus::Locked;
}

std::vector<const AssetConfig*> AssetsManager::GetAssetsByType(AssetType type) const {
    // The standard items of a type look alike, so only one of them is listed: the equipped one, or else the
    // default.
    auto* equippedId = equippedAssets().find(equippedKey(type));
    int standardId = equippedId && isDefaultAsset(*equippedId) ? *equippedId : defaultAssetOf(type);
    std::vector<const AssetConfig*> assets;
    if (masterAssetConfig)
        for (auto& [key, asset] : *masterAssetConfig)
            if (asset.type == type && (!isDefaultAsset(asset.id) || asset.id == standardId))
                assets.push_back(&asset);
    std::ranges::stable_sort(assets, {}, &AssetConfig::category);
    return assets;
}

int AssetsManager::GetRewardDayNumber(int id) {
    constexpr int FirstId = 79, LastId = 85, NoDay = -1;
    // The days of the welcome week on which the player gets the items from `FirstId` to `LastId`.
    constexpr int Days[] = {6, 7, 1, 3, 5, 4, 2};
    return id >= FirstId && id <= LastId ? Days[id - FirstId] : NoDay;
}

std::string AssetsManager::displayName(const AssetConfig& asset) {
    std::string name;
    for (char letter : asset.AssetName) {
        bool isCapital = letter >= 'A' && letter <= 'Z';
        if (isCapital && !name.empty() && name.back() >= 'a' && name.back() <= 'z') name += ' ';
        name += letter;
    }
    return name;
}

std::string AssetsManager::ReturnFinalTerm(const std::string& betRoom) {
    auto comma = betRoom.find(',');
    bool hasMoreCities = comma != betRoom.npos;
    auto* firstCity = BetRoomItemList::at(numberOf<int>(betRoom.substr(0, comma)).value_or(-1));
    return firstCity ? firstCity->GetChestsTerm(hasMoreCities) : "find_in_chests";
}

// --- Getting and using items

void AssetsManager::TryPurchase(int id, Reply<bool> done) {
    auto* asset = GetAssetByID(id);
    if (!asset) return;
    using enum ShopRedirection::Currency;
    auto payment = asset->GetAssetPurchaseType();
    // Items for money or for watching videos aren't bought here.
    if (payment != AssetPurchaseType::COIN && payment != AssetPurchaseType::GEM) return;
    // If the player has too few coins or gems, `requireBalance` offers them the missing amount.
    if (requireBalance(payment == AssetPurchaseType::GEM ? Gems : Coins, asset->assetCost.value))
        PurchaseAsset(id, done);
}

void AssetsManager::PurchaseAsset(int id, Reply<bool> done) {
    // `actionReply` shows the loading overlay and limits the waiting time. If the result is
    // empty, `actionReply` shows that the request has failed.
    auto finish = actionReply(this, done);
    auto onReply = [=, this, user = hub().getCurrentUserId()](Snapshot reply) {
        if (!reply.ok() || user != hub().getCurrentUserId()) return finish({});
        finish(applyPurchase(id, reply));
    };
    auto* asset = GetAssetByID(id);
    cloud().call(PurchaseFunction, {{"assetId", id}, {"price", asset ? asset->assetCost.value : 0}},
                 {this, onReply});
}

void AssetsManager::CountVideo(int id, Reply<bool> done) {
    claimReward(PurchaseFunction, {{"assetId", id}}, [=, this](const Snapshot& reply) {
        if (!reply.ok()) queueToast("Try_After_sometime");
        done(reply.ok() && applyPurchase(id, reply));
    });
}

bool AssetsManager::applyPurchase(int id, const Snapshot& reply) {
    constexpr int Done = 200, OneMoreVideo = 115;
    auto result = reply.as<PurchaseReply>().value_or(PurchaseReply{});
    auto* asset = masterAssetConfig ? masterAssetConfig->find(std::to_string(id)) : nullptr;
    if (!result.isSuccess) {
        ShowToastWithError(result.code);
        GetUserAssetsData(); // the data on the device was outdated
    } else if (result.code == OneMoreVideo) {
        if (asset) asset->assetCost.watchedAds = result.videosWatched;
    } else if (result.code == Done) {
        if (asset) asset->status = AssetConfig::Bought;
        queueToast("Asset_purchased_succesfully");
        // Items that are also rewards of the welcome week are counted separately.
        if (int day = GetRewardDayNumber(id); day > 0)
            logEvent("WR_Purchase", {{"R" + std::to_string(day) + "_purchase",
                                      "Reward " + std::to_string(day) +
                                          " purchases through video ads from the asset store"}});
    }
    SaveUserData();
    onChanged();
    return result.isSuccess;
}

void AssetsManager::equip(int id, AssetType type) {
    if (GetAssetStatus(id, type) < AssetStatus::Owned) return;
    auto& equipped = equippedAssets();
    if (id == defaultAssetOf(AssetType::AVATAR))
        equipped.erase(equippedKey(type)); // without an avatar, the portrait of the profile is shown
    else
        equipped[equippedKey(type)] = id;
    statsSync().UpdateAssetsData();
    if (type == AssetType::STRIKER) localStorage().set_Me_StrikerID(id); // used by the next match
    onChanged();
}

void AssetsManager::UpdateSelectedAsset(int id, AssetType type, Reply<bool> done) {
    auto onReply = [this, done](const Snapshot& reply) {
        onChanged();
        done(outcomeOf(reply).is(FunctionReply::Done));
    };
    cloud().call("assetStoreRelateFunctions-onAssetsUse", {{"assetsId", id}, {"assetsType", int(type)}},
                 ask<Snapshot>(this, {.seconds = 10, .overlay = true}, onReply));
}

void AssetsManager::UpdateUserAssets(int id, int gainedPieces, int lockedStatus) {
    if (!masterAssetConfig) return;
    if (auto* asset = masterAssetConfig->find(std::to_string(id))) {
        asset->ownedPieces += gainedPieces;
        asset->status = lockedStatus; // from the server: `ForSale` once all pieces are collected
    }
    SaveUserData();
    onChanged();
}

void AssetsManager::ShowToastWithError(int code) {
    constexpr int FirstCode = 101, LastCode = 114; // of the server's errors
    static constexpr const char* terms[] = {"Already started unlocking",
                                            "CHEST_LOCKED",
                                            "Already Unlocked",
                                            "INVALID_SLOT_ID",
                                            "NO_ASSETS_DATA_EXIST",
                                            "ALL_VIDEO_ADS_CONSUMED",
                                            "IN_SUFFICIENT_AMOUNT",
                                            "CHEST_NOT_UNLOCKED",
                                            "ASSET_ID_NOT_ASSIGNED",
                                            "ASSET_IS_LOCKED",
                                            "ASSET is Already purchased",
                                            "ASSET_DATA_NOT_ASSIGNED",
                                            "NO_CHESTS_DATA",
                                            "Try_After_sometime"};
    if (code >= FirstCode && code <= LastCode) showToast(terms[code - FirstCode]);
}

// --- New items

std::vector<int> AssetsManager::newlyUnlockedAssets() const {
    return readRecordText<std::vector<int>>(Prefs::NewlyAddedAssets.get()).value_or(std::vector<int>{});
}

void AssetsManager::markNew(int id) {
    auto newIds = newlyUnlockedAssets();
    if (std::ranges::count(newIds, id)) return;
    newIds.push_back(id);
    Prefs::NewlyAddedAssets = recordText(newIds);
}

void AssetsManager::SeenAsset(int id) {
    auto newIds = newlyUnlockedAssets();
    std::erase(newIds, id);
    Prefs::NewlyAddedAssets = newIds.empty() ? "" : recordText(newIds);
}

// --- Items that are sold for money

int AssetsManager::remainingTimeForDAS() const {
    auto* first = saleAssets.empty() ? nullptr : GetAssetByID(saleAssets.front());
    return first ? std::max(0, daysLeft(*first)) : 0;
}

bool AssetsManager::SaleAvlAndPurchasedAllAssets() const {
    return !saleAssets.empty() && std::ranges::all_of(saleAssets, [this](int id) {
        auto* asset = GetAssetByID(id);
        return asset && asset->status != AssetConfig::Locked;
    });
}
