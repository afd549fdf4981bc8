#include "store/ads/AdUnit.h"

#include "shared/prefs/ShopPrefs.h"
#include "shell/waiting/Ask.h"
#include "time/Spans.h"

namespace {

/// Seconds after which loading an advert counts as failed.
constexpr double LoadTimeoutSeconds = 60;
constexpr int64_t PanelExpiryMinutes = 2;

} // namespace

bool AdUnit::isExpired() const {
    if (!advert) return false;
    bool isPanel = row.kind == AdKind::Banner || row.kind == AdKind::Rectangle;
    int64_t expiryMinutes = isPanel ? PanelExpiryMinutes : Prefs::AdsExpiry.get();
    return app().utc() - loadedAt > expiryMinutes * Span::Minute;
}

bool AdUnit::isLoaded() const { return advert && !isExpired(); }

void AdUnit::load(Reply<bool> done) {
    if (isLoaded()) return done(true);
    callbacks.push_back(std::move(done));
    if (request) return; // an advert is already loading
    auto* network = find<AdNetwork>();
    if (!network) return onLoaded(nullptr);
    auto onAdvert = ask<std::shared_ptr<Advert>>(this, {LoadTimeoutSeconds},
                                                 [this](auto newAdvert) { onLoaded(std::move(newAdvert)); });
    // The owner is the object that waits for the advert. Destroying it cancels the request.
    request = onAdvert.owner();
    network->load(row.kind, unit, std::move(onAdvert));
}

void AdUnit::onLoaded(std::shared_ptr<Advert> newAdvert) {
    request = {};
    advert = std::move(newAdvert);
    loadedAt = app().utc();
    if (advert && isPanelShown) advert->show({});
    for (auto& done : std::exchange(callbacks, {})) done(advert != nullptr);
}

void AdUnit::show(Reply<bool> done) {
    if (!isLoaded()) {
        load();
        return done(false);
    }
    // The advert must exist until it is closed.
    shownAdverts.push_back(std::move(advert));
    auto& shownAdvert = *shownAdverts.back();
    auto onClosed = [this, &shownAdvert, done](bool isEarned) {
        std::erase_if(shownAdverts, [&](auto& shown) { return shown.get() == &shownAdvert; });
        if (row.reloads) load();
        done(isEarned);
    };
    shownAdvert.show({this, onClosed});
}

void AdUnit::showPanel(bool on) {
    bool wasShown = std::exchange(isPanelShown, on);
    if (on == wasShown || !advert) return; // an advert that is still loading appears in `onLoaded`
    if (on)
        advert->show({});
    else
        advert->hide();
}

void AdUnit::release() {
    if (request) request->destroy();
    onLoaded(nullptr);
}

void AdUnit::setUnit(const std::string& newUnit) {
    bool isChanged = unit != newUnit, isUsed = advert || request;
    unit = newUnit;
    if (!isChanged || !isUsed) return;
    if (request) request->destroy(); // cancels the loading of the old unit's advert
    request = {};
    advert = {};
    load();
}
