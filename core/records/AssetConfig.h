#pragma once

#include "platform/Record.h"

/// What players can own, and put on.
enum class AssetType { STRIKER, THEME, PUCK, AVATAR, FRAME };
inline constexpr AssetType AssetTypes[] = {AssetType::STRIKER, AssetType::THEME, AssetType::PUCK,
                                           AssetType::AVATAR, AssetType::FRAME};

enum class AssetCategory {
    STANDARD,
    RARE,
    EPIC,
    WELCOME_REWARD, ///< one for each of a new player's first days
    IAP,            ///< sold for money, for a while
};
enum class AssetPurchaseType { COIN, GEM, IN_APP_PURCHASE, REWARD_VIDEO };

struct AssetCost {
    std::string type;   ///< "c" coins, "g" gems, "w" videos, "iap" money
    int value = 0;      ///< coins, gems, or videos to watch
    int watchedAds = 0; ///< videos that the server has counted

    template <class Me>
    static inline const Field<Me> fields[] = {{"t", &Me::type}, {"v", &Me::value}, {"vw", &Me::watchedAds}};
};

/// The version of the game that came with it.
struct VersionIntroduced {
    int android = 0, ios = 0;

    template <class Me> static inline const Field<Me> fields[] = {{"a", &Me::android}, {"i", &Me::ios}};
};

/// One asset of the catalogue, as the game has it: with what its player has of it.
struct AssetConfig {
    /// What `status` counts.
    enum { Locked, ForSale, Bought };

    int id = 0; ///< the key under which it stands
    AssetCost assetCost;
    std::string betRoom = "-"; ///< cities whose chests can hold pieces of it, "2,3,4"; "-" is none
    AssetCategory category = AssetCategory::STANDARD;
    std::string AssetName, priority = "-";
    int pieces = 0; ///< that unlock it
    AssetType type = AssetType::STRIKER;
    VersionIntroduced version;
    int ownedPieces = 0, status = Locked;
    std::string skuid;       ///< the store's product, where it is sold for money
    std::string saleEndDate; ///< the last day of that, "yyyy-MM-dd"
    int st = 0;              ///< 1 while it is sold for money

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
        {"st", &Me::st},
    };
};

/// By their ids as text.
using Assets = TextMap<AssetConfig>;

/// Where an account keeps what it has put on of a kind: "a0" the striker, to "a4" the frame. Without an entry
/// it is the kind's default.
inline std::string equippedKey(AssetType type) { return "a" + std::to_string(int(type)); }
