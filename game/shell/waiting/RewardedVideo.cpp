#include "shell/waiting/RewardedVideo.h"

#include "platform/PreferenceStore.h"
#include "shared/Constants.h"
#include "shared/services/Analytics.h"
#include "shared/services/Toasts.h"
#include "shell/waiting/Ask.h"
#include "shell/waiting/Loading.h"

namespace {

constexpr auto BestPaid = RewardedAd::HigheCpm;

void askFor(RewardedAd ad, Reply<bool> done) {
    auto* ads = find<Ads>();
    ads ? ads->load(ad, std::move(done)) : done(false);
}

} // namespace

bool RewardedVideo::hasBestPaid() const {
    auto* ads = find<Ads>();
    return ads && !isOwnOnly && ads->isLoaded(BestPaid);
}

bool RewardedVideo::isReady() const {
    auto* ads = find<Ads>();
    return hasBestPaid() || (ads && ads->isLoaded(own));
}

void RewardedVideo::request(Object* asker, Reply<bool> first, Reply<bool> second) const {
    askFor(BestPaid, std::move(first));
    asker->later("LoadPlacementAd", headStart, [ad = own, second] { askFor(ad, second); });
}

void RewardedVideo::preload(Object* asker) const { request(asker, {}, {}); }

void RewardedVideo::load(Object* asker, std::function<void(bool)> then) const {
    auto loaded = eitherOf(ask<bool>(asker, {Constants::AD_TIMEOUT_DURATION}, [*this, then](bool isThere) {
        if (!isThere) log(Constants::REWARDED_FAILED);
        then(isThere);
    }));
    request(asker, loaded[0], loaded[1]);
}

void RewardedVideo::fetch(Loading& spinner, std::function<void()> ready) const {
    if (spinner.IsActive()) return;
    if (isReady()) return ready();
    spinner.showLoading(true);
    auto& wait = spinner.make<Object>();
    load(&wait, [&spinner, &wait, ready, none = noneTerm](bool isThere) {
        // False if a newer request is already using the spinner.
        bool isLast = spinner.children().back() == &wait;
        wait.destroy();
        if (!isLast || !spinner.IsActive()) return;
        spinner.showLoading(false);
        isThere ? ready() : showToast(none);
    });
}

void RewardedVideo::show(Reply<bool> done) const {
    auto* ads = find<Ads>();
    if (!ads) return done(false);
    if (hasBestPaid()) return ads->show(BestPaid, std::move(done));
    if (isOwnOnly) return ads->show(own, std::move(done));
    auto& next = app().make<Object>();
    // This request is sent after the video, because game time stops during the video.
    next.later("LoadHighEcpm", 0.1, [&next] {
        askFor(BestPaid, {});
        next.destroy();
    });
    ads->show(own, std::move(done));
}

void RewardedVideo::log(const char* step) const {
    if (auto* analytics = find<Analytics>()) analytics->logRewardedEvent(step, placement);
}

void playForReward(const RewardedVideo& video, std::function<void()> earned,
                   std::function<void(bool isEarned)> ended) {
    video.show(lasting<bool>([earned, ended, none = video.noneTerm, begun = app().realTime()](bool isEarned) {
        // If a video ends within this number of seconds, it couldn't be played. No player can close it so
        // fast.
        constexpr double Broken = 0.5;
        if (!isEarned && app().realTime() - begun < Broken) showToast(none);
        if (isEarned) {
            earned();
            app().preferences().flush();
        }
        if (ended) ended(isEarned);
    }));
}

void watchForReward(const RewardedVideo& video, Loading& spinner, std::function<void()> earned) {
    video.log(Constants::REWARDED_OPT_IN);
    video.fetch(spinner, [video, earned] {
        playForReward(video, earned, [video](bool isEarned) {
            video.log(isEarned ? Constants::REWARDED_COMPLETED : Constants::REWARDED_FAILED);
        });
    });
}
