#pragma once

#include "backend/profile/ProfileBar.h"
#include "matchui/chooser/Carousel.h"
#include "platform/Screen.h"
#include "rooms/bets/BetRoomItemUI.h"
#include "shell/home/HomeEntry.h"

/// The cities where a live match can be played, a card for each: the dearer the city, the higher the prize.
/// The one that suits the player's purse is in the middle when he comes.
class BetRoomUI : public Screen {
public:
    BetRoomUI();

    ProfileBar topBar{*this};
    Button BackBtn{*this, "BackBtn"};
    /// How many play, and the variant.
    Text vsmode{*this, "vsmode"}, variant{*this, "variant"};
    List<BetRoomItemUI> rooms{*this, "rooms"};
    CardScrollRect cardScrollRect{*this, "cardScrollRect"};
    /// The player's own striker, and the way to his others. All are alike where there is no catalogue, and
    /// there is nothing to choose then.
    Button strikerBtn{*this, "strikerBtn"};
    Prop<std::string> striker{*this, "striker"};
    /// The way to the partner's tournaments, where there is one.
    HomeEntry _kestroIcon{*this, "_kestroIcon", "icons/cup.png", "Tournament"};

private:
    void started() override;
    bool back() override;
    void LoadBetRooms(const ChosenMatch& match);
    void select(int card);
    void showStriker();
};
