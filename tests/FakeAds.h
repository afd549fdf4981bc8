#pragma once

#include "ReplaceService.h"
#include "shared/services/Ads.h"

#include <vector>

/// Fake adverts: the test decides when a video is loaded and when it ends.
struct FakeAds : Object, Ads {
    FakeAds() { replaceService<Ads>(*this); }
    void load(RewardedAd, Reply<bool> done) override { pendingLoads.push_back(std::move(done)); }
    bool isLoaded(RewardedAd) const override { return loaded; }
    void show(RewardedAd, Reply<bool> done) override { endVideo = std::move(done); }
    void request(InterstitialAd ad) override { requested.push_back(ad); }
    bool canShow(InterstitialAd) const override { return false; }
    void show(InterstitialAd, Reply<> done) override { done(); }

    bool loaded = true;
    std::vector<Reply<bool>> pendingLoads;
    std::vector<InterstitialAd> requested;
    Reply<bool> endVideo;
};
