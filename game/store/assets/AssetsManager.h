#pragma once

#include "backend/hub/FreshState.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/AssetConfig.h"
#include "records/BetDataClass.h"
#include "shared/AssetsList.h"

#include <optional>

/// The player's progress towards owning and using an item. Determines which button the item's card shows.
enum class AssetStatus { Locked, Collecting, ForSale, Owned, InUse };

/// Manages the items that players can own, such as strikers and boards. It loads the catalogue and the
/// player's items, and buys and equips items.
///
/// The server deducts the price from the player's balance. The equipped items are stored in the player's
/// stats, as `UserAssets`.
class AssetsManager : public Object {
public:
    AssetsManager();

    // --- The catalogue

    /// True if collectable items are switched on. Otherwise this class does nothing.
    static bool isActive();
    /// True if the item catalogue is available. Until the server answers, it is the last catalogue that this
    /// device knows.
    bool isLoaded() const { return masterAssetConfig.has_value(); }
    /// Loads the item catalogue if the server has a new one. Calls `done` at the end, even if that fails.
    void GetAssetStoreData(Reply<> done = {});
    /// The chests that a player can win in each city. Loaded together with the catalogue. Until the server
    /// answers, these are the last ones that the device knows.
    BetDataClass BetCityData;
    /// Loads the player's items again, for example after a purchase or a gift.
    void GetUserAssetsData(Reply<> done = {});
    /// Clears the item catalogue, so that the next `GetAssetStoreData` loads everything again.
    void ClearMasterAssetData();
    /// Deletes the player's data when the account changes, so that the next player doesn't see it.
    void LogOut();
    /// Notifies screens that the catalogue, the player's items, or the equipped items have changed.
    Event<> onChanged;

    /// Returns null if the id is unknown. The record is valid until the next `onChanged`.
    const AssetConfig* GetAssetByID(int id) const;
    AssetStatus GetAssetStatus(int id, AssetType type) const;
    /// Returns the items of a type, starting with the standard ones.
    std::vector<const AssetConfig*> GetAssetsByType(AssetType type) const;
    /// Returns the item's name for display. "NeonGreen" in the catalogue becomes "Neon Green".
    static std::string displayName(const AssetConfig& asset);
    /// Returns the day of the welcome week on which the player gets this item, or -1.
    static int GetRewardDayNumber(int id);
    /// Returns the translation key of the text that says where to find an item. `betRoom` lists the cities
    /// whose chests contain the item, such as "2,3,4".
    static std::string ReturnFinalTerm(const std::string& betRoom);
    /// Returns the translation key of a text that says that new players get an item in the welcome week.
    static std::string ReturnFinalTermFromCategory() { return "find_in_welcome_week"; }

    // --- Getting and using items

    /// Buys an item for coins or gems. If the player has too few, offers to buy some with money instead, and
    /// never calls `done`.
    void TryPurchase(int id, Reply<bool> done);
    /// Buys an item, and shows the player the result. Unlike `TryPurchase`, it doesn't check the balance
    /// first.
    void PurchaseAsset(int id, Reply<bool> done);
    /// Reports that the player has watched a video to get the item. After the last required video, the player
    /// owns the item.
    void CountVideo(int id, Reply<bool> done);
    /// The server function that sells an item, also for videos.
    static constexpr const char* PurchaseFunction = "assetStoreRelateFunctions-purchaseAsset";
    /// Equips an item that the player owns, on this device and in the account.
    void equip(int id, AssetType type);
    /// Equips an item through a server function, which checks that the player owns the item. Only tests use
    /// this.
    void UpdateSelectedAsset(int id, AssetType type, Reply<bool> done);
    /// Adds pieces of an item from a chest to the data on this device. `lockedStatus` is the item's new
    /// `AssetConfig::status`.
    void UpdateUserAssets(int id, int gainedPieces, int lockedStatus);
    /// Tells the player why buying an item or opening a chest has failed. `code` is the server's result code.
    static void ShowToastWithError(int code);

    // --- New items that the player hasn't seen yet

    std::vector<int> newlyUnlockedAssets() const;
    void markNew(int id);
    void SeenAsset(int id);

    // --- Items that are sold for money, for a limited time

    /// Returns the ids of the items that are on sale for money, in the catalogue's order.
    const std::vector<int>& directAssetSaleAssets() const { return saleAssets; }
    /// Returns the number of days until the sale ends, including today.
    int remainingTimeForDAS() const;
    /// True if the player owns all items of the running sale.
    bool SaleAvlAndPurchasedAllAssets() const;

private:
    void started() override;
    void refresh();
    void buildCatalogue();
    void mergeOwnItems(Assets ownItems);
    void restoreOwnItems();
    void SaveUserData();
    bool applyPurchase(int id, const Snapshot& reply);

    std::optional<Assets> masterAssetConfig; ///< the catalogue, with what the player owns
    Assets bundledData;                      ///< the server's last catalogue, or the built-in one
    bool isFromServer = false;               ///< the catalogue and the items; false after a failed request
    std::vector<Reply<>> callbacks;          ///< callers that wait for the catalogue
    std::vector<int> saleAssets;
    FreshState freshState{*this, [this] { refresh(); }};
    OtherMembers changeCountAtRequest; ///< `changeCount()` when the player's items were last requested
};

inline AssetsManager& assetsManager() { return *find<AssetsManager>(); }
