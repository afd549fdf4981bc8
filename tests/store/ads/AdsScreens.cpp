#include "app/ScreenRows.h"
#include "store/ads/AdPanels.h"
#include "store/ads/RemoveAdsScript.h"
#include "store/ads/TestAdvert.h"

namespace {

const ScreenRows adsScreens{
    {"TestAdvert", [] { app().make<TestAdvert>(AdKind::Video, Reply<bool>()); }},
    {"TestAdvert/Seen",
     [] {
         app().make<TestAdvert>(AdKind::Interstitial, Reply<bool>());
         for (int i = 0; i < 30; ++i) app().tick(0.1, 0);
     }},
    {"RemoveAdsScript", [] { app().make<RemoveAdsScript>(); }},
    {"AdBanner", [] { app().make<AdBanner>(); }},
    {"AdRectangle", [] { app().make<AdRectangle>(); }},
};

} // namespace
