#include "social/challenges/FriendsComing.h"

#include "backend/cloud/Cloud.h"
#include "backend/push/FriendMessages.h"
#include "platform/Numbers.h"
#include "social/challenges/Challenges.h"
#include "social/requests/FriendCalls.h"

namespace {

/// Until the server has surely said where somebody is who was there before the player; and for who has been
/// away only for a moment.
constexpr double FirstLookSeconds = 10, ShortAbsence = 300;
constexpr double SightSeconds = 5;
/// Each costs the server two requests.
constexpr int MostTold = 20;

} // namespace

void FriendsComing::started() {
    if (auto* lists = find<FriendLists>())
        lists->onChange.connect(this, [this](FriendList which) { look(which); });
}

void FriendsComing::look(FriendList which) {
    if (which != FriendList::Social && which != FriendList::Buddies) return;
    if (!cloud().session.isConnected()) return; // it isn't they who leave
    auto& lists = *find<FriendLists>();
    if (!lists.list(which).empty() && !std::exchange(hasTold, true))
        later("tellOfPlayer", FirstLookSeconds, [this] { tellOfPlayer(); });
    for (auto& [uid, info] : lists.list(which)) {
        auto& him = seen.try_emplace(uid, Seen{app().time() + FirstLookSeconds}).first->second;
        int before = std::exchange(him.presence, lists.presenceOf(uid));
        if (before != 0 && him.presence == 0) him.newsFrom = app().time() + ShortAbsence;
        if (before != 0 || him.presence != 1 || app().time() < him.newsFrom) continue;
        ChallengedFriend buddy{uid, info.name, numberOf<int64_t>(info.coins)};
        friendCalls().show({.kind = FriendCall::Kind::OnlineStatus,
                            .uid = uid,
                            .name = info.name,
                            .avatarId = info.avatarId,
                            .stay = SightSeconds,
                            .answer = [buddy](bool) {
                                find<Challenges>()->challenge(buddy);
                                return true;
                            }});
    }
}

/// Those who are there see it for themselves.
void FriendsComing::tellOfPlayer() {
    auto& lists = *find<FriendLists>();
    int left = MostTold;
    for (auto& [uid, him] : seen)
        if (lists.presenceOf(uid) == 0 && left-- > 0) SendOnlinePresenceFCM(uid);
}
