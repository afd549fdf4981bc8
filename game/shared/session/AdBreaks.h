#pragma once

#include "platform/App.h"

#include <string_view>

/// Decides when the next interstitial advert may be shown, and remembers the last ones of this run. Times are
/// in Unix milliseconds, or 0 if there was none yet.
struct AdBreaks {
    int64_t SessionStartTime = 0;
    int64_t LastInterstitialShown = 0;
    /// The minimum time between two adverts, and between the start of the game and the first advert, in
    /// milliseconds.
    int64_t InterstitialInterval = 60000;
    int64_t SessionInterstitialInterval = 45000;
    /// True if an advert may be shown when the next offline match begins.
    bool CanShowInterstitial = false;
    bool isFirstInterstitialShown = false;
    bool isRemoveAdsPopupShown = false;
    bool UserCameBackFromGAmeScreen = false;
    int MainMenuShownCount = 0;
    bool isLeaguePopupShowing = false;

    /// Sets a field by its name, for developer tools. See `setByName`.
    bool set(std::string_view field, std::string_view value);
};

/// Returns the `AdBreaks` of the running game.
inline AdBreaks& adBreaks() { return app().the<AdBreaks>(); }
