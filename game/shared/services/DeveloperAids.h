#pragma once

#include "platform/Reply.h"

#include <string>

// What the developer's scene asks of other features. Its controls for a role are there while that is played.

/// By which ids the adverts are asked for.
class AdUnits {
public:
    struct Ids {
        std::string banner, rectangle, reward, rewardTimeline;
        std::string interstitial, exitInterstitial, computerInterstitial, localInterstitial;
    };

    virtual ~AdUnits() = default;
    virtual Ids unitIds() const = 0;
};

/// Fetches catalogues by another configuration's id than the player's. A sale takes the place of his.
class TestCatalogues {
public:
    virtual ~TestCatalogues() = default;
    virtual void getOneTimeSaleDebug(const std::string& configId) = 0;
    virtual void getSaleDataDebug(const std::string& configId) = 0;
    virtual void getShopData(const std::string& configId, Reply<std::string> done) = 0;
};
