#include "shell/queue/HomePopupQueue.h"

#include "shared/prefs/HomePrefs.h"
#include "shell/SceneManager.h"
#include "shell/popups/PopupAnimation.h"

#include <algorithm>

using enum HomePopupType;

namespace {

bool isOpen(const Ref<PopupAnimation>& popup) { return popup && popup->shown(); }

/// How something has ended without the player is no greeting, and keeps to no limit.
bool isResult(const HomePopupData& popup) {
    return popup.popupType == GameOver || popup.popupType == HotWheelResult;
}

} // namespace

void HomePopupQueue::RefreshQueueForNextTime(Object& home) {
    if (++visits == 1)
        popupQueueData =
            readRecordText<PopupQueueData>(Prefs::PopupQueueData.get()).value_or(PopupQueueData{});
    popupShowedCount = 0;
    // What went with the scene before is no signal for this visit, which begins its popups itself.
    std::erase_if(popupStack, std::not_fn(isOpen));
    homeUI = &home;
}

int HomePopupQueue::GetPopoupProrityByIndex(HomePopupType type) const {
    auto* entry = popupQueueData.popups.find(std::to_string(int(type)));
    return entry ? entry->priority : 0;
}

bool HomePopupQueue::IsPopupAvailableInQueue(HomePopupType type) const {
    return std::ranges::count(homePopupDataQueue, type, &HomePopupData::popupType) > 0;
}

bool HomePopupQueue::isPopupOpen() const { return std::ranges::any_of(popupStack, isOpen); }

void HomePopupQueue::AddPopupinQueue(HomePopupData popup, bool showPopupIfQueueEmpty) {
    if (IsPopupAvailableInQueue(popup.popupType)) return;
    homePopupDataQueue.push_back(std::move(popup));
    if (showPopupIfQueueEmpty) ShowPopupFromQueue();
}

// One that is shown while the player leaves would be lost with the scene.
bool HomePopupQueue::mayShow() const {
    return homeUI && !sceneManager().isLeaving() && !isPopupOpen() && !homePopupDataQueue.empty();
}

bool HomePopupQueue::mayGreet() const {
    if (visits == 1)
        return popupShowedCount < popupQueueData.homePopupCount || IsPopupAvailableInQueue(whatsNew) ||
               IsPopupAvailableInQueue(lastWeekLeaderboard);
    return popupShowedCount < popupQueueData.homeBackPopupCount &&
           app().realTime() - lastPopupShowedTime >= popupQueueData.popupDelayTime;
}

void HomePopupQueue::ShowPopupFromQueue() {
    while (mayShow()) {
        auto mustWait = [isFull = !mayGreet()](auto& popup) { return isFull && !isResult(popup); };
        auto first = std::ranges::min_element(homePopupDataQueue, {}, [&](auto& popup) {
            return std::pair(mustWait(popup), GetPopoupProrityByIndex(popup.popupType));
        });
        if (mustWait(*first)) return;
        // One that has nothing to show takes no other's turn.
        if (!takeAndShow(first)) continue;
        ++popupShowedCount;
        if (visits == 1 || popupShowedCount == popupQueueData.homeBackPopupCount)
            lastPopupShowedTime = app().realTime();
    }
}

bool HomePopupQueue::CheckAndShowLeaguePopup() {
    auto league = std::ranges::find(homePopupDataQueue, LeagueClaimPopup, &HomePopupData::popupType);
    if (league == homePopupDataQueue.end()) return false;
    popupShowedCount += takeAndShow(league) != nullptr; // no other greeting need follow
    return true;
}

PopupAnimation* HomePopupQueue::takeAndShow(std::vector<HomePopupData>::iterator popup) {
    auto taken = std::move(*popup);
    homePopupDataQueue.erase(popup);
    goesOnAtOnce = true;
    return open(taken);
}

PopupAnimation* HomePopupQueue::ShowOverlayPopup(const HomePopupData& popup) {
    goesOnAtOnce = false;
    return open(popup);
}

PopupAnimation* HomePopupQueue::open(const HomePopupData& popup) {
    auto* scene = app().scenes().root();
    auto* view = scene ? popup.show(*scene) : nullptr;
    if (view) popupStack.push_back(view);
    return view;
}

bool HomePopupQueue::ClosePoupFromStack() {
    auto newest = std::find_if(popupStack.rbegin(), popupStack.rend(), isOpen);
    if (newest == popupStack.rend()) return false;
    (*newest)->ClosePopup();
    return true;
}

void HomePopupQueue::lateFrame() {
    if (popupStack.empty() || isPopupOpen()) return;
    popupStack.clear();
    if (goesOnAtOnce) return ShowPopupFromQueue();
    // Mostly the player had opened it himself, and now looks for what is next.
    later("ShowPopupFromQueue", 2, [this] { ShowPopupFromQueue(); });
}
