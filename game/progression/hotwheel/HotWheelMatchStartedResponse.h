#pragma once

#include "records/HotWheel.h"

/// The server's answer to the question whether the hot wheel is open.
struct HotWheelMatchStartedResponse {
    int code = 0;
    bool isMatchStarted = false;
    int64_t timeStampToStartOrEnd = 0; ///< milliseconds until the wheel closes, or opens if it is closed
    int hoursVersion = 0;              ///< the version of the opening hours
    HotWheelHours startConfigData;     ///< only sent if this device's opening hours are missing or outdated

    template <class Me>
    static inline const Field<Me> fields[] = {{"c", &Me::code},
                                              {"isMatchStarted", &Me::isMatchStarted},
                                              {"timeTimeStampToStartOrEnd", &Me::timeStampToStartOrEnd},
                                              {"fv", &Me::hoursVersion},
                                              {"startConfigData", &Me::startConfigData}};
};

/// The wheel's weekly opening hours, stored on this device for times when the server can't be reached.
struct StoredHotWheelHours {
    static constexpr const char* HotWheelFileVersionName = "/tournamentFileVersion.json";

    /// Returns the stored opening hours, or an empty value if there are none.
    static HotWheelHours read();
    /// Stores the opening hours from the server's answer, if it contains any.
    static void store(const HotWheelMatchStartedResponse& response);
    /// Returns the version of the stored opening hours, or 0 if there are none. The server sends new hours
    /// only if this version is outdated.
    static int version();
};
