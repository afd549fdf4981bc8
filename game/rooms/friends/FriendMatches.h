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
    /// With one friend against two others, who are looked for.
    void TeamUpModeBtn_OnClick();
    /// For the friends' page: lets the player choose what to play, for which bet, and calls the friend.
    void ChallengeTo(const ChallengedFriend& buddy);

    // --- Go on from there

    void Show_RoomCreatorPanel(const ChosenMatch& match) override;
    void ShowTeamupModeScreen(const ChosenMatch& match) override { Show_RoomCreatorPanel(match); }
    /// Into a friend's room, which is looked for first among those of that kind.
    void JoinBtn_OnClick(int privateRoomType);
    /// A match at this device instead. Closing its choice leads back.
    void OnGoBtnClick(const ChosenMatch& match);

private:
    void choose(int privateRoomType, Reply<ChosenMatch> then);

    HomeScreen& home;
};
