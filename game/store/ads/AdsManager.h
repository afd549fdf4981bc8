#pragma once

#include "store/ads/AdUnit.h"

#include <optional>

/// The game's adverts: which there are, when one may interrupt, and how long the player is rid of them.
///
/// One that is off in the configuration, or taken away by a time without adverts, is answered as if none
/// could be had.
class AdsManager : public Object, public Ads {
public:
    AdsManager();

    void LoadAds(Reply<> done) override;

    void load(RewardedAd ad, Reply<bool> done) override;
    bool isLoaded(RewardedAd ad) const override;
    void show(RewardedAd ad, Reply<bool> done) override;
    bool hasVideos() const override { return config().isOn(AdKind::Video); }

    void request(InterstitialAd ad) override;
    bool canShow(InterstitialAd ad) const override;
    void show(InterstitialAd ad, Reply<> done) override;

    void showPanel(AdPanel panel, bool on) override;

    /// Home is open: it may begin with an advert if the player comes from a match.
    void homeOpened();

    /// Whether a time without adverts would spare the player any.
    bool hasInterruptions() const;
    /// Begins such a time, or makes the present one longer.
    void RemoveAds(int hours);

private:
    void started() override;
    void frame() override;
    void paused(bool on) override;

    const AdConfig& config() const;
    bool isAllowed(const AdRow& row) const;
    /// The unit of an advert, made with the first call. Null where there is no such advert, or not now.
    AdUnit* unit(const AdName& name);
    /// The same, if it has been made; `any` also while it isn't allowed.
    AdUnit* existing(const AdName& name, bool any = false) const;
    void load(const AdName& name, Reply<bool> done = {});

    bool IsTimeInvervalOverForInterstetialAds() const;
    void play(AdUnit& unit, Reply<bool> done);
    void offerRemoval();
    Routine prepare();
    void greet();

    mutable std::optional<AdConfig> settings;
    std::vector<AdUnit*> units;
    bool isBannerWanted = true, wasBusy = false;
};
