#include "social/card/OpponetStatsPopup.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/UserRecords.h"
#include "records/PublicRecord.h"
#include "shared/services/Friends.h"
#include "shared/services/Toasts.h"
#include "shared/session/LocalStorage.h"
#include "shell/SceneManager.h"
#include "shell/waiting/Ask.h"

namespace {

/// The match in which the player last sent a friend request. Only one request is allowed in each match.
struct SentBuddyRequest {
    std::string matchId;
};

/// The first version of the app that shows friend requests to its player.
constexpr int FirstVersionWithRequests = 715;

/// Returns a player's statistics from the running match; nothing if they don't play in it.
std::optional<UserStats_Node> statsInMatch(const CardSubject& player) {
    auto& users = localStorage().node_U;
    if (!users) return {};
    for (int entry = 0; entry < 4; ++entry) {
        std::string seatLetter(1, char('i' + entry)); // "i" to "l": the server's keys for the players
        auto& stats = users->player(entry).stats;
        if (!stats || localStorage().get_Oppenent_UserId(seatLetter) != player.uid) continue;
        return UserStats_Node{.multiplayerStats = stats->multiplayerStats,
                              .soloStats = stats->soloStats,
                              .challengeStats = stats->challengeStats,
                              .UserAssets = player.equippedAssets, // not in the record of the match
                              .extras = stats->extras,
                              .league = stats->league};
    }
    return {};
}

std::string currentMatchId() { return SceneManager::isAtOnlineMatch() ? localStorage().getLastGameId() : ""; }

} // namespace

OpponetStatsPopup::OpponetStatsPopup(const CardSubject& subject)
    : PopupAnimation("OpponetStatsPopup"), player(subject) {
    missing.hide();
    closeBtn.onClick = [this] { ClosePopup(); };
    Add_Buddy_Btn.onClick = [this] { Send_Friend_Request(); };
    Block_Btn.onClick = [this] { BlockUserForChat(); };
    chats = subject.hasChatOn.value_or(false);
    ChatInfo.term(chats ? "Chat_Enabled" : "Chat_Disabled");
    ChatInfo.show(subject.hasChatOn.has_value());
    showRelation();
    // Without an id, the card shows the local player.
    if (subject.uid.empty() || subject.uid == hub().getCurrentUserId()) {
        card.showOwn();
        loading.hide();
        return;
    }
    card.showPlayer(subject);
    card.CopyToClipboard_Btn.hide(); // shown once the record is loaded, unless the player is automatic
    if (auto stats = statsInMatch(subject)) {
        card.showStats(*stats);
        loading.hide();
    }
    // If the server doesn't answer within 5 seconds, `receiveRecord` gets an empty record.
    auto onRecord = ask<std::optional<PublicRecord>>(this, {.seconds = 5},
                                                     [this](auto record) { receiveRecord(record); });
    getPublicRecord(subject.uid, onRecord);
    if (auto* friends = find<FriendLists>())
        friends->onChange.connect(this, [this](FriendList) { showRelation(); });
}

void OpponetStatsPopup::receiveRecord(const std::optional<PublicRecord>& record) {
    // `loading` is hidden if the statistics of the running match are already visible.
    missing.show(!record && loading.shown());
    loading.hide();
    if (!record) return;
    card.showPlayer(
        {.uid = record->isAutomatic ? "" : player.uid, // automatic players can't be found by their id
         .name = record->name,
         .avatarId = record->avatarId,
         .countryId = record->countryId,
         .equippedAssets = record->stats.UserAssets});
    card.showStats(record->stats);
    canBeBuddy = !record->isAutomatic;
    showRelation();
    // The other player's version of the app is too old for friend requests.
    if (Add_Buddy_Btn.shown() && hasOldVersion()) showToast("app_not_support");
}

// --- Friend requests and blocking

void OpponetStatsPopup::showRelation() {
    // The buttons are only for other players. A read-only card never has them.
    bool isOther = !player.isReadOnly && !player.uid.empty() && player.uid != hub().getCurrentUserId();
    auto* friends = find<FriendLists>();
    auto* requests = find<BuddyRequests>();
    bool isFriend = friends && (friends->isBuddy(player.uid) || friends->isSocialFriend(player.uid));
    bool hasRequest = requests && requests->isRequestPending(player.uid);
    Add_Buddy_Btn.show(isOther && canBeBuddy && requests && !isFriend);
    Add_Buddy_Btn.interactable = !hasRequest && !hasOldVersion();
    addText.term(hasRequest ? "Request_sent" : "BUDDY");

    // A blocked player can be unblocked only after two minutes.
    bool isBlockedPlayer = isBlocked(player.uid);
    Block_Btn.show(isOther && (!isBlockedPlayer || canUnblock(player.uid)));
    BlockedCalloutText.term(isBlockedPlayer ? "UNBLOCK" : "BLOCK");
    relation.show(isOther && (isBlockedPlayer || isFriend));
    relation.term(isBlockedPlayer ? "Player_is_blocked" : "Player_is_friend");
}

bool OpponetStatsPopup::hasOldVersion() const {
    return player.versionCode > 0 && player.versionCode < FirstVersionWithRequests;
}

void OpponetStatsPopup::Send_Friend_Request() {
    auto& sentMatchId = app().singleton<SentBuddyRequest>().matchId;
    auto matchId = currentMatchId();
    if (auto* friends = find<FriendLists>(); friends && !friends->CanAdd_MoreBuddy())
        return showToast("You_can't_add_more_buddies_OpponetStatsPopup");
    bool isSentInThisMatch = !matchId.empty() && sentMatchId == matchId;
    if (isSentInThisMatch)
        return showToast("You_have_already_sent_friend_request_to_this_user_OpponetStatsPopup");
    sentMatchId = matchId;
    auto onSent = [&sentMatchId](bool isSent) {
        if (!isSent) sentMatchId.clear(); // a failed request doesn't count
        showToast(isSent ? "Friend_Request_sent" : "Try_After_sometime");
    };
    // The callback's owner is `hub()`, not this popup: a callback doesn't run after its owner has been
    // destroyed.
    find<BuddyRequests>()->Send_Buddy_Request(player.uid, player.name, player.avatarId, {&hub(), onSent});
    ClosePopup();
}

void OpponetStatsPopup::BlockUserForChat() {
    block(player.uid, !isBlocked(player.uid));
    showRelation();
}
