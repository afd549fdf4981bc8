#pragma once

#include "matchui/chooser/ChooserRoles.h"
#include "rooms/friends/Challenge.h"
#include "shell/home/HomeScreen.h"

/// Adds the buttons for matches with friends to the home screen, and opens their popups. It exists as long as
/// the home screen is open.
class FriendMatches : public Object, public PrivateMatchScreens {
public:
    explicit FriendMatches(HomeScreen& home);

    // --- Called first: let the player choose the variant

    void PrivateMatchBtn_OnClick() override;
    /// Starts a match of two friends against two opponents, who are searched for.
    void TeamUpModeBtn_OnClick();
    /// Lets the player choose the variant and the bet, and then invites the friend. Used by the friends page.
    void ChallengeTo(const ChallengedFriend& buddy);

    // --- Called when the variant is chosen

    void Show_RoomCreatorPanel(const ChosenMatch& match) override;
    void ShowTeamupModeScreen(const ChosenMatch& match) override { Show_RoomCreatorPanel(match); }
    /// Opens a popup in which the player types the number of a friend's room. `privateRoomType` is the
    /// expected kind of room.
    void JoinBtn_OnClick(int privateRoomType);
    /// Opens the popup for a match on one device. `match` is the private match that the player was setting
    /// up. They return to its settings if they close the popup.
    void OnGoBtnClick(const ChosenMatch& match);

private:
    void chooseVariant(int privateRoomType, Reply<ChosenMatch> onChosen);

    HomeScreen& home;
};
