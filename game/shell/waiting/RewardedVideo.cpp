#include "shell/waiting/RewardedVideo.h"

#include "platform/Json.h"
#include "platform/PreferenceStore.h"
#include "shared/Constants.h"
#include "shared/services/Analytics.h"
#include "shared/services/Claims.h"
#include "shared/services/Toasts.h"
#include "shell/waiting/Ask.h"
#include "shell/waiting/Loading.h"

namespace {

constexpr auto BestPaid = RewardedAd::HigheCpm;

void loadAd(RewardedAd ad, Reply<bool> done) {
    if (auto* ads = find<Ads>())
        ads->load(ad, std::move(done));
    else
        done(false);
}

} // namespace

bool RewardedVideo::hasBestPaid() const {
    auto* ads = find<Ads>();
    return ads && !usesOnlyOwnAd && ads->isLoaded(BestPaid);
}

bool RewardedVideo::isReady() const {
    auto* ads = find<Ads>();
    return hasBestPaid() || (ads && ads->isLoaded(ownAd));
}

void RewardedVideo::request(Object* asker, Reply<bool> onBestPaidAd, Reply<bool> onOwnAd) const {
    loadAd(BestPaid, std::move(onBestPaidAd));
    asker->later("LoadPlacementAd", ownAdDelay, [ad = ownAd, onOwnAd] { loadAd(ad, onOwnAd); });
}

void RewardedVideo::preload(Object* asker) const { request(asker, /*onBestPaidAd=*/{}, /*onOwnAd=*/{}); }

void RewardedVideo::load(Object* asker, std::function<void(bool)> onLoaded) const {
    auto onResult = ask<bool>(asker, {Constants::AD_TIMEOUT_DURATION}, [*this, onLoaded](bool isLoaded) {
        if (!isLoaded) log(Constants::REWARDED_FAILED);
        onLoaded(isLoaded);
    });
    // `onResult` gets true when the first of the two adverts is loaded, or false if both requests fail.
    auto [onBestPaidAd, onOwnAd] = firstSuccessOf(std::move(onResult));
    request(asker, onBestPaidAd, onOwnAd);
}

void RewardedVideo::fetch(Loading& spinner, std::function<void()> onReady) const {
    if (spinner.IsActive()) return;
    if (isReady()) return onReady();
    spinner.showLoading(true);
    auto& wait = spinner.make<Object>(); // stands for this request
    load(&wait, [&spinner, &wait, onReady, toastTerm = unavailableTerm](bool isLoaded) {
        // False if a newer request is already using the spinner.
        bool isNewest = spinner.children().back() == &wait;
        wait.destroy();
        if (!isNewest || !spinner.IsActive()) return;
        spinner.showLoading(false);
        if (isLoaded)
            onReady();
        else
            showToast(toastTerm);
    });
}

void RewardedVideo::show(Reply<bool> done) const {
    auto* ads = find<Ads>();
    if (!ads) return done(false);
    if (hasBestPaid()) return ads->show(BestPaid, std::move(done));
    if (usesOnlyOwnAd) return ads->show(ownAd, std::move(done)); // the advert of this place in the game
    // Load the best-paid advert for the next time. This request is sent after the video, because game time
    // stops during the video.
    auto& next = app().make<Object>();
    next.later("LoadHighEcpm", 0.1, [&next] {
        loadAd(BestPaid, {});
        next.destroy();
    });
    ads->show(ownAd, std::move(done));
}

void RewardedVideo::log(const char* step) const {
    if (auto* analytics = find<Analytics>()) analytics->logRewardedEvent(step, placement);
}

void playForReward(const RewardedVideo& video, std::function<void()> onEarned,
                   std::function<void(bool isEarned)> onEnded) {
    // A `persistentReply` runs even if the scene changes during the video.
    video.show(persistentReply<bool>(
        [onEarned, onEnded, toastTerm = video.unavailableTerm, startTime = app().realTime()](bool isEarned) {
            // If a video ends within this number of seconds, it couldn't be played. No player can close it so
            // fast.
            constexpr double MinVideoSeconds = 0.5;
            if (!isEarned && app().realTime() - startTime < MinVideoSeconds) showToast(toastTerm);
            if (isEarned) {
                onEarned();
                app().preferences().flush(); // so that the reward isn't lost if the app is closed now
            }
            if (onEnded) onEnded(isEarned);
        }));
}

void watchForReward(const RewardedVideo& video, Loading& spinner, std::string_view claimFunction,
                    std::function<void()> onEarned) {
    auto* claims = find<Claims>();
    bool isClaimPending = claims && !claims->unanswered(claimFunction).empty();
    if (isClaimPending) return showToast("Reward_follows");
    video.log(Constants::REWARDED_OPT_IN);
    video.fetch(spinner, [video, onEarned] {
        playForReward(video, onEarned, [video](bool isEarned) {
            video.log(isEarned ? Constants::REWARDED_COMPLETED : Constants::REWARDED_FAILED);
        });
    });
}
