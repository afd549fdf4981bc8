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
    bool s = false;
    Assets data;
    BetDataClass betData;

    template <class Me>
    static inline const Field<Me> fields[] = {{"s", &Me::s}, {"data", &Me::data}, {"betData", &Me::betData}};
};

struct PurchaseReply {
    bool s = false;
    int c = 0, vw = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"s", &Me::s}, {"c", &Me::c}, {"vw", &Me::vw}};
};

constexpr const char* Purchase = "assetStoreRelateFunctions-purchaseAsset";

bool isForMoney(const AssetConfig& asset) { return asset.category == AssetCategory::IAP; }

/// Returns the number of days until the item's sale ends, including today.
int daysLeft(const AssetConfig& asset) {
    return Dates::getDayOfYearDifference(Dates::getCurrentDate(), asset.saleEndDate) + 1;
}

std::string keptKey() { return "assets_" + hub().getCurrentUserId(); }

} // namespace

AssetsManager::AssetsManager() : bundledData(builtInAssets()) { provide(*this); }

void AssetsManager::started() {
    // After each new connection, loads the player's items again, because they may have changed on another
    // device.
    connection = cloud().session.whenConnected(this, [this] {
        if (masterAssetConfig) isCurrent ? GetUserAssetsData() : GetAssetStoreData();
    });
    find<RewardClaims>()->onUnheard.connect(this, [this](const std::string& function, const Snapshot&) {
        if (function == Purchase) GetUserAssetsData();
    });
}

bool AssetsManager::isActive() { return Prefs::ActiveAssetStore; }

// --- The catalogue

void AssetsManager::GetAssetStoreData(Reply<> done) {
    if (!isActive()) return done();
    int version = int(cloud().config.integer("AssetStore_v").value_or(0));
    if (isCurrent && Prefs::Bundle_AssetStore_version >= version) return done();
    waiting.push_back(std::move(done));
    if (waiting.size() > 1) return;
    auto take = [this, version](Snapshot reply) {
        auto news = reply.as<CatalogueReply>();
        isCurrent = news && news->s;
        if (isCurrent) {
            bundledData = std::move(news->data);
            BetCityData = std::move(news->betData);
            Prefs::Bundle_AssetStore_version = version;
        }
        if (isCurrent || !masterAssetConfig) build();
        for (auto& one : std::exchange(waiting, {})) one();
    };
    cloud().call("assetStoreRelateFunctions-getAssetsConfigData", Json::object(), {this, take});
}

void AssetsManager::build() {
    auto& all = masterAssetConfig.emplace();
    saleAssets.clear();
    for (auto [id, type] : DefaultAssets) all[std::to_string(id)] = {.id = id, .type = type};
    for (auto& [key, asset] : bundledData) {
        auto id = numberOf<int>(key);
        bool isOnSale = Prefs::DirectAssetSaleActive && asset.isOnSale == 1 && daysLeft(asset) > 0;
        if (!id || all.contains(key) || (isForMoney(asset) && !isOnSale)) continue;
        (all[key] = asset).id = *id;
        if (isForMoney(asset)) saleAssets.push_back(*id);
    }
    restoreOwn();
    onChanged();
    GetUserAssetsData();
}

void AssetsManager::GetUserAssetsData(Reply<> done) {
    if (!masterAssetConfig) return done();
    auto take = [this, done, user = hub().getCurrentUserId()](Snapshot reply) {
        auto own = reply.as<CatalogueReply>();
        if (!own || !own->s) {
            isCurrent = false;
        } else if (masterAssetConfig && user == hub().getCurrentUserId()) {
            takeOwn(std::move(own->data));
            SaveUserData();
            onChanged();
        }
        done();
    };
    cloud().call("assetStoreRelateFunctions-getUserAssetsData", Json::object(), {this, take});
}

void AssetsManager::takeOwn(Assets own) {
    for (auto& [key, asset] : own) {
        auto id = numberOf<int>(key);
        if (!id || isDefaultAsset(*id)) continue;
        if (isForMoney(asset)) {
            asset.isOnSale = std::ranges::count(saleAssets, *id) != 0;
            // Skips items whose sale has ended, unless the player has bought them.
            if (!asset.isOnSale && asset.status != AssetConfig::Bought) continue;
        }
        ((*masterAssetConfig)[key] = std::move(asset)).id = *id;
    }
}

/// Restores the player's items from the copy on this device, until the server sends them. The copy's prices
/// and names are ignored, because the catalogue may be newer.
void AssetsManager::restoreOwn() {
    auto kept = readRecordText<Assets>(app().preferences().getText(keptKey()));
    if (!kept) return;
    for (auto& [key, asset] : *kept) {
        if (auto* known = masterAssetConfig->find(key)) {
            std::tie(known->ownedPieces, known->status, known->assetCost.watchedAds) =
                std::tuple(asset.ownedPieces, asset.status, asset.assetCost.watchedAds);
        } else if (asset.status == AssetConfig::Bought) {
            takeOwn({{key, asset}});
        }
    }
}

void AssetsManager::ClearMasterAssetData() {
    masterAssetConfig.reset();
    isCurrent = false;
    saleAssets.clear();
    onChanged();
}

void AssetsManager::LogOut() {
    Prefs::NewlyAddedAssets = "";
    ClearMasterAssetData();
}

void AssetsManager::SaveUserData() {
    if (masterAssetConfig) app().preferences().setText(keptKey(), recordText(*masterAssetConfig));
}

const AssetConfig* AssetsManager::GetAssetByID(int id) const {
    return masterAssetConfig ? masterAssetConfig->find(std::to_string(id)) : nullptr;
}

AssetStatus AssetsManager::GetAssetStatus(int id, AssetType type) const {
    auto* on = equippedAssets().find(equippedKey(type));
    if (id == (on ? *on : defaultAssetOf(type))) return AssetStatus::InUse;
    if (isDefaultAsset(id)) return AssetStatus::Owned;
    auto* asset = GetAssetByID(id);
    if (!asset) return AssetStatus::Locked;
    bool hasArt = assetsList().IsAssetAvailable(id, asset->type);
    if (hasArt && Prefs::ToggleUnlockAssets == 1) return AssetStatus::Owned;
    if (hasArt && asset->status != AssetConfig::Locked) return AssetStatus(asset->status + 1);
    bool isCollected = asset->ownedPieces > 0 && (!hasArt || asset->ownedPieces < asset->pieces);
    return isCollected ? AssetStatus::Collecting : AssetStatus::Locked;
}

std::vector<const AssetConfig*> AssetsManager::GetAssetsByType(AssetType type) const {
    // The standard items of a type look alike, so only one of them is listed: the equipped one, or else the
    // default.
    auto* on = equippedAssets().find(equippedKey(type));
    int plain = on && isDefaultAsset(*on) ? *on : defaultAssetOf(type);
    std::vector<const AssetConfig*> those;
    if (masterAssetConfig)
        for (auto& [key, asset] : *masterAssetConfig)
            if (asset.type == type && (!isDefaultAsset(asset.id) || asset.id == plain))
                those.push_back(&asset);
    std::ranges::stable_sort(those, {}, &AssetConfig::category);
    return those;
}

int AssetsManager::GetRewardDayNumber(int id) {
    constexpr int Days[] = {6, 7, 1, 3, 5, 4, 2}; // for the items 79 to 85
    return id >= 79 && id <= 85 ? Days[id - 79] : -1;
}

std::string AssetsManager::shownName(const AssetConfig& asset) {
    std::string name;
    for (char letter : asset.AssetName) {
        bool isCapital = letter >= 'A' && letter <= 'Z';
        if (isCapital && !name.empty() && name.back() >= 'a' && name.back() <= 'z') name += ' ';
        name += letter;
    }
    return name;
}

std::string AssetsManager::ReturnFinalTerm(const std::string& betRoom) {
    auto* city = BetRoomItemList::at(numberOf<int>(betRoom.substr(0, betRoom.find(','))).value_or(-1));
    return city ? city->GetChestsTerm(betRoom.find(',') != betRoom.npos) : "find_in_chests";
}

// --- Getting and using items

void AssetsManager::TryPurchase(int id, Reply<bool> done) {
    auto* asset = GetAssetByID(id);
    if (!asset) return;
    using enum ShopRedirection::Currency;
    auto by = asset->GetAssetPurchaseType();
    if (by != AssetPurchaseType::COIN && by != AssetPurchaseType::GEM) return;
    if (canPay(by == AssetPurchaseType::GEM ? Gems : Coins, asset->assetCost.value)) PurchaseAsset(id, done);
}

void AssetsManager::PurchaseAsset(int id, Reply<bool> done) {
    auto tell = actionReply(this, done);
    auto take = [=, this, user = hub().getCurrentUserId()](Snapshot reply) {
        if (!reply.ok() || user != hub().getCurrentUserId()) return tell({});
        tell(bookPurchase(id, reply));
    };
    auto* asset = GetAssetByID(id);
    cloud().call(Purchase, {{"assetId", id}, {"price", asset ? asset->assetCost.value : 0}}, {this, take});
}

void AssetsManager::CountVideo(int id, Reply<bool> done) {
    claimReward(Purchase, {{"assetId", id}}, [=, this](const Snapshot& reply) {
        if (!reply.ok()) showAnswer("Try_After_sometime");
        done(reply.ok() && bookPurchase(id, reply));
    });
}

bool AssetsManager::bookPurchase(int id, const Snapshot& reply) {
    constexpr int Done = 200, OneMoreVideo = 115;
    auto sold = reply.as<PurchaseReply>().value_or(PurchaseReply{});
    auto* asset = masterAssetConfig ? masterAssetConfig->find(std::to_string(id)) : nullptr;
    if (!sold.s) {
        ShowToastWithError(sold.c);
        GetUserAssetsData(); // the data on the device was outdated
    } else if (sold.c == OneMoreVideo) {
        if (asset) asset->assetCost.watchedAds = sold.vw;
    } else if (sold.c == Done) {
        if (asset) asset->status = AssetConfig::Bought;
        showAnswer("Asset_purchased_succesfully");
        if (int day = GetRewardDayNumber(id); day > 0)
            logEvent("WR_Purchase", {{"R" + std::to_string(day) + "_purchase",
                                      "Reward " + std::to_string(day) +
                                          " purchases through video ads from the asset store"}});
    }
    SaveUserData();
    onChanged();
    return sold.s;
}

void AssetsManager::use(int id, AssetType type) {
    if (GetAssetStatus(id, type) < AssetStatus::Owned) return;
    auto& worn = equippedAssets();
    if (id == defaultAssetOf(AssetType::AVATAR))
        worn.erase(equippedKey(type));
    else
        worn[equippedKey(type)] = id;
    statsSync().UpdateAssetsData();
    if (type == AssetType::STRIKER) localStorage().set_Me_StrikerID(id);
    onChanged();
}

void AssetsManager::UpdateSelectedAsset(int id, AssetType type, Reply<bool> done) {
    auto take = [this, done](const Snapshot& reply) {
        onChanged();
        done(outcomeOf(reply).is(FunctionReply::Done));
    };
    cloud().call("assetStoreRelateFunctions-onAssetsUse", {{"assetsId", id}, {"assetsType", int(type)}},
                 ask<Snapshot>(this, {.seconds = 10, .overlay = true}, take));
}

void AssetsManager::UpdateUserAssets(int id, int gainedPieces, int lockedStatus) {
    if (!masterAssetConfig) return;
    if (auto* asset = masterAssetConfig->find(std::to_string(id))) {
        asset->ownedPieces += gainedPieces;
        asset->status = lockedStatus;
    }
    SaveUserData();
    onChanged();
}

void AssetsManager::ShowToastWithError(int code) {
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
    if (code >= 101 && code <= 114) showToast(terms[code - 101]);
}

// --- New items

std::vector<int> AssetsManager::newlyUnlockedAssets() const {
    return readRecordText<std::vector<int>>(Prefs::NewlyAddedAssets.get()).value_or(std::vector<int>{});
}

void AssetsManager::addNew(int id) {
    auto all = newlyUnlockedAssets();
    if (std::ranges::count(all, id)) return;
    all.push_back(id);
    Prefs::NewlyAddedAssets = recordText(all);
}

void AssetsManager::SeenAsset(int id) {
    auto all = newlyUnlockedAssets();
    std::erase(all, id);
    Prefs::NewlyAddedAssets = all.empty() ? "" : recordText(all);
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
