#pragma once

#include "platform/App.h"

#include <string_view>

/// The data that decides when the next full-screen advert may be shown. This data isn't stored on the device.
/// Times are in Unix milliseconds, or 0 if there was none yet.
struct AdBreaks {
    int64_t SessionStartTime = 0;
    int64_t LastInterstitialShown = 0;
    /// The minimum time between two adverts, in milliseconds. The next field is the minimum time between the
    /// start of the app and the first advert.
    int64_t InterstitialInterval = 60000;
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

/// Returns the app's `AdBreaks`.
inline AdBreaks& adBreaks() { return app().the<AdBreaks>(); }
