#pragma once

#include "platform/Record.h"

/// Settings of the gold room, an online mode that is open only at certain times: who can play there, and
/// when.
struct GoldRoomData {
    int goldUnlockLevel = 0;
    int goldBetId = 0;
    int goldPlayerCount = 0;
    bool goldModeActive = false; ///< whether the room opens at all
    /// Opening and closing times of the room: times of day in UTC, such as "15:30:00", separated by commas.
    std::string goldStartNew, goldEndNew;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"goldUnlockLevel", &Me::goldUnlockLevel}, {"goldBetId", &Me::goldBetId},
        {"goldPlayerCount", &Me::goldPlayerCount}, {"goldModeActive", &Me::goldModeActive},
        {"goldStartNew", &Me::goldStartNew},       {"goldEndNew", &Me::goldEndNew},
    };
};
