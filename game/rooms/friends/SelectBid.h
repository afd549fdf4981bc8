#pragma once

#include "rooms/friends/BetChoice.h"
#include "rooms/friends/Challenge.h"
#include "shell/popups/PopupAnimation.h"

/// Asks for which bet a friend is challenged, in the variant and the size that are chosen.
class SelectBid : public PopupAnimation {
public:
    explicit SelectBid(const ChallengedFriend& buddy);

    Text title{*this, "title"};
    Button closeBtn{*this, "closeBtn"};
    BetChoice bets{*this};
    Button playBtn{*this, "playBtn"};
    Text playText{*this, "playText", "Challenge_now"};

private:
    void PlayBtn_OnClick();

    const ChallengedFriend buddy;
};
