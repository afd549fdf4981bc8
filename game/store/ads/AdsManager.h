#pragma once

#include "store/ads/AdUnit.h"

#include <optional>

/// Decides which adverts are available, when an advert may interrupt the player, and how long an ad-free
/// period lasts.
///
/// To callers, a disabled advert looks like an advert that couldn't be loaded.
class AdsManager : public Object, public Ads {
public:
    AdsManager();

    void LoadAds(Reply<> done) override;

    void load(RewardedAd ad, Reply<bool> done) override;
    bool isLoaded(RewardedAd ad) const override;
    void show(RewardedAd ad, Reply<bool> done) override;
    bool hasVideos() const override { return config().isEnabled(AdKind::Video); }

    void request(InterstitialAd ad) override;
    bool canShow(InterstitialAd ad) const override;
    void show(InterstitialAd ad, Reply<> done) override;

    void showPanel(AdPanel panel, bool on) override;

    /// Called when the home screen opens. Shows an advert if the player comes from a match.
    void homeOpened();

    /// True if there are adverts that an ad-free period would remove.
    bool hasInterruptingAds() const;
    /// Starts an ad-free period, or extends the current one.
    void RemoveAds(int hours);

private:
    void started() override;
    void frame() override;
    void paused(bool on) override;

    const AdConfig& config() const;
    bool isAllowed(const AdRow& row) const;
    /// Returns the `AdUnit` of an advert, and creates it if necessary. Null if the advert doesn't exist or is
    /// disabled.
    AdUnit* findOrCreateUnit(const AdName& name);
    /// Returns the `AdUnit` of an advert, or null if none has been created. Disabled adverts are only
    /// returned if `includeDisabled` is true.
    AdUnit* findUnit(const AdName& name, bool includeDisabled = false) const;
    void load(const AdName& name, Reply<bool> done = {});

    bool IsTimeInvervalOverForInterstetialAds() const;
    void showFullScreen(AdUnit& unit, Reply<bool> done);
    void offerAdFreePeriod();
    Routine preloadAdverts();
    void showReturnAdvert();

    mutable std::optional<AdConfig> cachedConfig;
    std::vector<AdUnit*> units;
    bool isBannerWanted = true, wasOverlayOpen = false;
};
