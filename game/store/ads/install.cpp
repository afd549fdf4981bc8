#include "shared/Ranks.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/services/DeveloperAids.h"
#include "store/ads/AdsManager.h"
#include "store/ads/TestAdPrefs.h"

namespace {

struct Units : Object, AdUnits {
    Units() { provide<AdUnits>(*this); }
    Ids unitIds() const override {
        auto idOf = [config = AdConfig()](const AdName& name) {
            return config.unitOf(*std::ranges::find(adTable(), name, &AdRow::name));
        };
        return {.banner = idOf(AdPanel::Banner),
                .rectangle = idOf(AdPanel::ExitScene),
                .reward = idOf(RewardedAd::LevelGameOver),
                .rewardTimeline = idOf(RewardedAd::RewardTimeline),
                .interstitial = idOf(InterstitialAd::Level),
                .exitInterstitial = idOf(InterstitialAd::Exit),
                .computerInterstitial = idOf(InterstitialAd::Computer),
                .localInterstitial = idOf(InterstitialAd::Local)};
    }
};

} // namespace

void installAds(App& app) {
    prefsTables().add(Prefs::testAdRows);
    app.make<AdsManager>();
    app.make<Units>();
    homeStart().add(HomeStart::Ads, [](HomeScreen&) {
        if (auto* ads = find<AdsManager>()) ads->homeOpened();
    });
}
