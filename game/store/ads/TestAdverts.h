#pragma once

#include "store/ads/AdNetwork.h"

/// Replaces the device's ad network with pages that are marked as a test. `TestAdPrefs.h` can make the
/// adverts fail.
class TestAdverts : public Object, public AdNetwork {
public:
    TestAdverts() { provide<AdNetwork>(*this); }
    void load(AdKind kind, const std::string& unit, Reply<std::shared_ptr<Advert>> done) override;
};
