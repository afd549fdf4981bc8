#pragma once

#include "platform/Record.h"
#include "records/AssetConfig.h"

struct ChestRewardRange {
    int lowerValue = 0, uperValue = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"l", &Me::lowerValue}, {"u", &Me::uperValue}};
};

/// The possible contents of a chest.
struct ChestReward {
    ChestRewardRange coins, gems;
    TextMap<ChestRewardRange> pieces; ///< pieces of assets, by asset id

    template <class Me>
    static inline const Field<Me> fields[] = {{"c", &Me::coins}, {"g", &Me::gems}, {"p", &Me::pieces}};
};

/// A chest in one of a player's slots.
struct ChestSlotConfig {
    enum Status { Locked, Unlocking, Ready };
    static constexpr int SlotCount = 3; ///< number of slots that each player has

    int lockTime = 0;        ///< duration of the unlocking in minutes
    int num_video = 0;       ///< number of videos that can still shorten the unlocking
    AssetCost pricePurchase; ///< price in gems for opening the chest at once
    ChestReward rewards;
    int reduceTime = 0; ///< minutes that each video saves
    Status status = Locked;
    std::string chestType;      ///< "p", "e", "m" or "gm"
    std::string betCountryname; ///< city where the chest was won: a position in `BetRoomItemList`
    int64_t unlockTime = 0;     ///< end of the unlocking, in Unix milliseconds
    int number = 0; ///< serial number of the chest; distinguishes it from the next chest in the same slot

    template <class Me>
    static inline const Field<Me> fields[] = {{"lt", &Me::lockTime},           {"nv", &Me::num_video},
                                              {"pp", &Me::pricePurchase},      {"r", &Me::rewards},
                                              {"reduceTime", &Me::reduceTime}, {"s", &Me::status},
                                              {"ct", &Me::chestType},          {"b", &Me::betCountryname},
                                              {"unlockTime", &Me::unlockTime}, {"no", &Me::number}};
};

/// Pieces of an item that the player has got from an opened chest. Enough pieces unlock the item.
struct RewardAssets {
    int gainedPieces = 0;
    int lockedStatus = AssetConfig::Locked; ///< the asset's new `AssetConfig::status`

    template <class Me>
    static inline const Field<Me> fields[] = {{"gainedPieces", &Me::gainedPieces},
                                              {"lockedStatus", &Me::lockedStatus}};
};

/// The contents of an opened chest. The server has already credited them to the player.
struct OpenedChest {
    int coins = 0, gems = 0;
    TextMap<RewardAssets> assets; ///< by asset id

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"coins", &Me::coins}, {"gems", &Me::gems}, {"assets", &Me::assets}};
};
