#pragma once

#include "platform/Reply.h"

#include <string>

// Interfaces that the developer screen uses to control other features. The screen shows the controls for an
// interface only if the app has an implementation of it.

/// Provides the ids with which the app requests adverts from the advert network.
class AdUnits {
public:
    struct Ids {
        std::string banner, rectangle, reward, rewardTimeline;
        std::string interstitial, exitInterstitial, computerInterstitial, localInterstitial;
    };

    virtual ~AdUnits() = default;
    virtual Ids unitIds() const = 0;
};

/// Lets developers load any catalogue of a sale or of the shop by the catalogue's id. A loaded sale replaces
/// the player's current sale.
class TestCatalogues {
public:
    virtual ~TestCatalogues() = default;
    virtual void getOneTimeSaleDebug(const std::string& configId) = 0;
    virtual void getSaleDataDebug(const std::string& configId) = 0;
    virtual void getShopData(const std::string& configId, Reply<std::string> done) = 0;
};
