#pragma once

#include "backend/cloud/Session.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/AssetConfig.h"
#include "records/BetDataClass.h"
#include "shared/AssetsList.h"

#include <optional>

/// What the player has of an asset. Determines which button its card shows.
enum class AssetStatus { Locked, Collecting, ForSale, Owned, InUse };

/// The catalogue of all assets, with what the player owns. Also buys and equips assets.
///
/// The server takes the price, and the new balance arrives with the account's record. The equipped assets are
/// stored in the player's stats, as `UserAssets`.
class AssetsManager : public Object {
public:
    AssetsManager();

    // --- The catalogue

    /// True if assets are enabled. Otherwise this class does nothing.
    static bool isActive();
    /// True if the catalogue is available. If the server couldn't be reached, it is the last one known to
    /// this device.
    bool isLoaded() const { return masterAssetConfig.has_value(); }
    /// Loads the catalogue if the server has a new one. Calls `done` at the end, even if that fails.
    void GetAssetStoreData(Reply<> done = {});
    /// The chests that a player can win in each city. Loaded together with the catalogue.
    BetDataClass BetCityData;
    /// Loads the player's assets again, for example after a purchase or a gift.
    void GetUserAssetsData(Reply<> done = {});
    /// Clears the catalogue, so that the next `GetAssetStoreData` loads everything again.
    void ClearMasterAssetData();
    /// Deletes the player's data when the account changes, so that the next player doesn't see it.
    void LogOut();
    /// Notifies screens that the catalogue, the player's assets, or the equipped assets have changed.
    Event<> onChanged;

    /// Returns null if the id is unknown. The record is valid until the next `onChanged`.
    const AssetConfig* GetAssetByID(int id) const;
    AssetStatus GetAssetStatus(int id, AssetType type) const;
    /// Returns the assets of a type, starting with the standard ones.
    std::vector<const AssetConfig*> GetAssetsByType(AssetType type) const;
    /// Returns the asset's name for display. "NeonGreen" in the catalogue becomes "Neon Green".
    static std::string shownName(const AssetConfig& asset);
    /// Returns the day of the welcome week on which the player gets this asset, or -1.
    static int GetRewardDayNumber(int id);
    /// Returns the text key that says in which cities' chests an asset can be found.
    static std::string ReturnFinalTerm(const std::string& betRoom);
    /// Returns the text key for assets that players get in the welcome week.
    static std::string ReturnFinalTermFromCategory() { return "find_in_welcome_week"; }

    // --- Getting and using assets

    /// Buys an asset for coins or gems. If the player has too few, offers a pack instead, and never calls
    /// `done`.
    void TryPurchase(int id, Reply<bool> done);
    /// Asks the server to sell the asset, and shows the result. If the answer is late, the asset is still the
    /// player's.
    void PurchaseAsset(int id, Reply<bool> done);
    /// Claims a watched video as a part of the asset's price. The server counts each video once, even if the
    /// claim is late. The last video buys the asset.
    void CountVideo(int id, Reply<bool> done);
    /// Equips an asset that the player owns, on this device and in the account. Asset 78 is the avatar of the
    /// player's profile.
    void use(int id, AssetType type);
    /// Equips an asset through a function of the server, for developers. The server checks that the player
    /// owns the asset. Answers whether it was equipped.
    void UpdateSelectedAsset(int id, AssetType type, Reply<bool> done);
    /// Adds pieces from a chest, which the server has already credited.
    void UpdateUserAssets(int id, int gainedPieces, int lockedStatus);
    /// Shows the player why a function for assets or chests has failed. `code` is the server's result code.
    static void ShowToastWithError(int code);

    // --- New assets that the player hasn't seen yet

    std::vector<int> newlyUnlockedAssets() const;
    void addNew(int id);
    void SeenAsset(int id);

    // --- Assets that are sold for money, for a limited time

    /// Returns the assets of the running sale, in the catalogue's order.
    const std::vector<int>& directAssetSaleAssets() const { return saleAssets; }
    /// Returns the number of days until the sale ends, including today.
    int remainingTimeForDAS() const;
    /// True if the player owns all assets of the running sale.
    bool SaleAvlAndPurchasedAllAssets() const;

private:
    void started() override;
    void build();
    void takeOwn(Assets own);
    void restoreOwn();
    void SaveUserData();
    bool bookPurchase(int id, const Snapshot& reply);

    std::optional<Assets> masterAssetConfig; ///< the catalogue, with what the player owns
    Assets bundledData;                      ///< the server's last catalogue, or the built-in one
    bool isCurrent = false;                  ///< both were loaded from the server
    std::vector<Reply<>> waiting;            ///< callers that wait for the catalogue
    std::vector<int> saleAssets;
    Listening connection;
};

/// Returns the `AssetsManager` of the running game.
inline AssetsManager& assetsManager() { return *find<AssetsManager>(); }
