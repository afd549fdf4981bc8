#pragma once

#include "platform/App.h"

#include <string_view>

/// Data that decides when the next full-screen advert may be shown. The data isn't stored on the device.
struct AdBreaks {
    int64_t SessionStartTime = 0;      ///< in Unix milliseconds
    int64_t LastInterstitialShown = 0; ///< in Unix milliseconds; 0 if no advert was shown yet
    /// The minimum time between two full-screen adverts, in milliseconds.
    int64_t InterstitialInterval = 60000;
    /// The minimum time between the start of the app and the first full-screen advert, in milliseconds.
    int64_t SessionInterstitialInterval = 45000;
    /// True if an advert may be shown at the beginning of the next offline match.
    bool CanShowInterstitial = false;
    bool isFirstInterstitialShown = false;
    bool isRemoveAdsPopupShown = false;
    bool UserCameBackFromGAmeScreen = false;
    int MainMenuShownCount = 0;
    bool isLeaguePopupShowing = false;

    /// Sets a field by its name, for developer tools. See `setByName`.
    bool set(std::string_view field, std::string_view value);
};

inline AdBreaks& adBreaks() { return app().singleton<AdBreaks>(); }
