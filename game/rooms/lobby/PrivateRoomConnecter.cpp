#include "rooms/lobby/PrivateRoomConnecter.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/MatchRecord.h"
#include "backend/hub/OwnPresence.h"
#include "backend/hub/RoomRecords.h"
#include "backend/hub/UserRecords.h"
#include "backend/links/InviteLinks.h"
#include "online/hud/MatchExit.h"
#include "online/search/MatchmakingHandler.h"
#include "platform/Device.h"
#include "platform/Texts.h"
#include "records/AssetConfig.h"
#include "records/PublicRecord.h"
#include "rooms/friends/Challenge.h"
#include "rooms/friends/PrivateModeManager.h"
#include "rooms/lobby/roles.h"
#include "rules/ConstantsMp.h"
#include "rules/Seats.h"
#include "shared/CommonUtill.h"
#include "shared/Formatter.h"
#include "shared/GameTerms.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Clips.h"
#include "shared/services/SocialNetwork.h"
#include "shared/services/Toasts.h"
#include "shared/session/ChosenMatch.h"
#include "shell/SceneManager.h"
#include "shell/waiting/Ask.h"

namespace {

/// The oldest version of the app that can play a private match of two.
constexpr int OldestVersion = 682;
/// Seconds until the lobby closes if a started match doesn't appear.
constexpr double TimeoutSeconds = 10;
/// Values for `ShareText`: share with any app that the player chooses, or with the messaging app.
constexpr bool WithAnyApp = true, WithMessenger = false;

} // namespace

PrivateRoomConnecter::PrivateRoomConnecter(MatchmakingHandler& match)
    : Screen("PrivateRoomConnecter", Layer::Popup), roomKind(chosenMatch().PrivateRoomType),
      membership(*this, roomKind, chosenMatch().RoomId), matchmaking(match), roomNumber(chosenMatch().RoomId),
      myId(chosenMatch().Creator ? 0 : 1) {
    // `myId` is the player's slot. The creator has slot 0. A friend's final slot is in the room's record.
    auto& chosen = chosenMatch();
    roomId = formatRoomId(roomNumber);
    GameModeText.term(variantTerm(chosen.GameMode));
    TXT_bet.term("Entry_Fee_X_UseOldRoom", {{"EntryFee_X", Formatter::AbbreviateNumberInit(chosen.Fee)}});

    pairTxt.show(roomKind == Room::Pair);
    partnerUI.show(roomKind != Room::Duel);
    opponentUI.show(roomKind != Room::Pair);
    secondOpponentUI.show(roomKind == Room::Teams);
    // The buttons to invite friends appear when the room's record is loaded.
    for (int slot = 0; slot < Room::slotCount(roomKind); ++slot) seatOf(slot).BTN_invite.hide();
    for (auto* button : {&startBtn, &ShareBtn, &WhatsUpBtn, &CopyBtn}) button->show(chosen.Creator);
    auto* network = find<SocialNetwork>();
    FaceBookBtn.show(chosen.Creator && network && network->isAvailable());
    LeaveBtn.hide(); // replaces `BackBtn` after the creator has left

    startBtn.onClick = [this] { StartBtn_OnClick(); };
    ShareBtn.onClick = [this] { ShareText(WithAnyApp); };
    WhatsUpBtn.onClick = [this] {
        if (!CommonUtill::CheckIfAppInstalled()) return showToast("Whatsup_not_installed");
        ShareText(WithMessenger);
    };
    FaceBookBtn.onClick = [this, network] {
        requestLink([network](auto& link) {
            if (!link.empty()) network->Invite_Friend("Check out Carrom Zelvar By Orvane!", link);
        });
    };
    CopyBtn.onClick = [this] { CopyToClipboard(); };
    for (auto* button : {&BackBtn, &LeaveBtn}) button->onClick = [this] { LeaveRoom(); };
    membership.onRoom = [this](auto& room) { RoomNodeListener(room); };
    membership.onStatus = [this](auto& status) { pSnodeListener(status); };
    membership.onConnection = [this](bool isConnected) {
        isOnline = isConnected;
        showMessage();
    };
}

void PrivateRoomConnecter::started() {
    auto& enteredRoom = privateModeManager().enteredRoom;
    if (enteredRoom) RoomNodeListener(std::exchange(enteredRoom, {}));
}

// --- The members

PrivateRoomConnecter::Seat& PrivateRoomConnecter::seatOf(int slot) {
    if (slot == myId) return thisPlayerUI;
    if (roomKind == Room::Pair) return partnerUI;
    if (roomKind != Room::Teams) return opponentUI;
    // The slots of two teams go around the board, so the partner is opposite.
    Seat* others[] = {&opponentUI, &partnerUI, &secondOpponentUI};
    int slotsAfterOwn = (slot - myId + 4) % 4; // 1 to 3
    return *others[slotsAfterOwn - 1];
}

void PrivateRoomConnecter::RoomNodeListener(const std::optional<Room>& newRoom) {
    // Cancels the retry below, because this record is newer.
    cancel("RoomNodeListener");
    if (isLeaving) return;
    // While the player is joining another room, changes of this room have to wait. If joining succeeds, this
    // lobby closes, and the changes don't matter.
    if (auto& rooms = privateModeManager(); rooms.isJoining()) {
        constexpr double RetrySeconds = 0.1;
        // Two friends may try to join each other's rooms at the same time. If the friend has come here first,
        // `hasVisitor` suppresses the error message that the friend's room no longer exists.
        int oldMemberCount = std::max(1, room.memberCount()); // at least the player
        rooms.hasVisitor = newRoom && newRoom->memberCount() > oldMemberCount;
        return later("RoomNodeListener", RetrySeconds, [this, newRoom] { RoomNodeListener(newRoom); });
    }
    if (!newRoom) return handleRoomClosed();
    room = *newRoom;
    int slot = room.slotOf(hub().getCurrentUserId());
    if (slot < 0) return rejoin(); // the server has given up the slot, because the player was away

    stop("rejoin");  // the player has a slot
    LeaveBtn.hide(); // `LeaveBtn` replaces `BackBtn` when the creator has left
    BackBtn.show();
    myId = slot;
    creatorName = room.names[0]; // the creator has the first slot
    // A match of two can't start if the friend's version of the app is too old.
    int joinerVersion = room.versions[1]; // 0 if not known
    isOpponetWrong = roomKind == Room::Duel && joinerVersion > 0 && joinerVersion < OldestVersion;
    showMembers(); // also sets `joinerName`
    bool wasComplete = isOpponetJoined;
    isOpponetJoined = room.isComplete(roomKind);
    if (chosenMatch().Creator && isOpponetJoined && !wasComplete) { // the player waits for no further friend
        RemovAll_ChallengeAgainToast();
        showToast("X_has_joined_Start_the_Game", {{"X_JoinerName", joinerName}});
    }
    isFriendInvited = !room.invited.empty();
    showMessage();
    if (room.state == Room::Started) awaitMatch();
}

void PrivateRoomConnecter::showMembers() {
    for (int slot = 0; slot < Room::slotCount(roomKind); ++slot) {
        auto index = size_t(slot);
        auto& seat = seatOf(slot);
        bool isFree = room.uids[index].empty();
        seat.BTN_invite.show(isFree && chosenMatch().Creator && find<FriendInvites>());
        seat.BTN_invite.onClick = [this, slot] { InviteFriendBtn_OnClick(slot); };
        bool isSameMember = seat.uid == room.uids[index];
        if (isSameMember) continue;
        seat.uid = room.uids[index];
        if (isFree) {
            seat.reel = Seat::Nobody; // shows an empty seat
            continue;
        }
        if (slot != myId) {
            joinerName = room.names[index];
            removeInvitation(seat.uid); // the friend has accepted it
            playClip(Clip::OpponentFound);
        }
        UserInPs player{.avatarId = room.equippedAvatars[index].empty() ? room.accountAvatars[index]
                                                                        : room.equippedAvatars[index],
                        .countryId = room.countries[index],
                        .name = room.names[index],
                        .streak = room.streaks[index]};
        if (room.frameIds[index] > 0)
            player.equippedAssets[equippedKey(AssetType::FRAME)] = room.frameIds[index];
        showMember(seat, player);
    }
}

/// Shows a member with the little data that the room contains. The member's statistics are loaded and shown a
/// moment later.
void PrivateRoomConnecter::showMember(Seat& seat, const UserInPs& player) {
    seat.SetPlayer(player);
    seat.factsShown = 0; // hides the winning streak and the win rate
    seat.level = "-1";   // not known yet
    getPublicRecord(seat.uid, {this, [&seat, uid = seat.uid, player = player](auto record) mutable {
                                   if (!record || seat.uid != uid) return;
                                   player.multiplayerStats = record->stats.multiplayerStats;
                                   player.level = record->stats.multiplayerStats.level;
                                   seat.SetPlayer(player);
                                   seat.factsShown = 2; // shows both values
                               }});
}

void PrivateRoomConnecter::showMessage() {
    bool isPair = roomKind == Room::Pair, isCreator = chosenMatch().Creator;
    weShouldStartTxt.show(isPair && isCreator);
    bool hasCreatorLeft = LeaveBtn.shown();
    roomJoinedSucessfullyTxt.show(isPair && !isCreator && !hasCreatorLeft);
    weShouldStartTxt.term(isOpponetJoined ? "your_team_is_ready" : "we_would_start_looking_for_opponent");
    bool isMatchAwaited = isPending("matchIsMissing"); // the timeout of `awaitMatch`
    if (!isOnline)
        joinMessage.term("noNetWork");
    else if (isMatchAwaited)
        joinMessage.term("Connecting_to_Game_Multiplayer");
    else if (hasCreatorLeft)
        joinMessage.term("X_Name_has_left_the_room_you_can_also_leave_by_clicking_the_LEAVE_button",
                         {{"X_Name", creatorName}});
    else if (isCreator && isOpponetJoined)
        joinMessage = ""; // a toast has announced the last member
    else if (isCreator && !isFriendInvited)
        joinMessage.term("Send_the_room_number");
    else if (isOpponetJoined)
        joinMessage.term(isPair ? "Ask_team_creator_to_start_searching_for_opponent_team"
                                : "Ask_the_creator_to_start_the_match",
                         {{"X_Name", creatorName}});
    else
        joinMessage.term("Waiting_for_the_others");
}

// --- When the player has lost their slot

void PrivateRoomConnecter::handleRoomClosed() {
    if (chosenMatch().Creator) return rejoin(); // creates the room again
    isOpponetJoined = false;                    // the room isn't complete any more
    for (auto* seat : {&partnerUI, &opponentUI, &secondOpponentUI}) {
        seat->uid.clear();
        seat->reel = Seat::Nobody;
    }
    // The creator's name isn't known if the player has never received the room's record.
    if (creatorName.empty())
        return leaveWithMessage("Either_creator_has_left_the_room_or_the_Room_ID_is_wrong_FirebaseHelper");
    BackBtn.hide();
    LeaveBtn.show();
    ownPresence().Current_Presence(ConstantsMp::PRESENCE_AT_HOME); // so that friends can challenge the player
    showMessage();
}

void PrivateRoomConnecter::rejoin() {
    if (!isRunning("rejoin")) run("rejoin", tryToRejoin());
}

Routine PrivateRoomConnecter::tryToRejoin() {
    auto& rooms = privateModeManager();
    constexpr Loading* NoIndicator = nullptr;
    // If the creator was away, the server has deleted the room. So they must create it again.
    if (chosenMatch().Creator)
        rooms.CreateBtn_OnClick(chosenMatch(), /*done=*/{});
    else
        rooms.Join(roomNumber, NoIndicator, /*onMissingCoins=*/{}, roomKind, chosenMatch().Selected_BetID);
    co_await until([&rooms] { return !rooms.isJoining(); });
    bool hasSlot = sceneManager().isLeaving(); // a player with a slot enters the lobby again
    if (!hasSlot) leaveWithMessage("Try_After_sometime");
}

void PrivateRoomConnecter::LeaveRoom() {
    if (isLeaving) return;
    isLeaving = true;
    membership.LeaveBeforeStart({this, [this] {
                                     // Deletes the player's match record. Otherwise, a match that begins at
                                     // this moment would call the player back. Nothing is paid for such a
                                     // match yet.
                                     deletePsNode();
                                     // The home screen will offer to create another room, if the player had
                                     // created this one.
                                     if (chosenMatch().Creator && roomKind == Room::Duel)
                                         Prefs::backFromShareCode = true;
                                     Prefs::IsPrivateModeJoined = false;
                                     MatchExit::openHome();
                                 }});
}

void PrivateRoomConnecter::leaveWithMessage(const char* message) {
    constexpr double ReadingSeconds = 2;
    if (isPending("loadMainmenu")) return; // another message is already visible
    isLeaving = true;
    showToast(message);
    later("loadMainmenu", ReadingSeconds, [] {
        Prefs::IsPrivateModeJoined = false;
        MatchExit::openHome();
    });
}

bool PrivateRoomConnecter::back() {
    LeaveRoom();
    return true;
}

// --- Starting the match

void PrivateRoomConnecter::StartBtn_OnClick() {
    if (!isOpponetJoined) return showToast("Opponent_did'nt_join_yet_PrivateRoomconnector_S");
    if (isOpponetWrong) return showToast("NotUpdateVersion");
    membership.readyMatch({this, [](bool isStarted) {
                               if (!isStarted) showToast("Unable_To_Start_Game_PrivateRoomconnector_S");
                           }});
}

void PrivateRoomConnecter::awaitMatch() {
    if (isPending("matchIsMissing")) return;
    later("matchIsMissing", TimeoutSeconds,
          [this] { leaveWithMessage("Unable_To_Start_Game_PrivateRoomconnector_S"); });
    showMessage();
}

void PrivateRoomConnecter::pSnodeListener(const PlayerStatus& status) {
    if (isLeaving) return;
    // In a room for a pair, two friends meet and then search for opponents together. In all other rooms, the
    // match itself begins, and there is no partner to search with.
    const UserInPs* partner = nullptr;
    // `opponentOrPartner` is the partner here, because the room belongs to a pair.
    if (roomKind == Room::Pair && status.opponentOrPartner) {
        partner = &*status.opponentOrPartner;
    } else if (roomKind == Room::Pair) { // once opponents are found, the partner is among all other players
        constexpr bool FourSeats = true;
        // The record names seats by letters. The partner's seat is opposite.
        int partnerSeat = (Seats::getPlayerId(status.ownSeat, FourSeats) + 2) % 4;
        partner = status.otherPlayers.find(Seats::getPlayerId_ToString(partnerSeat, FourSeats));
    }
    if (!partner && status.matchId.empty()) return; // neither a partner nor a match is found yet
    // The id "-1" means that there won't be a match.
    if (!partner && !status.hasMatch())
        return leaveWithMessage("Unable_To_Start_Game_PrivateRoomconnector_S");
    Prefs::IsPrivateModeJoined = false;
    destroy();
    if (partner)
        matchmaking.startTeamUpMatchMaking(*partner);
    else
        matchmaking.StartPrivateRoom(status);
}

// --- Inviting friends

void PrivateRoomConnecter::InviteFriendBtn_OnClick(int slot) {
    // In a room of two teams, a letter after the room's number names the side to which the friend is invited.
    // The creator has slot 0, and their partner slot 2.
    const char* team = "";
    if (roomKind == Room::Teams) team = slot == 2 ? "A" : "B";
    if (auto* friends = find<FriendInvites>()) friends->Show_InvitePopup(*this, room, roomNumber + team);
}

void PrivateRoomConnecter::ShareText(bool generic) {
    requestLink([this, generic](auto& link) {
        // If no link could be created, it is empty. Friends can then type the room's number.
        auto text = app().singleton<Texts>().translate("Invite_Msg_With_RoomId",
                                                       {{"RoomId", formatRoomId(roomNumber)}, {"n", "\n"}});
        CommonUtill::ShareTextInAnroid(generic, text.value_or(roomNumber) + link, "Invite");
    });
}

void PrivateRoomConnecter::requestLink(std::function<void(const std::string& link)> onLink) {
    CreateAndDisplayUnguessableShortLinkAsync(
        roomNumber, chosenMatch().Selected_BetID, chosenMatch().GameMode,
        ask<std::string>(this, {.seconds = 5, .overlay = true}, onLink));
}

void PrivateRoomConnecter::CopyToClipboard() {
    auto* device = find<DeviceActions>();
    if (device && device->copy(roomNumber))
        showToast("Copied_successfully_on_clip_board_PrivateRoomconnector_S");
}
