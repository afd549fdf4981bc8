#include "social/challenges/FriendsComing.h"

#include "backend/cloud/Cloud.h"
#include "backend/push/FriendMessages.h"
#include "match/roles.h"
#include "matchui/chooser/ChooseModePopUp.h"
#include "platform/Numbers.h"
#include "platform/Scenes.h"
#include "records/Room.h"
#include "rooms/friends/FriendMatches.h"
#include "rooms/friends/PrivateModeManager.h"
#include "rooms/friends/SelectBid.h"
#include "shell/SceneManager.h"
#include "social/requests/FriendCalls.h"

namespace {

/// For this many seconds after a friend first appears in the lists, the player isn't notified that the friend
/// is online. The friend was probably online before.
constexpr double FirstLookSeconds = 10;
constexpr double SightSeconds = 5;
/// Seconds between notifying two friends that the player is online. Without this pause, the notifications
/// would delay the device's other requests.
constexpr double TellingPause = 0.1;

/// Lets the player challenge a friend. Returns false during an online match, because no challenge is possible
/// then.
bool challenge(const ChallengedFriend& buddy) {
    if (SceneManager::isAtOnlineMatch()) return false;
    if (auto* matches = find<FriendMatches>()) {
        matches->ChallengeTo(buddy);
        return true;
    }
    auto* scene = app().scenes().root();
    auto cover = [](PopupAnimation& popup) {
        if (auto* match = find<MatchHud>()) match->coveredBy(popup);
    };
    auto& chooser = scene->make<ChooseModePopUp>();
    chooser.ShowPopup(
        ChooseModePopUp::Usual, PrivateModeManager::matchIn(Room::Duel),
        {scene, [=](const ChosenMatch& match) { cover(scene->make<SelectBid>(buddy, match)); }});
    cover(chooser);
    return true;
}

} // namespace

void FriendsComing::started() {
    if (auto* lists = find<FriendLists>())
        lists->onChange.connect(this, [this](FriendList which) { look(which); });
}

void FriendsComing::look(FriendList which) {
    if (which != FriendList::Social && which != FriendList::Buddies) return;
    if (!cloud().session.isConnected()) return; // friends only seem to be offline then
    auto& lists = *find<FriendLists>();
    for (auto& [uid, info] : lists.list(which)) {
        auto [one, isNew] = seen.try_emplace(uid, Seen{app().time() + FirstLookSeconds});
        auto& him = one->second;
        if (isNew)
            later("tell " + uid, FirstLookSeconds + TellingPause * double(seen.size()),
                  [uid] { SendOnlinePresenceFCM(uid); });
        int before = std::exchange(him.presence, lists.presenceOf(uid));
        if (him.presence != 1) friendCalls().drop(FriendCall::Kind::OnlineStatus, uid);
        if (before == 1 || him.presence != 1 || app().time() < him.newsFrom) continue;
        if (lists.infoOf(FriendList::Requests, uid)) continue; // their friend request is already shown
        ChallengedFriend buddy{uid, info.name, numberOf<int64_t>(info.coins)};
        friendCalls().show({.kind = FriendCall::Kind::OnlineStatus,
                            .uid = uid,
                            .name = info.name,
                            .avatarId = info.avatarId,
                            .stay = SightSeconds,
                            .answer = [buddy](bool) { return challenge(buddy); }});
    }
}
