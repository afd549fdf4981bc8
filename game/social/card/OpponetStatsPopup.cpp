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
    std::string match;
};

/// The first version of the app that shows friend requests to its player.
constexpr int FirstWithRequests = 715;

/// Returns a player's statistics from the running match; nothing if they don't play in it.
std::optional<UserStats_Node> statsInMatch(const CardSubject& player) {
    auto& users = localStorage().node_U;
    for (int key = 0; users && key < 4; ++key) {
        auto& told = users->player(key).stats;
        if (!told || localStorage().get_Oppenent_UserId({char('i' + key)}) != player.uid) continue;
        return UserStats_Node{.multiplayerStats = told->multiplayerStats,
                              .soloStats = told->soloStats,
                              .challengeStats = told->challengeStats,
                              .UserAssets = player.worn,
                              .extras = told->extras,
                              .league = told->league};
    }
    return {};
}

std::string matchAtHand() { return SceneManager::isAtOnlineMatch() ? localStorage().getLastGameId() : ""; }

} // namespace

OpponetStatsPopup::OpponetStatsPopup(const CardSubject& whose)
    : PopupAnimation("OpponetStatsPopup"), whose(whose) {
    missing.hide();
    closeBtn.onClick = [this] { ClosePopup(); };
    Add_Buddy_Btn.onClick = [this] { Send_Friend_Request(); };
    Block_Btn.onClick = [this] { BlockUserForChat(); };
    chats = whose.chats.value_or(false);
    ChatInfo.term(chats ? "Chat_Enabled" : "Chat_Disabled");
    ChatInfo.show(whose.chats.has_value());
    showRelation();
    if (whose.uid.empty() || whose.uid == hub().getCurrentUserId()) {
        card.showOwn();
        loading.hide();
        return;
    }
    card.showWho(whose);
    card.CopyToClipboard_Btn.hide(); // shown once the record is loaded, unless the player is automatic
    if (auto stats = statsInMatch(whose)) {
        card.showStats(*stats);
        loading.hide();
    }
    getPublicRecord(whose.uid, ask<std::optional<PublicRecord>>(this, {.seconds = 5},
                                                                [this](auto record) { takeRecord(record); }));
    if (auto* friends = find<FriendLists>())
        friends->onChange.connect(this, [this](FriendList) { showRelation(); });
}

void OpponetStatsPopup::takeRecord(const std::optional<PublicRecord>& record) {
    missing.show(!record && loading.shown());
    loading.hide();
    if (!record) return;
    card.showWho({.uid = record->isAutomatic ? "" : whose.uid, // automatic players can't be found by their id
                  .name = record->name,
                  .avatarId = record->avatarId,
                  .countryId = record->countryId,
                  .worn = record->stats.UserAssets});
    card.showStats(record->stats);
    canBeBuddy = !record->isAutomatic;
    showRelation();
    if (Add_Buddy_Btn.shown() && isTooOld()) showToast("app_not_support");
}

// --- Friend requests and blocking

void OpponetStatsPopup::showRelation() {
    bool isOther = !whose.isOnlyShown && !whose.uid.empty() && whose.uid != hub().getCurrentUserId();
    auto* friends = find<FriendLists>();
    auto* requests = find<BuddyRequests>();
    bool isFriend = friends && (friends->isBuddy(whose.uid) || friends->isSocialFriend(whose.uid));
    bool isAsked = requests && requests->isAsked(whose.uid);
    Add_Buddy_Btn.show(isOther && canBeBuddy && requests && !isFriend);
    Add_Buddy_Btn.interactable = !isAsked && !isTooOld();
    addText.term(isAsked ? "Request_sent" : "BUDDY");

    bool isKeptAway = isBlocked(whose.uid);
    Block_Btn.show(isOther && (!isKeptAway || canUnblock(whose.uid)));
    BlockedCalloutText.term(isKeptAway ? "UNBLOCK" : "BLOCK");
    relation.show(isOther && (isKeptAway || isFriend));
    relation.term(isKeptAway ? "Player_is_blocked" : "Player_is_friend");
}

bool OpponetStatsPopup::isTooOld() const { return whose.version > 0 && whose.version < FirstWithRequests; }

void OpponetStatsPopup::Send_Friend_Request() {
    auto& sent = app().the<SentBuddyRequest>().match;
    auto match = matchAtHand();
    if (auto* friends = find<FriendLists>(); friends && !friends->CanAdd_MoreBuddy())
        return showToast("You_can't_add_more_buddies_OpponetStatsPopup");
    if (!match.empty() && sent == match)
        return showToast("You_have_already_sent_friend_request_to_this_user_OpponetStatsPopup");
    sent = match;
    auto told = [&sent](bool isSent) {
        if (!isSent) sent.clear();
        showToast(isSent ? "Friend_Request_sent" : "Try_After_sometime");
    };
    // The callback's owner is `hub()`, not this popup: a callback doesn't run after its owner has been
    // destroyed.
    find<BuddyRequests>()->Send_Buddy_Request(whose.uid, whose.name, whose.avatarId, {&hub(), told});
    ClosePopup();
}

void OpponetStatsPopup::BlockUserForChat() {
    block(whose.uid, !isBlocked(whose.uid));
    showRelation();
}
