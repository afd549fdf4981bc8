#pragma once

#include "platform/App.h"

#include <string_view>

/// When this run has shown adverts between matches, and what decides about the next. Times are in Unix
/// milliseconds, 0 for none yet.
struct AdBreaks {
    int64_t SessionStartTime = 0;
    int64_t LastInterstitialShown = 0;
    /// Least milliseconds between two adverts, and from the start to the first.
    int64_t InterstitialInterval = 60000;
    int64_t SessionInterstitialInterval = 45000;
    /// The next offline match may end with one.
    bool CanShowInterstitial = false;
    bool isFirstInterstitialShown = false;
    bool isRemoveAdsPopupShown = false;
    bool UserCameBackFromGAmeScreen = false;
    int MainMenuShownCount = 0;
    bool isLeaguePopupShowing = false;

    /// For tools: see `setByName`.
    bool set(std::string_view field, std::string_view value);
};

/// Those of the running game.
inline AdBreaks& adBreaks() { return app().the<AdBreaks>(); }
