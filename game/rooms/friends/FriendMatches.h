#pragma once

#include "matchui/chooser/ChooserRoles.h"
#include "rooms/friends/Challenge.h"
#include "shell/home/HomeScreen.h"

/// The home screen's ways to matches with friends. It lasts for a visit.
class FriendMatches : public Object, public PrivateMatchRoads {
public:
    explicit FriendMatches(HomeScreen& home);

    // --- Begin with the choice of the variant

    void PrivateMatchBtn_OnClick() override;
    void TeamUpModeBtn_OnClick();
    /// For the friends' page: lets the player choose what to play, for which bet, and calls the friend.
    void ChallengeTo(const ChallengedFriend& buddy);

    // --- Go on from there

    void Show_RoomCreatorPanel() override;
    void ShowTeamupModeScreen() override { Show_RoomCreatorPanel(); }
    void JoinBtn_OnClick();
    /// A match at this device. Closing its choice leads back.
    void OnGoBtnClick();

private:
    void choose(int privateRoomType, Reply<> then);

    HomeScreen& home;
};
