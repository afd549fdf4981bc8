#pragma once

#include "online/search/MatchMakerPlayerUI.h"
#include "platform/Screen.h"
#include "rooms/lobby/RoomMembership.h"
#include "shared/BetRooms.h"
#include "shared/CityProp.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/Cosmetics.h"

class MatchmakingHandler;

/// The lobby of a private room. Its members see each other arrive, and the player who created the room starts
/// the match when all have come.
///
/// It has the same layout as the versus screen that follows, so that each player stays in the same place.
class PrivateRoomConnecter : public Screen {
public:
    explicit PrivateRoomConnecter(MatchmakingHandler& match);

    // --- The room

    /// The kind of the room, a `Room::Kind`.
    const int roomKind;
    /// The city in which the match will be played. It determines the appearance of the table.
    CityProp city{*this, "city", BetRooms::cityOf(chosenMatch().Selected_BetID)};
    Prop<std::string> board{*this, "board", Cosmetics::boardInUse()};
    /// The room's number: eight digits in two groups.
    Text roomId{*this, "roomId"};
    Text headerTxt{*this, "headerTxt", "Room_number"}, GameModeText{*this, "GameModeText"},
        TXT_bet{*this, "TXT_bet"};
    /// Texts that are shown only in a room where two friends form a pair.
    Text pairTxt{*this, "pairTxt", "TEAMS"}, weShouldStartTxt{*this, "weShouldStartTxt"};
    Text roomJoinedSucessfullyTxt{*this, "roomJoinedSucessfullyTxt", "team_joined_sucessfully"};
    /// Tells the player what they are waiting for.
    Text joinMessage{*this, "joinMessage"};

    // --- The members. Seats that the room doesn't have are hidden.

    struct Seat : MatchMakerPlayerUI {
        using MatchMakerPlayerUI::MatchMakerPlayerUI;
        /// Invites a friend to this seat. Visible for the creator of the room while the seat is free, if the
        /// app has a list of friends.
        Button BTN_invite{*this, "BTN_invite"};
        std::string uid; ///< empty for a free seat
    };
    Seat thisPlayerUI{*this, "thisPlayerUI"}, partnerUI{*this, "partnerUI"};
    Seat opponentUI{*this, "opponentUI"}, secondOpponentUI{*this, "secondOpponentUI"};
    Text freeTxt{*this, "freeTxt", "Free_seat"}, inviteTxt{*this, "inviteTxt", "Invite_a_friend"};

    // --- For the creator of the room

    Button startBtn{*this, "startBtn"};
    Text startTxt{*this, "startTxt", "START_Main_Menu"};
    /// True when all seats of the room are taken.
    Prop<bool> isOpponetJoined{*this, "isOpponetJoined", false};
    Button ShareBtn{*this, "ShareBtn"}, WhatsUpBtn{*this, "WhatsUpBtn"}, CopyBtn{*this, "CopyBtn"};
    /// Shares the room on the social network. Hidden if no social network is available.
    Button FaceBookBtn{*this, "FaceBookBtn"};
    Text shareTxt{*this, "shareTxt", "Share_Main_Menu"};

    // --- Leaving. `LeaveBtn` is a large button that appears when the creator has left.

    Button BackBtn{*this, "BackBtn"}, LeaveBtn{*this, "LeaveBtn"};
    Text leaveTxt{*this, "leaveTxt", "Leave_match_yes"};

private:
    void started() override;
    bool back() override;

    void RoomNodeListener(const std::optional<Room>& newRoom);
    void pSnodeListener(const PlayerStatus& status);
    void showMembers();
    void showMember(Seat& seat, const UserInPs& player);
    void showMessage();
    void handleRoomClosed();
    /// Tries to get the player's slot in the room back. The server has given the slot up because the player
    /// was away for long.
    void rejoin();
    Routine tryToRejoin();
    Seat& seatOf(int slot);

    void StartBtn_OnClick();
    /// Closes the lobby if the started match doesn't appear within some seconds.
    void awaitMatch();
    void InviteFriendBtn_OnClick(int slot);
    void ShareText(bool generic);
    /// Requests an invite link. The link is empty if the request fails.
    void requestLink(std::function<void(const std::string& link)> onLink);
    void CopyToClipboard();
    void LeaveRoom();
    void leaveWithMessage(const char* message);

    RoomMembership membership;
    MatchmakingHandler& matchmaking;
    const std::string roomNumber;
    Room room;                           ///< as last received from the server
    int myId;                            ///< slot of the local player
    std::string creatorName, joinerName; ///< name of the member who joined last
    /// True if a match of two can't start because the friend's version of the game is too old.
    bool isOpponetWrong = false;
    bool isFriendInvited = false, isLeaving = false, isOnline = true;
};
