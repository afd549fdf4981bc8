#include "social/requests/FriendNotifications.h"

#include "match/GameManager.h"
#include "shared/services/Friends.h"
#include "shared/services/PlayerCards.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"

#include <algorithm>

using Kind = FriendNotification::Kind;

namespace {

/// Minimum number of seconds between two messages from strangers. The limit applies to all strangers
/// together, because one person can have many accounts.
constexpr double StrangerInterval = 300;

/// Returns whether a message may be shown now. During an online match, only friend requests are shown. On the
/// match's result screen, challenges are shown, too.
bool isAllowedNow(const FriendNotification& notification) {
    auto* match = find<GameManager>();
    if (notification.kind == Kind::Challenge && match && match->isShowingEnd()) return false;
    return notification.kind == Kind::BuddyRequest || !SceneManager::isAtOnlineMatch() ||
           (notification.kind == Kind::Challenge && !userPrefs().IsGameRunning);
}

/// Returns whether a message that isn't allowed now may be shown later. The news that a friend is online
/// would be outdated then. Challenges are removed when their room closes.
bool canWait(const FriendNotification& notification) { return notification.kind != Kind::OnlineStatus; }

/// Returns whether the app is starting, ending or changing the scene.
bool isBetweenScenes() {
    auto& scene = SceneManager::GetCurrentSceneName();
    return scene == SceneManager::splashSceneName || scene == SceneManager::loginSceneName ||
           scene == SceneManager::exitSceneName || sceneManager().isLeaving();
}

bool isStranger(const std::string& uid) {
    using enum FriendList;
    auto* lists = find<FriendLists>();
    return !lists || std::ranges::none_of(std::initializer_list{Social, Buddies, Recent},
                                          [&](auto which) { return lists->infoOf(which, uid); });
}

} // namespace

bool FriendNotifications::mayShow(const std::string& uid) const {
    return !isBlocked(uid) && (app().time() >= nextStrangerTime || !isStranger(uid));
}

void FriendNotifications::show(FriendNotification notification) {
    if (!mayShow(notification.uid)) return;
    if (isStranger(notification.uid)) nextStrangerTime = app().time() + StrangerInterval;
    remove(notification.kind, notification.uid);
    queue.push_back(std::move(notification));
}

void FriendNotifications::remove(Kind kind, const std::string& uid) {
    std::erase_if(queue,
                  [&](auto& notification) { return notification.kind == kind && notification.uid == uid; });
    if (popup && popup->notification.kind == kind && popup->notification.uid == uid) popup->Hide();
}

/// Hides the card. If its message can wait, the card is shown again later.
void FriendNotifications::interrupt() {
    if (!popup->leaving && canWait(popup->notification)) queue.push_back(popup->notification);
    popup->Hide();
}

void FriendNotifications::frame() {
    std::erase_if(queue,
                  [](auto& notification) { return !isAllowedNow(notification) && !canWait(notification); });
    if (popup && !isAllowedNow(popup->notification)) interrupt();
    if (queue.empty() || isBetweenScenes()) return;
    // The oldest of the most urgent messages that are allowed now.
    auto urgency = [](auto& notification) {
        return isAllowedNow(notification) ? int(notification.kind) : -1;
    };
    auto mostUrgent = std::ranges::max_element(queue, {}, urgency);
    if (!isAllowedNow(*mostUrgent)) return;
    if (popup) {
        if (mostUrgent->kind > popup->notification.kind) interrupt();
        return;
    }
    auto notification = std::move(*mostUrgent);
    queue.erase(mostUrgent);
    popup = &make<BuddyRequestPopup>(notification);
}
