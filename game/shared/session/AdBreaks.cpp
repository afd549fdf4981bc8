/*
 * Lets developer tools change the advert timing and flags while the app runs, given a field name
 * and a text. The shared setByName template does the conversion and assignment, so this code only
 * supplies the table of names.
 */
#include "shared/session/AdBreaks.h"

#include "shared/session/SetByName.h"

bool AdBreaks::set(std::string_view field, std::string_view value) {
    // The fields that developer tools can change by name.
    static constexpr std::tuple members{
        std::pair{"SessionStartTime", &AdBreaks::SessionStartTime},
        std::pair{"LastInterstitialShown", &AdBreaks::LastInterstitialShown},
        std::pair{"InterstitialInterval", &AdBreaks::InterstitialInterval},
        std::pair{"SessionInterstitialInterval", &AdBreaks::SessionInterstitialInterval},
        std::pair{"CanShowInterstitial", &AdBreaks::CanShowInterstitial},
        std::pair{"isFirstInterstitialShown", &AdBreaks::isFirstInterstitialShown},
        std::pair{"isRemoveAdsPopupShown", &AdBreaks::isRemoveAdsPopupShown},
        std::pair{"UserCameBackFromGAmeScreen", &AdBreaks::UserCameBackFromGAmeScreen},
        std::pair{"MainMenuShownCount", &AdBreaks::MainMenuShownCount},
        std::pair{"isLeaguePopupShowing", &AdBreaks::isLeaguePopupShowing},
    };
    // The whole text must fit the member's type: "90000" sets InterstitialInterval, but "90s"
    // returns false and keeps the old value.
    return setByName(*this, field, value, members);
}
