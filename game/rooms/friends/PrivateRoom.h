#pragma once

#include "backend/profile/Balance.h"
#include "rooms/friends/BetChoice.h"
#include "shell/popups/PopupAnimation.h"

class FriendMatches;

/// The popup to play with friends, a match that is chosen but for its bet: it makes a room for a bet,
/// or leads to a friend's. A pair that looks for two opponents meets by it too.
class PrivateRoom : public PopupAnimation {
    const ChosenMatch match;

public:
    explicit PrivateRoom(ChosenMatch match);

    Text title{*this, "title"}, mode{*this, "mode"}, size{*this, "size"};
    Button closeBtn{*this, "closeBtn"};
    /// What there is to bet, and the shop for more.
    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    Button ShopBtn{*this, "ShopBtn"};
    BetChoice bets{*this, match};

    Button createBtn{*this, "createBtn"}, joinBtn{*this, "joinBtn"};
    Text createText{*this, "createText", "Create_room"}, joinText{*this, "joinText", "Join_room"};
    /// Four seats, against anybody; and a match at this device.
    Button quickBtn{*this, "quickBtn"}, goBtn{*this, "goBtn"};
    Text quickText{*this, "quickText", "Quick_match"}, goText{*this, "goText", "One_device"};

private:
    void goOn(std::function<void(FriendMatches&)> way);
    void CreateBtn_OnClick();
    void offerQuickMatch();
    void StartQuickMatch();

    /// For the chosen bet.
    ChosenMatch quickMatch{.GameMode = match.GameMode, .GameVsType = GameVSTypeEnum::VS2};
};
