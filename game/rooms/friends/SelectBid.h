#pragma once

#include "rooms/friends/BetChoice.h"
#include "rooms/friends/Challenge.h"
#include "shell/popups/PopupAnimation.h"

/// Asks for the bet of a challenge to a friend. The other settings of the match are already chosen.
class SelectBid : public PopupAnimation {
    const ChosenMatch match;

public:
    SelectBid(const ChallengedFriend& buddy, ChosenMatch match);

    Text title{*this, "title"};
    Button closeBtn{*this, "closeBtn"};
    BetChoice bets{*this, match};
    Button playBtn{*this, "playBtn"};
    Text playText{*this, "playText", "Challenge_now"};

private:
    void PlayBtn_OnClick();

    const ChallengedFriend buddy;
};
