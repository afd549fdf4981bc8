#pragma once

#include "rooms/bets/BetOffer.h"

/// The card of one city. Its front leads to the table; its back tells of the city and what is played for.
class BetRoomItemUI : public BetOffer {
public:
    explicit BetRoomItemUI(const BetRooms::City& room);

    Text itemName{*this, "itemName"}, about{*this, "about"};
    /// The colours of its back, from the top to the foot.
    Prop<std::string> topColour{*this, "topColour"}, footColour{*this, "footColour"};
    /// The figures, and what they are called.
    Text betAmount{*this, "betAmount"};
    Text prizeText{*this, "prizeText", "City_Prize"}, entryText{*this, "entryText", "City_Entry"},
        tokensText{*this, "tokensText", "Tokens_of_each_colour"};
    /// What else a winner can get, and the most of it; hidden until it is known.
    Text chests{*this, "chests"}, mostChests{*this, "mostChests"};

    /// Its back is up. Each side has the button that turns it over.
    Prop<bool> isTurned{*this, "isTurned", false};
    Button chestInfoBtn{*this, "chestInfoBtn"}, infoPanel{*this, "infoPanel"};

    /// Only the card in the middle can be touched. One that leaves it shows its front again.
    void setSelected(bool on);

private:
    void turn(bool toBack);
    void showChests();

    bool isSelected = false;
};
