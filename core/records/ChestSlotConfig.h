#pragma once

#include "platform/Record.h"
#include "records/AssetConfig.h"

struct ChestRewardRange {
    int lowerValue = 0, uperValue = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"l", &Me::lowerValue}, {"u", &Me::uperValue}};
};

/// What a chest may hold.
struct ChestReward {
    ChestRewardRange coins, gems;
    TextMap<ChestRewardRange> pieces; ///< of assets, by their ids

    template <class Me>
    static inline const Field<Me> fields[] = {{"c", &Me::coins}, {"g", &Me::gems}, {"p", &Me::pieces}};
};

/// A chest in one of a player's slots.
struct ChestSlotConfig {
    enum Status { Locked, Unlocking, Ready };
    static constexpr int SlotCount = 3; ///< that a player has

    int lockTime = 0;        ///< minutes that its unlocking takes
    int num_video = 0;       ///< videos that may still shorten that
    AssetCost pricePurchase; ///< gems for which it opens at once
    ChestReward r;
    int reduceTime = 0; ///< minutes that a video takes off
    Status status = Locked;
    std::string chestType;      ///< "p", "e", "m" or "gm"
    std::string betCountryname; ///< where it was won: a place in `BetRoomItemList`
    int64_t unlockTime = 0;     ///< when its unlocking ends, Unix milliseconds
    int number = 0;             ///< of all chests of the player; it tells one from the next in its slot

    template <class Me>
    static inline const Field<Me> fields[] = {{"lt", &Me::lockTime},           {"nv", &Me::num_video},
                                              {"pp", &Me::pricePurchase},      {"r", &Me::r},
                                              {"reduceTime", &Me::reduceTime}, {"s", &Me::status},
                                              {"ct", &Me::chestType},          {"b", &Me::betCountryname},
                                              {"unlockTime", &Me::unlockTime}, {"no", &Me::number}};
};

/// What the opening of a chest has brought of one asset.
struct RewardAssets {
    int gainedPieces = 0;
    int lockedStatus = AssetConfig::Locked; ///< how the player stands with it now

    template <class Me>
    static inline const Field<Me> fields[] = {{"gainedPieces", &Me::gainedPieces},
                                              {"lockedStatus", &Me::lockedStatus}};
};

/// What the opening of a chest has brought; all of it is credited.
struct OpenedChest {
    int coins = 0, gems = 0;
    TextMap<RewardAssets> assets; ///< by their ids

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"coins", &Me::coins}, {"gems", &Me::gems}, {"assets", &Me::assets}};
};
