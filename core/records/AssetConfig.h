#pragma once

#include "platform/Record.h"

/// Types of items that players can own and equip.
enum class AssetType { STRIKER, THEME, PUCK, AVATAR, FRAME };
inline constexpr AssetType AssetTypes[] = {AssetType::STRIKER, AssetType::THEME, AssetType::PUCK,
                                           AssetType::AVATAR, AssetType::FRAME};

enum class AssetCategory {
    STANDARD,
    RARE,
    EPIC,
    WELCOME_REWARD, ///< given during a new player's first days, one a day
    IAP,            ///< sold for money, for a limited time
};
enum class AssetPurchaseType { COIN, GEM, IN_APP_PURCHASE, REWARD_VIDEO };

struct AssetCost {
    std::string type;   ///< "c": coins, "g": gems, "w": watching videos, "iap": money
    int value = 0;      ///< price in coins or gems, or number of videos to watch
    int watchedAds = 0; ///< watched videos, counted by the server

    template <class Me>
    static inline const Field<Me> fields[] = {{"t", &Me::type}, {"v", &Me::value}, {"vw", &Me::watchedAds}};
};

/// The first version of the app that has an item.
struct VersionIntroduced {
    int android = 0, ios = 0;

    template <class Me> static inline const Field<Me> fields[] = {{"a", &Me::android}, {"i", &Me::ios}};
};

/// An item of the catalogue, such as a striker or an avatar, together with what the player owns of it.
struct AssetConfig {
    /// Values of `status`.
    enum { Locked, ForSale, Bought };

    int id = 0; ///< key of the item in the catalogue
    AssetCost assetCost;
    std::string betRoom = "-"; ///< cities whose chests can hold pieces of the item, "2,3,4"; "-": none
    AssetCategory category = AssetCategory::STANDARD;
    std::string AssetName, priority = "-";
    int pieces = 0; ///< number of pieces that unlock the item
    AssetType type = AssetType::STRIKER;
    VersionIntroduced version;
    int ownedPieces = 0, status = Locked;
    std::string skuid;       ///< store product, if the item is sold for money
    std::string saleEndDate; ///< last day of the sale for money, "yyyy-MM-dd"
    int isOnSale = 0;        ///< 1 while the item is sold for money

    bool isFoundIn(int city) const {
        return ("," + betRoom + ",").find("," + std::to_string(city) + ",") != std::string::npos;
    }
    AssetPurchaseType GetAssetPurchaseType() const {
        using enum AssetPurchaseType;
        return assetCost.type == "g"     ? GEM
               : assetCost.type == "iap" ? IN_APP_PURCHASE
               : assetCost.type == "w"   ? REWARD_VIDEO
                                         : COIN;
    }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"ac", &Me::assetCost},
        {"b", &Me::betRoom},
        {"c", &Me::category},
        {"n", &Me::AssetName},
        {"p", &Me::priority},
        {"rp", &Me::pieces},
        {"t", &Me::type},
        {"vc", &Me::version},
        {"cp", &Me::ownedPieces},
        {"s", &Me::status},
        {"sk", &Me::skuid, WhenEmpty::LeftOut},
        {"d", &Me::saleEndDate, WhenEmpty::LeftOut},
        {"st", &Me::isOnSale},
    };
};

/// The catalogue of all items that players can own. Its keys are item ids as text.
using Assets = TextMap<AssetConfig>;

/// Returns the key under which an account stores its equipped item of this type: "a0" for the striker, up to
/// "a4" for the frame. If the key is missing, the type's default item is equipped.
inline std::string equippedKey(AssetType type) { return "a" + std::to_string(int(type)); }
