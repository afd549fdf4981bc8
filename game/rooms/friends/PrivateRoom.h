#pragma once

#include "backend/profile/Balance.h"
#include "rooms/friends/BetChoice.h"
#include "shell/popups/PopupAnimation.h"

class FriendMatches;

/// Lets the player choose a bet for a match with friends, and then create a room or join one.
class PrivateRoom : public PopupAnimation {
    const ChosenMatch match;

public:
    explicit PrivateRoom(ChosenMatch match);

    Text title{*this, "title"}, mode{*this, "mode"}, size{*this, "size"};
    Button closeBtn{*this, "closeBtn"};
    /// The player's coins, and the button to buy more.
    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    Button ShopBtn{*this, "ShopBtn"};
    BetChoice bets{*this, match};

    Button createBtn{*this, "createBtn"}, joinBtn{*this, "joinBtn"};
    Text createText{*this, "createText", "Create_room"}, joinText{*this, "joinText", "Join_room"};
    /// `quickBtn` starts a match of four with any players. `goBtn` starts a match on this device.
    Button quickBtn{*this, "quickBtn"}, goBtn{*this, "goBtn"};
    Text quickText{*this, "quickText", "Quick_match"}, goText{*this, "goText", "One_device"};

private:
    void closeAndContinue(std::function<void(FriendMatches&)> nextStep);
    void CreateBtn_OnClick();
    void offerQuickMatch();
    void StartQuickMatch();

    /// The match that `quickBtn` starts, with the selected bet.
    ChosenMatch quickMatch{.GameMode = match.GameMode, .GameVsType = GameVSTypeEnum::VS2};
};
