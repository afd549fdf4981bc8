#pragma once

#include "backend/profile/ProfileBar.h"
#include "platform/Screen.h"
#include "rooms/bets/BetOffer.h"

/// Shows the bet rooms as a plain list. An older design than the cities in `BetRoomUI`.
class BetUI : public Screen {
public:
    BetUI();

    ProfileBar topBar{*this};
    Button BackBtn{*this, "BackBtn"};
    List<BetOffer> rooms{*this, "rooms"};
    /// Index of the bet that suits the player's coins. The list is scrolled to it at first.
    Prop<int> suited{*this, "suited"};
    /// True in the scene "Bet_Scene". Its rows all have the same size, and don't show the number of tokens.
    Prop<bool> isPlain{*this, "isPlain"};

private:
    bool back() override;
    /// Opens the shop on the home screen, at the given `ShopPanel`.
    void ShopBtn_OnClick(int shopType);
};
