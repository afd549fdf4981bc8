/*
 * Queues notices and shows them one at a time. `Show` only appends; `frame` takes the oldest
 * notice once no banner is left and the screen is free, so a notice may wait through a scene
 * change. Rewards paid by the server arrive as events and join the same queue.
 */
#include "progression/notices/InGameNotifier.h"

#include "platform/Texts.h"
#include "shared/Formatter.h"
#include "shared/services/Clips.h"
#include "shell/SceneManager.h"
#include "store/ads/AdPanels.h"

#include <algorithm>

NoticeBanner::NoticeBanner(const Notice& notice) : Screen("NoticeBanner", Layer::Toast) {
    constexpr double StaySeconds = 5, LeaveSeconds = 0.5;
    text = notice.text;
    sign = notice.image;
    points = notice.points;
    level = notice.level;
    // `leaving` starts the slide, and the banner is destroyed half a second later, 5.5 seconds
    // after its creation.
    later("Leave", StaySeconds, [this] { leaving = true; });
    later("Hide", StaySeconds + LeaveSeconds, [this] { destroy(); });
}

std::string arrivedText(const EventData::PaidRewards& arrived) {
    auto& texts = app().singleton<Texts>();
    std::string rewards;
    for (auto [term, amount] : {std::pair{"account_coins", arrived.coins},
                                {"account_gems", arrived.gems},
                                {"test_store_bumperspin", arrived.bumperSpins}})
        if (amount > 0)
            rewards += (rewards.empty() ? "" : " · ") + texts.translate(term).value_or("") + " " +
                       Formatter::AbbreviateNumber(amount);
    // The player had forgotten to collect these rewards, so the server has paid them.
    return texts.translate("Saved_for_you", {{"X", rewards}}).value_or("");
}

void InGameNotifier::started() {
    serverEvents().EventCallback.connect(this, [this](const EventData& event) {
        if (!event.paidRewards) return;
        constexpr const char* PaidRewardsEvent = "r";
        serverEvents().ClearEventData(PaidRewardsEvent);
        Show({.text = arrivedText(*event.paidRewards)});
    });
}

void InGameNotifier::Show(Notice notice) { notices.push_back(std::move(notice)); }

bool InGameNotifier::canShowBanner() {
    auto& scene = SceneManager::GetCurrentSceneName();
    bool isInside =
        !scene.empty() && scene != SceneManager::splashSceneName && scene != SceneManager::loginSceneName;
    // Screens above the layer `Toast` would cover the banner, except for the adverts' strip at the lower
    // edge.
    auto coversBanner = [](auto* screen) {
        return screen->layer > Layer::Toast && !dynamic_cast<AdBanner*>(screen);
    };
    return isInside && !sceneManager().isLeaving() && std::ranges::none_of(::app().screens(), coversBanner);
}

void InGameNotifier::frame() {
    // The notice stays in the queue while it can't be shown, so it is delayed and not lost.
    if (notices.empty() || banner || !canShowBanner()) return;
    banner = &make<NoticeBanner>(notices.front());
    // The constructor reads the notice by reference, so it may leave the queue only after the
    // banner is made.
    notices.pop_front();
    playClip(banner->level > 0 ? Clip::LevelIngame : Clip::RewardActivated);
}
