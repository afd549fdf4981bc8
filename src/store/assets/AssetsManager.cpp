/*
 * Holds the catalogue of things to own, merged with what the player has of them. GetAssetStoreData
 * fetches a newer catalogue, build joins it to the default assets, and GetUserAssetsData then lays
 * the player's records over it and saves the result. They share masterAssetConfig, which is empty
 * until the first build and after a clearing, so code that reads it checks it first. Purchases and
 * gained pieces change it in place, and onChanged is called after each change.
 */
#include "store/assets/AssetsManager.h"

#include "backend/hub/FirebaseHelper.h"
#include "platform/Json.h"
#include "platform/PreferenceStore.h"
#include "shared/BuiltInAssets.h"
#include "shared/Constants.h"
#include "shared/Numbers.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/Toasts.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/UserPrefs.h"
#include "shared/time/Dates.h"
#include "shell/waiting/Ask.h"
#include "store/assets/AssetPrefs.h"

#include <algorithm>

namespace {

// Read from both replies, the catalogue and the player's own records; the second use ignores
// betData.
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

bool isInSale(const AssetConfig& asset) { return asset.category == AssetCategory::IAP; }

} // namespace

AssetsManager::AssetsManager() : bundledData(builtInAssets()) {
    provide<AssetCatalogue>(*this), provide(*this);
}

bool AssetsManager::isActive() { return Prefs::ActiveAssetStore; }

// --- The catalogue

void AssetsManager::GetAssetStoreData(Reply<> done) {
    if (!isActive()) return done();
    int version = int(cloud().config.integer("AssetStore_v").value_or(0));
    // The stored version alone isn't enough: the catalogue lives in memory, so the first call
    // after a start asks the server even when the version is current.
    if (masterAssetConfig && Prefs::Bundle_AssetStore_version >= version) return done();
    // The user is noted when asking, because another one may be signed in by the time the reply
    // comes.
    auto take = [this, done, version, user = hub().getCurrentUserId()](Snapshot reply) {
        auto news = reply.as<CatalogueReply>();
        bool isNew = news && news->s;
        if (isNew) {
            bundledData = std::move(news->data);
            betCityData = std::move(news->betData);
            Prefs::Bundle_AssetStore_version = version;
        }
        // After a failed reply a catalogue is still built from the data at hand, unless one
        // already stands. The stored version stays as it was, so a later call can try again.
        if (isNew || !masterAssetConfig) build(user);
        done();
    };
    cloud().call("assetStoreRelateFunctions-getAssetsConfigData", Json::object(), {this, take});
}

void AssetsManager::build(const std::string& userId) {
    auto& all = masterAssetConfig.emplace();
    saleAssets.clear();
    // The defaults go in first, so a catalogue record with the same key is skipped below.
    for (auto [id, type] : DefaultAssets) all[std::to_string(id)] = {.id = id, .type = type};
    for (auto& [key, asset] : bundledData) {
        auto id = numberOf<int>(key);
        if (!id || all.contains(key) || (isInSale(asset) && !Prefs::DirectAssetSaleActive)) continue;
        (all[key] = asset).id = *id;
        if (isInSale(asset)) saleAssets.push_back(*id);
    }
    // Called before the player's records are there; GetUserAssetsData calls it again once they
    // are.
    onChanged();
    // If the account has changed since the request, the records of the new one aren't fetched from
    // here.
    if (userId == hub().getCurrentUserId()) GetUserAssetsData();
}

void AssetsManager::GetUserAssetsData(Reply<> done) {
    if (!masterAssetConfig) return done();
    auto take = [this, done](Snapshot reply) {
        auto own = reply.as<CatalogueReply>();
        // The catalogue is checked again, as it may have been cleared while the reply was on its
        // way.
        if (own && own->s && masterAssetConfig) {
            for (auto& [key, asset] : own->data) {
                auto id = numberOf<int>(key);
                if (!id || isDefaultAsset(*id)) continue;
                auto* known = masterAssetConfig->find(key);
                // Read before the record is replaced below, since the player's version takes the
                // place of the catalogue's.
                bool isSold = known && known->st == 1;
                // What was bought stays, also when its sale is over.
                if (isInSale(asset) && !isSold && asset.status != AssetConfig::Bought) continue;
                // The asset is moved from here, so what follows may read only kept.
                auto& kept = (*masterAssetConfig)[key] = std::move(asset);
                kept.id = *id;
                // Carries the catalogue's mark over to the player's record, which has just
                // replaced it.
                if (isSold && isInSale(kept)) kept.st = 1;
            }
            SaveUserData();
            onChanged();
        }
        done();
    };
    cloud().call("assetStoreRelateFunctions-getUserAssetsData", Json::object(), {this, take});
}

// The bundled data stays, so build can make the catalogue again without a new download.
void AssetsManager::ClearMasterAssetData() {
    masterAssetConfig.reset();
    saleAssets.clear();
    onChanged();
}

void AssetsManager::SaveUserData() {
    if (masterAssetConfig)
        app().preferences().setText("assets_" + hub().getCurrentUserId(), recordText(*masterAssetConfig));
}

const AssetConfig* AssetsManager::GetAssetByID(int id) const {
    return masterAssetConfig ? masterAssetConfig->find(std::to_string(id)) : nullptr;
}

// What is worn decides first, then the defaults, then the player's record. An asset without art
// never counts as owned through its record, since it couldn't be shown.
AssetStatus AssetsManager::GetAssetStatus(int id, AssetType type) const {
    auto& worn = userPrefs().PlayerStats().UserAssets;
    auto* on = worn.find(equippedKey(type));
    // No entry for avatars means that the default one is worn, which is how use() stores it.
    if (on ? *on == id : type == AssetType::AVATAR && isDefaultAsset(id)) return AssetStatus::InUse;
    if (isDefaultAsset(id)) return AssetStatus::Owned;
    auto* asset = GetAssetByID(id);
    if (!asset) return AssetStatus::Locked;
    bool hasArt = assetsList().IsAssetAvailable(id, asset->type);
    if (hasArt && Prefs::ToggleUnlockAssets == 1) return AssetStatus::Owned;
    // The two enums are shifted by one: a record's status n is n + 1 in AssetStatus.
    if (hasArt && asset->status != AssetConfig::Locked) return AssetStatus(asset->status + 1);
    // With art, 3 of 5 pieces is collecting, but 5 of 5 on a still locked record is locked.
    // Without art any piece keeps it collecting.
    bool isCollected = asset->ownedPieces > 0 && (!hasArt || asset->ownedPieces < asset->pieces);
    return isCollected ? AssetStatus::Collecting : AssetStatus::Locked;
}

// The pointers lead into the catalogue, so they mustn't be kept across a rebuild or a clearing.
std::vector<const AssetConfig*> AssetsManager::GetAssetsByType(AssetType type) const {
    std::vector<const AssetConfig*> those;
    if (masterAssetConfig)
        for (auto& [key, asset] : *masterAssetConfig)
            if (asset.type == type) those.push_back(&asset);
    // Stable, so assets of one category keep their order in the catalogue.
    std::ranges::stable_sort(those, {}, &AssetConfig::category);
    return those;
}

int AssetsManager::GetRewardDayNumber(int id) {
    // By position: 79 gives day 6, 81 gives day 1 and 85 gives day 2.
    constexpr int Days[] = {6, 7, 1, 3, 5, 4, 2}; // of 79 to 85
    return id >= 79 && id <= 85 ? Days[id - 79] : -1;
}

std::string AssetsManager::ReturnFinalTerm(const std::string& betRoom) {
    if (betRoom.empty()) return "Default";
    static constexpr const char* cities[] = {"india", "singapure", "france", "london", "usa"};
    // Only the first city is named, and a comma adds a plus: "2" gives "find_in_france_chests",
    // "0,2" gives "find_in_india+_chests".
    auto first = numberOf<int>(betRoom.substr(0, betRoom.find(',')));
    if (!first || *first < 0 || *first > 4) return "find_in_chests";
    return std::string("find_in_") + cities[*first] + (betRoom.find(',') != betRoom.npos ? "+" : "") +
           "_chests";
}

// --- Having it

void AssetsManager::TryPurchase(int id, Reply<bool> done) {
    auto* asset = GetAssetByID(id);
    // From here on, done is called only if a purchase is really sent; an unknown id or too little
    // money ends without an answer.
    if (!asset) return;
    using enum ShopRedirection::Currency;
    if (canPay(asset->assetCost.type == "g" ? Gems : Coins, asset->assetCost.value)) PurchaseAsset(id, done);
}

// Doesn't check the price; TryPurchase does that before.
void AssetsManager::PurchaseAsset(int id, Reply<bool> done) {
    constexpr int Done = 200, OneMoreVideo = 115;
    auto take = [=, this](Snapshot reply) {
        // A reply that can't be read counts as refused with code 0, for which ShowToastWithError
        // shows nothing.
        auto sold = reply.as<PurchaseReply>().value_or(PurchaseReply{});
        // Looked up when the reply comes, because the catalogue may have been rebuilt or cleared
        // since the request.
        auto* asset = masterAssetConfig ? masterAssetConfig->find(std::to_string(id)) : nullptr;
        if (!sold.s || !asset) {
            ShowToastWithError(sold.c);
        } else if (sold.c == OneMoreVideo) {
            // The asset isn't owned yet: only the count of watched videos moves on.
            asset->assetCost.watchedAds = sold.vw;
        } else if (sold.c == Done) {
            asset->status = AssetConfig::Bought;
            showToast("Asset_purchased_succesfully");
        }
        onChanged();
        // Also true after one more video, so true doesn't mean that the asset is now owned.
        done(sold.s);
    };
    cloud().call("assetStoreRelateFunctions-purchaseAsset", {{"assetId", id}},
                 ask<Snapshot>(this, {.seconds = 10, .overlay = true}, take));
}

void AssetsManager::use(int id, AssetType type) {
    auto& worn = userPrefs().PlayerStats().UserAssets;
    // The default avatar is stored as the lack of an entry.
    if (id == defaultAssetOf(AssetType::AVATAR))
        worn.erase(equippedKey(type));
    else
        worn[equippedKey(type)] = id;
    // It is given no arguments, so the stats must have been changed before this call.
    hub().UpdateAssetsData();
    if (type == AssetType::STRIKER) localStorage().set_Me_StrikerID(id);
    onChanged();
}

// The pieces are added to those already there, while the status is replaced.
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
    // Codes 101 to 114 are the places 0 to 13: 107 shows "IN_SUFFICIENT_AMOUNT". Others stay
    // silent.
    if (code >= 101 && code <= 114) showToast(terms[code - 101]);
}

// --- New ones

std::vector<int> AssetsManager::newlyUnlockedAssets() const {
    return readRecordText<std::vector<int>>(Prefs::NewlyAddedAssets.get()).value_or(std::vector<int>{});
}

void AssetsManager::addNew(int id) {
    auto all = newlyUnlockedAssets();
    // An asset is listed once, however often it is reported.
    if (std::ranges::count(all, id)) return;
    all.push_back(id);
    Prefs::NewlyAddedAssets = recordText(all);
}

void AssetsManager::SeenAsset(int id) {
    auto all = newlyUnlockedAssets();
    std::erase(all, id);
    Prefs::NewlyAddedAssets = all.empty() ? "" : recordText(all);
}

// --- Sold for money

int AssetsManager::remainingTimeForDAS() const {
    // The first asset on sale stands for the whole sale. The end date itself still counts, so on
    // that day the result is 1; without a sale it is 0.
    auto* first = saleAssets.empty() ? nullptr : GetAssetByID(saleAssets.front());
    return first ? Dates::getDayOfYearDifference(Dates::getCurrentDate(), first->saleEndDate) + 1 : 0;
}

bool AssetsManager::SaleAvlAndPurchasedAllAssets() const {
    // The check for an empty list is needed, because all_of is true when there is nothing to test.
    return !saleAssets.empty() && std::ranges::all_of(saleAssets, [this](int id) {
        auto* asset = GetAssetByID(id);
        return asset && asset->status != AssetConfig::Locked;
    });
}
