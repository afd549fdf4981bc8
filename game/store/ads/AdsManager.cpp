#include "store/ads/AdsManager.h"

#include "backend/analytics/FireBaseAnalyticsHelper.h"
#include "backend/config/RemoteConfigManager.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/AdBreaks.h"
#include "shell/SceneManager.h"
#include "shell/queue/HomePopupQueue.h"
#include "store/ads/RemoveAdsScript.h"
#include "store/ads/TestAdverts.h"
#include "time/Dates.h"
#include "time/Spans.h"

#include <algorithm>

namespace {

using Span::Hour;

/// Adverts that are loaded in advance, in this order.
const AdName Prepared[] = {AdPanel::Banner,       AdPanel::ExitPopup,   AdPanel::ExitScene,
                           InterstitialAd::Level, InterstitialAd::Home, RewardedAd::PowerUpInterstitial,
                           RewardedAd::RemoveAds, AppOpenAd{}};

/// A rematch uses the same advert as the first match.
InterstitialAd ownUnit(InterstitialAd ad) {
    return ad == InterstitialAd::ComputerReplay ? InterstitialAd::Computer
           : ad == InterstitialAd::LocalReplay  ? InterstitialAd::Local
                                                : ad;
}

bool isOpen(const std::string& scene) { return SceneManager::GetCurrentSceneName() == scene; }

/// True if the current scene has space for a banner advert. The scenes with prize wheels have none, and the
/// exit scene has a larger advert.
bool hasRoomForBanner() {
    return !isOpen("") && !isOpen(SceneManager::HotWheel) && !isOpen(SceneManager::DailyBonusScene) &&
           !isOpen(SceneManager::exitSceneName);
}

void report(const AdRevenue& paid) {
    if (auto* analytics = find<FireBaseAnalyticsHelper>())
        analytics->SendLogEvent_For_Ads(std::to_string(paid.micros), paid.currency, paid.precision, paid.unit,
                                        paid.network);
}

} // namespace

AdsManager::AdsManager() {
    provide<Ads>(*this);
    provide<AdsManager>(*this);
}

void AdsManager::started() {
    if (!find<AdNetwork>()) make<TestAdverts>();
    find<AdNetwork>()->onPaid.connect(this, report);
    // The first configuration from a server is applied immediately. Later changes are applied at the next
    // start.
    if (auto* config = find<RemoteConfigManager>())
        config->onCopied.connect(this, [this] {
            if (!settings || !settings->isBuiltIn) return;
            settings.reset();
            for (auto* one : units) {
                one->rename(this->config().unitOf(one->row));
                if (!isAllowed(one->row)) one->release();
            }
        });
}

// --- Available adverts

const AdConfig& AdsManager::config() const {
    if (!settings) settings.emplace();
    return *settings;
}

bool AdsManager::isAllowed(const AdRow& row) const {
    return config().isOn(row.kind) && !config().unitOf(row).empty() &&
           (isRewarded(row.kind) || !CommonUtill::isAdsRemoved());
}

AdUnit* AdsManager::existing(const AdName& name, bool any) const {
    auto found = std::ranges::find_if(units, [&](auto* unit) { return unit->row.name == name; });
    return found != units.end() && (any || isAllowed((*found)->row)) ? *found : nullptr;
}

AdUnit* AdsManager::unit(const AdName& name) {
    if (existing(name, true)) return existing(name);
    auto row = std::ranges::find(adTable(), name, &AdRow::name);
    if (row == adTable().end() || !isAllowed(*row)) return nullptr;
    return units.emplace_back(&make<AdUnit>(*row, config().unitOf(*row)));
}

void AdsManager::load(const AdName& name, Reply<bool> done) {
    auto* wanted = unit(name);
    wanted ? wanted->load(std::move(done)) : done(false);
}

/// Starts to load adverts in advance. Calls `done` immediately, without waiting for the adverts.
void AdsManager::LoadAds(Reply<> done) {
    if (!isRunning("prepare")) run("prepare", prepare());
    done();
}

Routine AdsManager::prepare() {
    for (auto& name : Prepared) {
        if (!unit(name) || (name == AdName(RewardedAd::RemoveAds) && !hasInterruptions())) continue;
        load(name);
        co_await seconds(0.2);
    }
}

// --- Rewarded videos

void AdsManager::load(RewardedAd ad, Reply<bool> done) { load(AdName(ad), std::move(done)); }

bool AdsManager::isLoaded(RewardedAd ad) const {
    auto* video = existing(ad);
    return video && video->isLoaded();
}

void AdsManager::show(RewardedAd ad, Reply<bool> done) {
    auto* video = unit(ad);
    video ? play(*video, std::move(done)) : done(false);
}

void AdsManager::play(AdUnit& unit, Reply<bool> done) {
    if (unit.isLoaded() && unit.row.kind != AdKind::RewardedInterstitial)
        adBreaks().LastInterstitialShown = app().utc();
    unit.show(std::move(done));
}

// --- Adverts that interrupt the player

/// True if an advert may interrupt the player: not early in a session, and not soon after another advert.
/// Videos for a reward count as adverts, too.
bool AdsManager::IsTimeInvervalOverForInterstetialAds() const {
    if (CommonUtill::isAdsRemoved() ||
        app().utc() - adBreaks().SessionStartTime < adBreaks().SessionInterstitialInterval)
        return false;
    return adBreaks().LastInterstitialShown == 0 ||
           app().utc() - adBreaks().LastInterstitialShown >= adBreaks().InterstitialInterval;
}

void AdsManager::request(InterstitialAd ad) { load(ownUnit(ad)); }

bool AdsManager::canShow(InterstitialAd ad) const {
    auto* advert = existing(ownUnit(ad));
    return advert && advert->isLoaded() && IsTimeInvervalOverForInterstetialAds();
}

void AdsManager::show(InterstitialAd ad, Reply<> done) {
    bool isBeginning = ad == InterstitialAd::Computer || ad == InterstitialAd::Local;
    if (!canShow(ad) || (isBeginning && !adBreaks().CanShowInterstitial)) return done();
    auto& advert = *unit(ownUnit(ad));
    play(advert, {this, [this, done, bothers = advert.row.bothers](bool) {
                      if (bothers) offerRemoval();
                      done();
                  }});
}

void AdsManager::homeOpened() {
    LoadAds({});
    if (std::exchange(adBreaks().UserCameBackFromGAmeScreen, false) && canShow(InterstitialAd::Home))
        show(InterstitialAd::Home, {});
    else
        request(InterstitialAd::Home);
    if (adBreaks().MainMenuShownCount++ > 0) request(InterstitialAd::Exit);
}

/// Shows an advert when the player returns from another program, except during an online match.
void AdsManager::greet() {
    auto* advert = existing(AppOpenAd{});
    bool isOnline =
        isOpen(SceneManager::onlineMatchSceneName1) || isOpen(SceneManager::onlineMatchSceneName2);
    if (advert && advert->isLoaded() && !isOnline && IsTimeInvervalOverForInterstetialAds())
        play(*advert, {});
}

/// When the player returns to the app, shows an advert, unless they come from another advert, a purchase or a
/// login.
void AdsManager::paused(bool on) {
    if (on) {
        wasBusy = app().frameTime() == 0 || std::ranges::any_of(app().screens(), [](auto* screen) {
                      return screen->layer >= Layer::Loading && screen->modal;
                  });
        return;
    }
    if (!wasBusy) greet();
    LoadAds({}); // replaces expired adverts
}

// --- Adverts on a part of the screen

void AdsManager::showPanel(AdPanel panel, bool on) {
    if (panel == AdPanel::Banner)
        isBannerWanted = on;
    else if (auto* advert = on ? unit(panel) : existing(panel, true))
        advert->place(on);
}

void AdsManager::frame() {
    if (auto* banner = existing(AdPanel::Banner)) banner->place(isBannerWanted && hasRoomForBanner());
}

// --- Ad-free periods

bool AdsManager::hasInterruptions() const {
    return std::ranges::any_of(adTable(),
                               [this](auto& row) { return !isRewarded(row.kind) && isAllowed(row); });
}

void AdsManager::RemoveAds(int hours) {
    auto from = std::max(app().utc(), CommonUtill::adsRemovedUntil());
    Prefs::RemoveAdsTime = Dates::DateTimeText(LocalTime(std::chrono::milliseconds(from + hours * Hour)));
    for (auto* one : units)
        if (!isRewarded(one->row.kind)) one->release();
}

/// Offers an ad-free period, once a session, after the first advert that has interrupted the player.
void AdsManager::offerRemoval() {
    if (adBreaks().isFirstInterstitialShown || !hasInterruptions() || adBreaks().isLeaguePopupShowing ||
        homePopupQueue().IsPopupAvailableInQueue(HomePopupType::LeagueClaimPopup) ||
        !isOpen(SceneManager::maineMenuSceneName2))
        return;
    adBreaks().isFirstInterstitialShown = true;
    if (!RemoveAdsScript::Video.isReady()) return RemoveAdsScript::Video.preload(this);
    homePopupQueue().AddPopupinQueue({HomePopupType::RemoveAds,
                                      [](Object& scene) -> PopupAnimation* {
                                          auto* ads = find<AdsManager>();
                                          return ads && ads->hasInterruptions()
                                                     ? &scene.make<RemoveAdsScript>()
                                                     : nullptr;
                                      }},
                                     true);
}
