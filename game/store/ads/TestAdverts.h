#pragma once

#include "store/ads/AdNetwork.h"

/// Stands in for the machine's adverts: pages that say that they are a test. `TestAdPrefs.h` makes them fail.
class TestAdverts : public Object, public AdNetwork {
public:
    TestAdverts() { provide<AdNetwork>(*this); }
    void load(AdKind kind, const std::string& unit, Reply<std::shared_ptr<Advert>> done) override;
};
