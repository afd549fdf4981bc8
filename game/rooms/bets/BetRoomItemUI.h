#pragma once

#include "rooms/bets/BetOffer.h"

/// The card of a city. The front starts the search for a match there. The back describes the city, its fee
/// and its prizes.
class BetRoomItemUI : public BetOffer {
public:
    explicit BetRoomItemUI(const BetRooms::City& room);

    Text itemName{*this, "itemName"}, about{*this, "about"};
    /// The colours of the card's back, at its top and at its foot.
    Prop<std::string> topColour{*this, "topColour"}, footColour{*this, "footColour"};
    /// The amount of the entry fee.
    Text betAmount{*this, "betAmount"};
    Text prizeText{*this, "prizeText", "City_Prize"}, entryText{*this, "entryText", "City_Entry"},
        tokensText{*this, "tokensText", "Tokens_of_each_colour"};
    /// The kinds of chests that a winner can get in this city, and the maximum number of chests for one win.
    /// Hidden while they aren't known.
    Text chests{*this, "chests"}, mostChests{*this, "mostChests"};

    /// True while the back of the card is visible. Each side has a button that turns the card over.
    Prop<bool> isTurned{*this, "isTurned", false};
    Button chestInfoBtn{*this, "chestInfoBtn"}, infoPanel{*this, "infoPanel"};

    /// Only the selected card in the middle can be touched. A card that is no longer selected shows its front
    /// again.
    void setSelected(bool on);

private:
    void flip(bool showsBack);
    void showChests();

    bool isSelected = false;
};
