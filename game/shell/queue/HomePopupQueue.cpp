#include "shell/queue/HomePopupQueue.h"

#include "shared/prefs/HomePrefs.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "shell/popups/PopupAnimation.h"

#include <algorithm>

using enum HomePopupType;

namespace {

bool isOpen(const Ref<PopupAnimation>& popup) { return popup && popup->shown(); }

} // namespace

void HomePopupQueue::RefreshQueueForNextTime(Object& home) {
    ++visitCount;
    if (visitCount == 1)
        popupQueueData =
            readRecordText<PopupQueueData>(Prefs::PopupQueueData.get()).value_or(PopupQueueData{});
    popupShowedCount = 0;
    // `lateFrame` opens the next popup when the popups in this list have closed. Popups that closed with the
    // previous scene must not cause this.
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

bool HomePopupQueue::canShowNext() const {
    // Popups open only on the home page, and not while the player is leaving the home screen.
    if (!homeUI || sceneManager().isLeaving() || userPrefs().TabNumber != TabNumber::Home || isPopupOpen() ||
        homePopupDataQueue.empty())
        return false;
    // On the first visit, some popups are shown even if the limit is reached.
    if (visitCount == 1)
        return popupShowedCount < popupQueueData.homePopupCount || IsPopupAvailableInQueue(whatsNew) ||
               IsPopupAvailableInQueue(lastWeekLeaderboard);
    return popupShowedCount < popupQueueData.homeBackPopupCount &&
           app().realTime() - lastPopupShowedTime >= popupQueueData.popupDelayTime;
}

void HomePopupQueue::ShowPopupFromQueue() {
    while (canShowNext()) {
        auto nextPopup = std::ranges::min_element(
            homePopupDataQueue, {}, [this](auto& popup) { return GetPopoupProrityByIndex(popup.popupType); });
        // A popup that is no longer needed doesn't count towards the maximum number of popups.
        bool isShown = dequeueAndShow(nextPopup) != nullptr;
        if (!isShown) continue;
        ++popupShowedCount;
        // After the last popup of a visit, the next visit shows popups only when some time has passed.
        // Earlier popups of a later visit must not delay the following ones.
        if (visitCount == 1 || popupShowedCount == popupQueueData.homeBackPopupCount)
            lastPopupShowedTime = app().realTime();
    }
}

bool HomePopupQueue::CheckAndShowLeaguePopup() {
    auto league = std::ranges::find(homePopupDataQueue, LeagueClaimPopup, &HomePopupData::popupType);
    if (league == homePopupDataQueue.end()) return false;
    bool isShown = dequeueAndShow(league) != nullptr;
    if (isShown) ++popupShowedCount; // counts towards the limit of this visit
    return true;
}

PopupAnimation* HomePopupQueue::dequeueAndShow(std::vector<HomePopupData>::iterator popup) {
    auto taken = std::move(*popup);
    homePopupDataQueue.erase(popup);
    return ShowOverlayPopup(taken);
}

PopupAnimation* HomePopupQueue::ShowOverlayPopup(const HomePopupData& popup) {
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
    ShowPopupFromQueue();
}
