#include "social/challenges/InvitePopup.h"

#include "rooms/friends/Challenge.h"
#include "shared/services/Answers.h"
#include "shared/services/PlayerCards.h"
#include "social/lists/SocialLists.h"

#include <algorithm>

namespace {

/// Maximum number of players in the popup. If there are more, players who are online are preferred.
constexpr size_t MostRows = 30;

/// Returns the players whom the player can invite, each once. Friends at the social network are first, then
/// all others. In both groups, online players are first.
std::vector<std::pair<std::string, BuddyInfo>> playersToInvite() {
    std::vector<std::pair<std::string, BuddyInfo>> all;
    auto& lists = *find<SocialLists>();
    for (auto which : {FriendList::Social, FriendList::Buddies, FriendList::Recent})
        for (auto& one : lists.list(which))
            if (!std::ranges::count(all, one.first, &BuddyInfo_Dic::Entry::first) && !isBlocked(one.first))
                all.push_back(one);
    std::ranges::stable_sort(all, {}, [&](auto& one) { return lists.presenceOf(one.first) != 1; });
    if (all.size() > MostRows) all.resize(MostRows);
    std::ranges::stable_partition(all, [&](auto& one) { return lists.isSocialFriend(one.first); });
    return all;
}

} // namespace

InvitePopup::InvitePopup(Object* lobby, const Room& room, const std::string& roomId)
    : PopupAnimation("InvitePopup"), lobby(lobby), room(room) {
    for (auto& [uid, info] : playersToInvite()) {
        auto& row = friends.add();
        row.uid = uid;
        row.info = info;
        row.actionBtn.onClick = [this, &row, roomId] {
            isCalled(row.uid) ? showAnswer("You_have_already_sent_challenge_to_this_user_Friend")
                              : callToRoom({row.uid, row.info.name}, roomId);
            draw(row);
            if (!find<SocialLists>()->isSocialFriend(row.uid)) ClosePopup();
        };
        draw(row);
    }
    closeBtn.onClick = [this] { ClosePopup(); };
}

void InvitePopup::started() {
    find<FriendLists>()->onChange.connect(this, [this](FriendList) {
        if (lobby)
            for (auto& row : friends) draw(row);
    });
}

void InvitePopup::frame() {
    PopupAnimation::frame();
    if (!lobby || room.freeSlot(chosenMatch().PrivateRoomType) < 0) return ClosePopup();
    bool isAnybody = false;
    for (auto& row : friends) {
        bool wasCalled = row.actionText.term() == "Invited";
        // Updates the row if the player has joined or left the room, or if the invitation has ended.
        if (wasCalled != isCalled(row.uid) || row.shown() == isHere(row)) draw(row);
        isAnybody = isAnybody || row.shown();
    }
    emptyText.show(!isAnybody);
}

void InvitePopup::draw(FriendRow& row) {
    auto& lists = *find<SocialLists>();
    lists.refresh(row.uid);
    if (auto now = lists.knownOf(row.uid); !now.name.empty()) row.info = now;
    row.tell(row.uid, FriendRow::Kind::Buddy, row.info, lists.portraitOf(row.uid, row.info.avatarId),
             lists.presenceOf(row.uid));
    row.show(!isHere(row));
    row.actionText.term(isCalled(row.uid) ? "Invited" : "Invite_a_friend");
}
