#include "social/challenges/InvitePopup.h"

#include "rooms/friends/Challenge.h"
#include "rules/ConstantsMp.h"
#include "shared/services/Answers.h"
#include "shared/services/PlayerCards.h"
#include "social/lists/SocialLists.h"

#include <algorithm>

namespace {

/// Maximum number of players in the popup. If there are more, players who are online are preferred.
constexpr size_t MaxRows = 30;

/// Returns the players whom the player can invite, each once. Friends at the social network are first, then
/// all others. In both groups, online players are first.
std::vector<std::pair<std::string, BuddyInfo>> playersToInvite() {
    std::vector<std::pair<std::string, BuddyInfo>> players;
    auto& lists = *find<SocialLists>();
    for (auto list : {FriendList::Social, FriendList::Buddies, FriendList::Recent})
        for (auto& player : lists.list(list))
            if (!std::ranges::count(players, player.first, &BuddyInfo_Dic::Entry::first) &&
                !isBlocked(player.first))
                players.push_back(player);
    auto isUnavailable = [&](auto& player) {
        return lists.presenceOf(player.first) != ConstantsMp::PRESENCE_AT_HOME;
    };
    std::ranges::stable_sort(players, {}, isUnavailable); // false is sorted before true
    if (players.size() > MaxRows) players.resize(MaxRows);
    std::ranges::stable_partition(players, [&](auto& player) { return lists.isSocialFriend(player.first); });
    return players;
}

} // namespace

InvitePopup::InvitePopup(Object* lobby, const Room& room, const std::string& roomId)
    : PopupAnimation("InvitePopup"), lobby(lobby), room(room) {
    for (auto& [uid, info] : playersToInvite()) {
        auto& row = friends.add();
        row.uid = uid;
        row.info = info;
        row.actionBtn.onClick = [this, &row, roomId] {
            if (isInvited(row.uid))
                queueToast("You_have_already_sent_challenge_to_this_user_Friend");
            else
                inviteToRoom({row.uid, row.info.name}, roomId);
            refreshRow(row);
            // The popup stays open only for friends from the social network.
            if (!find<SocialLists>()->isSocialFriend(row.uid)) ClosePopup();
        };
        refreshRow(row);
    }
    closeBtn.onClick = [this] { ClosePopup(); };
}

void InvitePopup::started() {
    find<FriendLists>()->onChange.connect(this, [this](FriendList) {
        // The lobby may already be closed, while this popup is still disappearing.
        if (lobby)
            for (auto& row : friends) refreshRow(row);
    });
}

void InvitePopup::frame() {
    PopupAnimation::frame();
    // Closes the popup if the lobby was closed or the room is full.
    if (!lobby || room.freeSlot(chosenMatch().PrivateRoomType) < 0) return ClosePopup();
    bool hasRows = false;
    for (auto& row : friends) {
        // Updates the row if the player has joined or left the room, or if the invitation has ended. The rows
        // of players who are in the room are hidden.
        bool wasInvited = row.actionText.term() == "Invited", wasInRoom = !row.shown();
        if (wasInvited != isInvited(row.uid) || wasInRoom != isInRoom(row)) refreshRow(row);
        hasRows = hasRows || row.shown();
    }
    emptyText.show(!hasRows);
}

void InvitePopup::refreshRow(FriendRow& row) {
    auto& lists = *find<SocialLists>();
    lists.refreshPlayer(row.uid);
    if (auto latest = lists.knownInfo(row.uid); !latest.name.empty()) row.info = latest;
    row.setPlayer(row.uid, FriendRow::Kind::Buddy, row.info, lists.portraitOf(row.uid, row.info.avatarId),
                  lists.presenceOf(row.uid));
    row.show(!isInRoom(row));
    row.actionText.term(isInvited(row.uid) ? "Invited" : "Invite_a_friend");
}
