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
const AdName PreloadedAdverts[] = {AdPanel::Banner,       AdPanel::ExitPopup,
                                   AdPanel::ExitScene,    InterstitialAd::Level,
                                   InterstitialAd::Home,  RewardedAd::PowerUpInterstitial,
                                   RewardedAd::RemoveAds, AppOpenAd{}};

constexpr bool IncludeDisabled = true; // for `AdsManager::findUnit`

/// A rematch uses the same advert as the first match.
InterstitialAd sharedAdvert(InterstitialAd ad) {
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

void logRevenue(const AdRevenue& revenue) {
    if (auto* analytics = find<FireBaseAnalyticsHelper>())
        analytics->SendLogEvent_For_Ads(std::to_string(revenue.micros), revenue.currency, revenue.precision,
                                        revenue.unit, revenue.network);
}

} // namespace

AdsManager::AdsManager() {
    provide<Ads>(*this);
    provide<AdsManager>(*this);
}

void AdsManager::started() {
    if (!find<AdNetwork>()) make<TestAdverts>();
    find<AdNetwork>()->onPaid.connect(this, logRevenue);
    // The first configuration from a server is applied immediately. Later changes are applied at the next
    // start.
    if (auto* config = find<RemoteConfigManager>())
        config->onCopied.connect(this, [this] {
            if (!cachedConfig || !cachedConfig->isBuiltIn) return;
            cachedConfig.reset();
            for (auto* adUnit : units) {
                adUnit->setUnit(this->config().unitOf(adUnit->row));
                if (!isAllowed(adUnit->row)) adUnit->release();
            }
        });
}

// --- Available adverts

const AdConfig& AdsManager::config() const {
    if (!cachedConfig) cachedConfig.emplace();
    return *cachedConfig;
}

bool AdsManager::isAllowed(const AdRow& row) const {
    if (!config().isEnabled(row.kind) || config().unitOf(row).empty()) return false;
    return isRewarded(row.kind) || !CommonUtill::isAdsRemoved(); // ad-free periods keep videos for rewards
}

AdUnit* AdsManager::findUnit(const AdName& name, bool includeDisabled) const {
    auto found = std::ranges::find_if(units, [&](auto* unit) { return unit->row.name == name; });
    if (found == units.end()) return nullptr;
    return includeDisabled || isAllowed((*found)->row) ? *found : nullptr;
}

AdUnit* AdsManager::findOrCreateUnit(const AdName& name) {
    bool exists = findUnit(name, IncludeDisabled);
    if (exists) return findUnit(name);
    auto row = std::ranges::find(adTable(), name, &AdRow::name);
    if (row == adTable().end() || !isAllowed(*row)) return nullptr;
    return units.emplace_back(&make<AdUnit>(*row, config().unitOf(*row)));
}

void AdsManager::load(const AdName& name, Reply<bool> done) {
    auto* adUnit = findOrCreateUnit(name);
    if (!adUnit) return done(false);
    adUnit->load(std::move(done));
}

/// Starts to load adverts in advance. Calls `done` immediately, without waiting for the adverts.
void AdsManager::LoadAds(Reply<> done) {
    if (!isRunning("prepare")) run("prepare", preloadAdverts());
    done();
}

Routine AdsManager::preloadAdverts() {
    for (auto& name : PreloadedAdverts) {
        if (!findOrCreateUnit(name)) continue;
        bool offersAdFreePeriod = name == AdName(RewardedAd::RemoveAds);
        if (offersAdFreePeriod && !hasInterruptingAds()) continue;
        load(name);
        // Requests the adverts one after another, not all at once.
        co_await seconds(0.2);
    }
}

// --- Rewarded videos

void AdsManager::load(RewardedAd ad, Reply<bool> done) { load(AdName(ad), std::move(done)); }

bool AdsManager::isLoaded(RewardedAd ad) const {
    auto* video = findUnit(ad);
    return video && video->isLoaded();
}

void AdsManager::show(RewardedAd ad, Reply<bool> done) {
    auto* video = findOrCreateUnit(ad);
    if (!video) return done(false);
    showFullScreen(*video, std::move(done));
}

void AdsManager::showFullScreen(AdUnit& unit, Reply<bool> done) {
    // The next interrupting advert must wait for a while after this one.
    if (unit.isLoaded() && unit.row.kind != AdKind::RewardedInterstitial)
        adBreaks().LastInterstitialShown = app().utc();
    unit.show(std::move(done));
}

// --- Adverts that interrupt the player

/// True if an advert may interrupt the player: not early in a session, and not soon after another advert.
/// Videos for a reward count as adverts, too.
bool AdsManager::IsTimeInvervalOverForInterstetialAds() const {
    if (CommonUtill::isAdsRemoved()) return false;
    auto& breaks = adBreaks();
    bool hasJustStarted = app().utc() - breaks.SessionStartTime < breaks.SessionInterstitialInterval;
    if (hasJustStarted) return false;
    bool isFirstAdvert = breaks.LastInterstitialShown == 0;
    return isFirstAdvert || app().utc() - breaks.LastInterstitialShown >= breaks.InterstitialInterval;
}

void AdsManager::request(InterstitialAd ad) { load(sharedAdvert(ad)); }

bool AdsManager::canShow(InterstitialAd ad) const {
    auto* advert = findUnit(sharedAdvert(ad));
    return advert && advert->isLoaded() && IsTimeInvervalOverForInterstetialAds();
}

void AdsManager::show(InterstitialAd ad, Reply<> done) {
    // These adverts are shown before a match. `CanShowInterstitial` is true if the next match may begin with
    // one.
    bool isBeginning = ad == InterstitialAd::Computer || ad == InterstitialAd::Local;
    if (!canShow(ad) || (isBeginning && !adBreaks().CanShowInterstitial)) return done();
    // A rematch uses the same advert as the first match. `canShow` has found the advert, so it isn't null.
    auto& advert = *findOrCreateUnit(sharedAdvert(ad));
    auto onClosed = [this, done, offersRemoval = advert.row.offersRemoval](bool) {
        if (offersRemoval) offerAdFreePeriod();
        done();
    };
    showFullScreen(advert, {this, onClosed});
}

void AdsManager::homeOpened() {
    LoadAds({});
    bool comesFromMatch = std::exchange(adBreaks().UserCameBackFromGAmeScreen, false);
    if (comesFromMatch && canShow(InterstitialAd::Home))
        show(InterstitialAd::Home, {});
    else
        request(InterstitialAd::Home);
    bool isFirstVisit = adBreaks().MainMenuShownCount <= 0;
    ++adBreaks().MainMenuShownCount;
    if (!isFirstVisit) request(InterstitialAd::Exit); // for the page that asks whether to leave the app
}

/// Shows an advert when the player returns from another program, except during an online match.
void AdsManager::showReturnAdvert() {
    auto* advert = findUnit(AppOpenAd{});
    bool isOnline =
        isOpen(SceneManager::onlineMatchSceneName1) || isOpen(SceneManager::onlineMatchSceneName2);
    if (advert && advert->isLoaded() && !isOnline && IsTimeInvervalOverForInterstetialAds())
        showFullScreen(*advert, {});
}

/// When the player returns to the app, shows an advert, unless they come from another advert, a purchase or a
/// login.
void AdsManager::paused(bool on) {
    if (on) {
        // The game's time stands still while an advert, a payment page or a login is open.
        bool isTimeStopped = app().frameTime() == 0;
        auto isOverlay = [](auto* screen) { return screen->layer >= Layer::Loading && screen->modal; };
        wasOverlayOpen = isTimeStopped || std::ranges::any_of(app().screens(), isOverlay);
        return;
    }
    if (!wasOverlayOpen) showReturnAdvert();
    LoadAds({}); // replaces expired adverts
}

// --- Adverts on a part of the screen

void AdsManager::showPanel(AdPanel panel, bool on) {
    if (panel == AdPanel::Banner) {
        isBannerWanted = on; // `frame` shows or hides it
        return;
    }
    auto* advert = on ? findOrCreateUnit(panel) : findUnit(panel, IncludeDisabled);
    if (advert) advert->showPanel(on);
}

void AdsManager::frame() {
    if (auto* banner = findUnit(AdPanel::Banner)) banner->showPanel(isBannerWanted && hasRoomForBanner());
}

// --- Ad-free periods

bool AdsManager::hasInterruptingAds() const {
    return std::ranges::any_of(adTable(),
                               [this](auto& row) { return !isRewarded(row.kind) && isAllowed(row); });
}

void AdsManager::RemoveAds(int hours) {
    auto start = std::max(app().utc(), CommonUtill::adsRemovedUntil());
    Prefs::RemoveAdsTime = Dates::DateTimeText(LocalTime(std::chrono::milliseconds(start + hours * Hour)));
    for (auto* adUnit : units)
        if (!isRewarded(adUnit->row.kind)) adUnit->release();
}

/// Offers an ad-free period, once a session, after the first advert that has interrupted the player.
void AdsManager::offerAdFreePeriod() {
    // Despite its name, `isFirstInterstitialShown` is true once the offer was made in this session.
    if (adBreaks().isFirstInterstitialShown || !hasInterruptingAds()) return;
    // The league's reward is more important than this offer.
    bool isLeaguePopupDue = adBreaks().isLeaguePopupShowing ||
                            homePopupQueue().IsPopupAvailableInQueue(HomePopupType::LeagueClaimPopup);
    if (isLeaguePopupDue || !isOpen(SceneManager::maineMenuSceneName2)) return;
    adBreaks().isFirstInterstitialShown = true;
    // Without a loaded video, there is no offer in this session. `preload` still requests the advert that all
    // rewarded videos share.
    if (!RemoveAdsScript::Video.isReady()) return RemoveAdsScript::Video.preload(this);
    auto makePopup = [](Object& scene) {
        auto* ads = find<AdsManager>();
        bool isUseful = ads && ads->hasInterruptingAds();
        return isUseful ? &scene.make<RemoveAdsScript>() : nullptr;
    };
    constexpr bool ShowIfQueueEmpty = true;
    homePopupQueue().AddPopupinQueue({HomePopupType::RemoveAds, makePopup}, ShowIfQueueEmpty);
}
