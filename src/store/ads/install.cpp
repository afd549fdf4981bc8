/*
 * Adds the adverts to the program: their settings, their manager, and a step at the home screen's
 * start that looks the manager up when it runs.
 */
#include "shared/Ranks.h"
#include "shared/prefs/PrefsTables.h"
#include "store/ads/AdsManager.h"
#include "store/ads/TestAdPrefs.h"

void installAds(App& app) {
    prefsTables().add(Prefs::testAdRows);
    app.make<AdsManager>();
    homeStart().add(HomeStart::Ads, [](HomeScreen&) {
        if (auto* ads = find<AdsManager>()) ads->homeOpened();
    });
}
