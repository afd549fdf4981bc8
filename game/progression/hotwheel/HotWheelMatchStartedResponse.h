#pragma once

#include "records/HotWheel.h"

/// Whether the hot wheel turns now, as the server has answered.
struct HotWheelMatchStartedResponse {
    int c = 0;
    bool isMatchStarted = false;
    int64_t timeStampToStartOrEnd = 0; ///< milliseconds until it stops, or else begins
    int fv = 0;                        ///< the version of its hours
    HotWheelHours startConfigData;     ///< only where this device has older ones, or none

    template <class Me>
    static inline const Field<Me> fields[] = {{"c", &Me::c},
                                              {"isMatchStarted", &Me::isMatchStarted},
                                              {"timeTimeStampToStartOrEnd", &Me::timeStampToStartOrEnd},
                                              {"fv", &Me::fv},
                                              {"startConfigData", &Me::startConfigData}};
};

/// The hours of the wheel's week, which this device keeps for when the server can't be reached.
struct StoredHotWheelHours {
    static constexpr const char* HotWheelFileVersionName = "/tournamentFileVersion.json";

    /// Empty where it has none.
    static HotWheelHours read();
    /// Keeps those of an answer, if it has any.
    static void keep(const HotWheelMatchStartedResponse& told);
    /// What to tell the server: 0 where there is no file.
    static int version();
};
