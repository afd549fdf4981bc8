#include "store/ads/AdUnit.h"

#include "shared/prefs/ShopPrefs.h"
#include "shell/waiting/Ask.h"
#include "time/Spans.h"

namespace {

/// Seconds after which loading an advert counts as failed.
constexpr double LongestLoad = 60;
constexpr int64_t PanelMinutes = 2;

} // namespace

bool AdUnit::isExpired() const {
    bool isPanel = row.kind == AdKind::Banner || row.kind == AdKind::Rectangle;
    return advert &&
           app().utc() - loadedAt > (isPanel ? PanelMinutes : Prefs::AdsExpiry.get()) * Span::Minute;
}

bool AdUnit::isLoaded() const { return advert && !isExpired(); }

void AdUnit::load(Reply<bool> done) {
    if (isLoaded()) return done(true);
    waiting.push_back(std::move(done));
    if (request) return;
    auto* network = find<AdNetwork>();
    if (!network) return loaded(nullptr);
    auto answer =
        ask<std::shared_ptr<Advert>>(this, {LongestLoad}, [this](auto fresh) { loaded(std::move(fresh)); });
    request = answer.owner();
    network->load(row.kind, unit, std::move(answer));
}

void AdUnit::loaded(std::shared_ptr<Advert> fresh) {
    request = {};
    advert = std::move(fresh);
    loadedAt = app().utc();
    if (advert && isPlaced) advert->show({});
    for (auto& done : std::exchange(waiting, {})) done(advert != nullptr);
}

void AdUnit::show(Reply<bool> done) {
    if (!isLoaded()) {
        load();
        return done(false);
    }
    running.push_back(std::move(advert));
    auto& shown = *running.back();
    shown.show({this, [this, &shown, done](bool isEarned) {
                    std::erase_if(running, [&](auto& one) { return one.get() == &shown; });
                    if (row.reloads) load();
                    done(isEarned);
                }});
}

void AdUnit::place(bool on) {
    if (std::exchange(isPlaced, on) == on || !advert) return;
    on ? advert->show({}) : advert->hide();
}

void AdUnit::release() {
    if (request) request->destroy();
    loaded(nullptr);
}

void AdUnit::rename(const std::string& to) {
    if (std::exchange(unit, to) == to || !(advert || request)) return;
    if (request) request->destroy();
    request = {};
    advert = {};
    load();
}
