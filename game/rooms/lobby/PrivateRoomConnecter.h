#pragma once

#include "online/search/MatchMakerPlayerUI.h"
#include "platform/Screen.h"
#include "rooms/lobby/RoomPlace.h"
#include "shared/BetRooms.h"
#include "shared/CityProp.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/Cosmetics.h"

class MatchmakingHandler;

/// The lobby of a private room: friends see each other arrive at the table, and who made the room starts
/// their match when all are there.
///
/// It shows the sides as the versus screen does, which follows it, so that everybody keeps his place.
class PrivateRoomConnecter : public Screen {
public:
    explicit PrivateRoomConnecter(MatchmakingHandler& match);

    // --- The room

    /// What it gathers, a `Room::Kind`.
    const int type;
    /// Where it is played, as the board has it.
    CityProp city{*this, "city", BetRooms::cityOf(chosenMatch().Selected_BetID)};
    Prop<std::string> board{*this, "board", Cosmetics::boardInUse()};
    /// Its eight digits, in two groups.
    Text roomId{*this, "roomId"};
    Text headerTxt{*this, "headerTxt", "Room_number"}, GameModeText{*this, "GameModeText"},
        TXT_bet{*this, "TXT_bet"};
    /// A pair's: what it is, and what comes next for it, or for who has joined that he has.
    Text pairTxt{*this, "pairTxt", "TEAMS"}, weShouldStartTxt{*this, "weShouldStartTxt"};
    Text roomJoinedSucessfullyTxt{*this, "roomJoinedSucessfullyTxt", "team_joined_sucessfully"};
    /// What the player waits for.
    Text joinMessage{*this, "joinMessage"};

    // --- Who is in it. The seats that the room doesn't have are off.

    struct Seat : MatchMakerPlayerUI {
        using MatchMakerPlayerUI::MatchMakerPlayerUI;
        /// Calls a friend to it, where there is a list of friends.
        Button BTN_invite{*this, "BTN_invite"};
        std::string uid; ///< empty: it is free
    };
    Seat thisPlayerUI{*this, "thisPlayerUI"}, partnerUI{*this, "partnerUI"};
    Seat opponentUI{*this, "opponentUI"}, secondOpponentUI{*this, "secondOpponentUI"};
    Text freeTxt{*this, "freeTxt", "Free_seat"}, inviteTxt{*this, "inviteTxt", "Invite_a_friend"};

    // --- For who has made it

    Button startBtn{*this, "startBtn"};
    Text startTxt{*this, "startTxt", "START_Main_Menu"};
    /// All are there.
    Prop<bool> isOpponetJoined{*this, "isOpponetJoined", false};
    Button ShareBtn{*this, "ShareBtn"}, WhatsUpBtn{*this, "WhatsUpBtn"}, CopyBtn{*this, "CopyBtn"};
    /// At the social network, where there is one.
    Button FaceBookBtn{*this, "FaceBookBtn"};
    Text shareTxt{*this, "shareTxt", "Share_Main_Menu"};

    // --- The way out. A room whose creator has gone offers it in large.

    Button BackBtn{*this, "BackBtn"}, LeaveBtn{*this, "LeaveBtn"};
    Text leaveTxt{*this, "leaveTxt", "Leave_match_yes"};

private:
    bool back() override;

    void RoomNodeListener(const std::optional<Room>& now);
    void pSnodeListener(const PlayerStatus& status);
    void showMembers();
    void sitDown(Seat& seat, const UserInPs& player);
    void showMessage();
    void roomIsGone();
    /// The server has given him up, for he was away for long.
    void comeBack();
    Seat& seatOf(int slot);

    void StartBtn_OnClick();
    /// The room has started. Nobody waits for ever.
    void awaitMatch();
    void InviteFriendBtn_OnClick(int slot);
    void ShareText(bool generic);
    /// Gets an invite link; an empty one when it can't be had.
    void withLink(std::function<void(const std::string& link)> then);
    void CopyToClipboard();
    void LeaveRoom();
    void leaveBecause(const char* why);

    RoomPlace place;
    MatchmakingHandler& match;
    const std::string id;
    Room room;                           ///< as the server has told it last
    int myId;                            ///< the own slot
    std::string creatorName, joinerName; ///< who has come last
    /// Of two, the friend's game is too old for this one.
    bool isOpponetWrong = false;
    bool isFriendCalled = false, isLeaving = false, isOnline = true;
};
