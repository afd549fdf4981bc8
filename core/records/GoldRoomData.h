#pragma once

#include "platform/Record.h"

/// The gold room: who may play there, and when.
struct GoldRoomData {
    int goldUnlockLevel = 0;
    int goldBetId = 0;
    int goldPlayerCount = 0;
    bool goldModeActive = false; ///< it opens at all
    /// When it opens and closes: times of day in UTC, "15:30:00", with commas between them.
    std::string goldStartNew, goldEndNew;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"goldUnlockLevel", &Me::goldUnlockLevel}, {"goldBetId", &Me::goldBetId},
        {"goldPlayerCount", &Me::goldPlayerCount}, {"goldModeActive", &Me::goldModeActive},
        {"goldStartNew", &Me::goldStartNew},       {"goldEndNew", &Me::goldEndNew},
    };
};
