#include "social/challenges/FriendAlerts.h"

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
#include "rules/ConstantsMp.h"
#include "shell/SceneManager.h"
#include "social/requests/FriendNotifications.h"

namespace {

/// For this many seconds after a friend first appears in the lists, the player isn't notified that the friend
/// is online. The friend was probably online before.
constexpr double QuietSeconds = 10;
constexpr double CardSeconds = 5;
/// Seconds between notifying two friends that the player is online. Without this pause, the notifications
/// would delay the device's other requests.
constexpr double NotificationInterval = 0.1;

/// Lets the player challenge a friend. Returns false during an online match, because no challenge is possible
/// then.
bool challenge(const ChallengedFriend& buddy) {
    if (SceneManager::isAtOnlineMatch()) return false;
    if (auto* matches = find<FriendMatches>()) { // exists only on the home screen
        matches->ChallengeTo(buddy);
        return true;
    }
    auto* scene = app().scenes().root();
    // A match on this device pauses while a popup covers the board.
    auto coverMatch = [](PopupAnimation& popup) {
        if (auto* match = find<MatchHud>()) match->handlePopup(popup);
    };
    // The player first chooses the variant, and then the bet in `SelectBid`.
    auto& chooser = scene->make<ChooseModePopUp>();
    chooser.ShowPopup(
        ChooseModePopUp::Usual, PrivateModeManager::matchSettings(Room::Duel),
        {scene, [=](const ChosenMatch& match) { coverMatch(scene->make<SelectBid>(buddy, match)); }});
    coverMatch(chooser);
    return true;
}

} // namespace

void FriendAlerts::started() {
    if (auto* lists = find<FriendLists>())
        lists->onChange.connect(this, [this](FriendList which) { checkPresence(which); });
}

void FriendAlerts::checkPresence(FriendList list) {
    if (list != FriendList::Social && list != FriendList::Buddies) return;
    if (!cloud().session.isConnected()) return; // without a connection, all friends seem to be offline
    auto& lists = *find<FriendLists>();
    for (auto& [uid, info] : lists.list(list)) {
        // When a friend is added to the list, the friend has probably been online for some time. So there is
        // no alert in the first seconds.
        auto [entry, isNew] = knownFriends.try_emplace(uid, KnownFriend{app().time() + QuietSeconds});
        auto& known = entry->second;
        if (isNew) // notifies the friend that the player is online
            later("tell " + uid, QuietSeconds + NotificationInterval * double(knownFriends.size()),
                  [uid] { SendOnlinePresenceFCM(uid); });
        // A friend who is in a match can't be challenged, and so doesn't count as available.
        bool wasAvailable = known.presence == ConstantsMp::PRESENCE_AT_HOME;
        known.presence = lists.presenceOf(uid);
        bool isAvailable = known.presence == ConstantsMp::PRESENCE_AT_HOME;
        if (!isAvailable) friendNotifications().remove(FriendNotification::Kind::OnlineStatus, uid);
        if (wasAvailable || !isAvailable || app().time() < known.notifyFrom) continue;
        if (lists.infoOf(FriendList::Requests, uid)) continue; // their friend request is already shown
        ChallengedFriend buddy{uid, info.name, numberOf<int64_t>(info.coins)};
        friendNotifications().show({.kind = FriendNotification::Kind::OnlineStatus,
                                    .uid = uid,
                                    .name = info.name,
                                    .avatarId = info.avatarId,
                                    .secondsShown = CardSeconds,
                                    .answer = [buddy](bool) { return challenge(buddy); }});
    }
}
