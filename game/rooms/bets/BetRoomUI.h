#pragma once

#include "backend/profile/ProfileBar.h"
#include "matchui/chooser/Carousel.h"
#include "platform/Screen.h"
#include "rooms/bets/BetRoomItemUI.h"
#include "shell/home/HomeEntry.h"

/// Shows a card for each city in which an online match can be played. A more expensive city has a higher
/// prize. At first, the city that suits the player's coins is in the middle.
class BetRoomUI : public Screen {
public:
    BetRoomUI();

    ProfileBar topBar{*this};
    Button BackBtn{*this, "BackBtn"};
    /// The number of players and the rule variant.
    Text vsmode{*this, "vsmode"}, variant{*this, "variant"};
    List<BetRoomItemUI> rooms{*this, "rooms"};
    CardScrollRect cardScrollRect{*this, "cardScrollRect"};
    /// Shows the player's striker, and opens the choice of strikers. Hidden if there is no striker catalogue,
    /// because all strikers are then alike.
    Button strikerBtn{*this, "strikerBtn"};
    Prop<std::string> striker{*this, "striker"};
    /// Opens the tournaments that a partner company runs. Hidden if the game has no such partner.
    HomeEntry _kestroIcon{*this, "_kestroIcon", "icons/cup.png", "Tournament"};

private:
    void started() override;
    bool back() override;
    void LoadBetRooms(const ChosenMatch& match);
    void select(int card);
    void showStriker();
};
