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

/// Returns whether the current scene shows such messages. During an online match, only friend requests are
/// shown. On the match's result screen, challenges are shown, too.
bool isAllowedInScene(const FriendNotification& notification) {
    return notification.kind == Kind::BuddyRequest || !SceneManager::isAtOnlineMatch() ||
           (notification.kind == Kind::Challenge && !userPrefs().IsGameRunning);
}

/// Returns whether a new card may open now. It must not cover the end of a match, but an open card may stay.
bool mayOpenCard(const FriendNotification& notification) {
    auto* match = find<GameManager>();
    bool coversEnd = notification.kind == Kind::Challenge && match && match->isShowingEnd();
    return isAllowedInScene(notification) && !coversEnd;
}

/// Returns whether a message that isn't allowed in this scene may be shown later. The news that a friend is
/// online would be outdated then. Challenges are removed when their room closes.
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

/// Hides the card. If its message can wait, puts it back into the queue.
void FriendNotifications::postponeCard() {
    if (!popup->leaving && canWait(popup->notification)) queue.push_back(popup->notification);
    popup->Hide();
}

void FriendNotifications::frame() {
    std::erase_if(queue, [](auto& notification) {
        bool isOutdated = !isAllowedInScene(notification) && !canWait(notification);
        return isOutdated || isBlocked(notification.uid); // the player may have blocked the sender since
    });
    if (popup && !isAllowedInScene(popup->notification)) postponeCard();
    if (queue.empty() || isBetweenScenes()) return;
    // The oldest of the most urgent messages whose card may open now.
    auto urgency = [](auto& notification) { return mayOpenCard(notification) ? int(notification.kind) : -1; };
    auto mostUrgent = std::ranges::max_element(queue, {}, urgency);
    if (!mayOpenCard(*mostUrgent)) return;
    if (popup) { // the next card opens in a later frame, when this one is gone
        if (mostUrgent->kind > popup->notification.kind) postponeCard();
        return;
    }
    auto notification = std::move(*mostUrgent);
    queue.erase(mostUrgent);
    popup = &make<BuddyRequestPopup>(notification);
}
