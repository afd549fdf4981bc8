#pragma once

#include "backend/cloud/Session.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/AssetConfig.h"
#include "records/BetDataClass.h"
#include "shared/AssetsList.h"

#include <optional>

/// What a card offers to do with an asset.
enum class AssetStatus { Locked, Collecting, ForSale, Owned, InUse };

/// The catalogue of all that can be owned, with what the player has of it. It buys, and puts on.
///
/// Prices are taken by the server; balances come with the account's record. What is on stands in the stats,
/// `UserAssets`.
class AssetsManager : public Object {
public:
    AssetsManager();

    // --- The catalogue

    /// The switch for all that can be owned; without it nothing here does anything.
    static bool isActive();
    /// The server has told of it, or could not; then it is what this device knows.
    bool isLoaded() const { return masterAssetConfig.has_value(); }
    /// Asks the server for what is new. Answers when that has ended, well or not.
    void GetAssetStoreData(Reply<> done = {});
    /// The chests that a win in each city can bring, which come with it.
    BetDataClass BetCityData;
    /// What the player has of it, anew: after a purchase for money, or a gift.
    void GetUserAssetsData(Reply<> done = {});
    /// Has the next `GetAssetStoreData` fetch everything.
    void ClearMasterAssetData();
    /// Nothing of the account that goes is left for the next one to see.
    void LogOut();
    /// Catalogue, ownership or what is on has changed: whoever shows assets draws them anew.
    Event<> onChanged;

    /// Null for an unknown id. Records hold until `onChanged`.
    const AssetConfig* GetAssetByID(int id) const;
    AssetStatus GetAssetStatus(int id, AssetType type) const;
    /// Those of a kind, the standard ones first.
    std::vector<const AssetConfig*> GetAssetsByType(AssetType type) const;
    /// Its name as it is read: of the catalogue's "NeonGreen" two words.
    static std::string shownName(const AssetConfig& asset);
    /// The day of the welcome week that gives it; -1 for others.
    static int GetRewardDayNumber(int id);
    /// The term that tells in which cities' chests it can be found.
    static std::string ReturnFinalTerm(const std::string& betRoom);
    /// The same of those that come with a new player's first days.
    static std::string ReturnFinalTermFromCategory() { return "find_in_welcome_week"; }

    // --- Having it

    /// For coins or gems. Who has too few is offered the rest, and nothing is answered then.
    void TryPurchase(int id, Reply<bool> done);
    /// Has the server sell it. Says itself how that went; what is booked after the answer shows all the same.
    void PurchaseAsset(int id, Reply<bool> done);
    /// The player has watched a video for it, which the server counts once, however late. The last one that
    /// it costs buys it.
    void CountVideo(int id, Reply<bool> done);
    /// Puts on what the player owns, here at once and with the account. 78 is the profile's own avatar.
    void use(int id, AssetType type);
    /// The same as the server does it, for the makers: it looks whether he owns that, and tells the game by
    /// his record. Answers whether it has.
    void UpdateSelectedAsset(int id, AssetType type, Reply<bool> done);
    /// Pieces of it came out of a chest; the server has booked them.
    void UpdateUserAssets(int id, int gainedPieces, int lockedStatus);
    /// Tells why a function for assets or chests refused, by its code.
    static void ShowToastWithError(int code);

    // --- New ones, until they have been seen

    std::vector<int> newlyUnlockedAssets() const;
    void addNew(int id);
    void SeenAsset(int id);

    // --- Sold for money, for a while

    /// Those of the running sale, in the catalogue's order.
    const std::vector<int>& directAssetSaleAssets() const { return saleAssets; }
    /// Days left, today included.
    int remainingTimeForDAS() const;
    /// The player has all of them.
    bool SaleAvlAndPurchasedAllAssets() const;

private:
    void started() override;
    void build();
    void takeOwn(Assets own);
    void restoreOwn();
    void SaveUserData();
    bool bookPurchase(int id, const Snapshot& reply);

    std::optional<Assets> masterAssetConfig; ///< with what the player has
    Assets bundledData;                      ///< as the server told it last, or the game's own
    bool isCurrent = false;                  ///< both come from the server
    std::vector<Reply<>> waiting;            ///< for the answer that is on its way
    std::vector<int> saleAssets;
    Listening connection;
};

/// That of the running game.
inline AssetsManager& assetsManager() { return *find<AssetsManager>(); }
