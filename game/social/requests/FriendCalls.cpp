#include "social/requests/FriendCalls.h"

#include "shared/services/Friends.h"
#include "shared/services/PlayerCards.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"

#include <algorithm>

using Kind = FriendCall::Kind;

namespace {

/// From one stranger to the next: accounts cost nothing, so there may be any number of them.
constexpr double StrangersPause = 300;

/// Nobody is called out of a match that he has paid for. Nor does he challenge anybody from its result.
bool isWelcome(const FriendCall& call) {
    return call.kind == Kind::BuddyRequest || !SceneManager::isAtOnlineMatch() ||
           (call.kind == Kind::Challenge && !userPrefs().IsGameRunning);
}

/// While the game starts or ends, or goes from one scene to the next.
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
    auto next = std::ranges::max_element(waiting, {}, &FriendCall::kind); // the first of them
    if (popup) {
        bool isMoreUrgent = next->kind > popup->call.kind && !popup->leaving;
        if (!isMoreUrgent) return;
        // A request comes back after it.
        if (popup->call.kind == Kind::BuddyRequest) waiting.push_back(popup->call);
        return popup->Hide();
    }
    auto call = std::move(*next);
    waiting.erase(next);
    popup = &make<BuddyRequestPopup>(call);
}
