#include "social/requests/FriendCalls.h"

#include "shared/services/Friends.h"
#include "shared/services/PlayerCards.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"

#include <algorithm>

using Kind = FriendCall::Kind;

namespace {

/// Minimum number of seconds between two messages from strangers. The limit applies to all strangers
/// together, because one person can have many accounts.
constexpr double StrangersPause = 300;

/// Returns whether a message may be shown now. During an online match, only friend requests are shown. On the
/// match's result screen, challenges are shown, too.
bool isWelcome(const FriendCall& call) {
    return call.kind == Kind::BuddyRequest || !SceneManager::isAtOnlineMatch() ||
           (call.kind == Kind::Challenge && !userPrefs().IsGameRunning);
}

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

bool FriendCalls::mayCall(const std::string& uid) const {
    return !isBlocked(uid) && (app().time() >= strangersFrom || !isStranger(uid));
}

void FriendCalls::show(FriendCall call) {
    if (!mayCall(call.uid)) return;
    if (isStranger(call.uid)) strangersFrom = app().time() + StrangersPause;
    drop(call.kind, call.uid);
    waiting.push_back(std::move(call));
}

void FriendCalls::drop(Kind kind, const std::string& uid) {
    std::erase_if(waiting, [&](auto& call) { return call.kind == kind && call.uid == uid; });
    if (popup && popup->call.kind == kind && popup->call.uid == uid) popup->Hide();
}

void FriendCalls::frame() {
    std::erase_if(waiting, [](auto& call) { return !isWelcome(call); });
    if (popup && !isWelcome(popup->call)) popup->Hide();
    if (waiting.empty() || isBetweenScenes()) return;
    auto next =
        std::ranges::max_element(waiting, {}, &FriendCall::kind); // the oldest of the most urgent messages
    if (popup) {
        bool isMoreUrgent = next->kind > popup->call.kind && !popup->leaving;
        if (!isMoreUrgent) return;
        // A friend request that is replaced by a more urgent message is shown again later.
        if (popup->call.kind == Kind::BuddyRequest) waiting.push_back(popup->call);
        return popup->Hide();
    }
    auto call = std::move(*next);
    waiting.erase(next);
    popup = &make<BuddyRequestPopup>(call);
}
