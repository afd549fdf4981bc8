#pragma once

#include "backend/profile/ProfileBar.h"
#include "platform/Screen.h"
#include "rooms/bets/BetOffer.h"

/// The bet rooms as a plain list, the older sister of the cities.
class BetUI : public Screen {
public:
    BetUI();

    ProfileBar topBar{*this};
    Button BackBtn{*this, "BackBtn"};
    List<BetOffer> rooms{*this, "rooms"};
    /// The one that suits the player's purse, which is in sight when he comes.
    Prop<int> suited{*this, "suited"};
    /// So they are in "Bet_Scene": all alike, none larger than the others or in its city's colour.
    Prop<bool> isPlain{*this, "isPlain"};

private:
    bool back() override;
    /// To the shop's page of home.
    void ShopBtn_OnClick(int shopType);
};
