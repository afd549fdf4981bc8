#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "shared/BetRooms.h"

/// The card of one city. Its front leads to the table; its back tells of the city and what is played for.
class BetRoomItemUI : public Row {
public:
    explicit BetRoomItemUI(const BetRooms::City& city);

    const BetRoom bet;
    /// In `BetRoomItemList`.
    Prop<int> design{*this, "design"};
    Text itemName{*this, "itemName"};

    /// What is played for, with the names of the three figures.
    Text winAmount{*this, "winAmount"}, betAmount{*this, "betAmount"}, tokens{*this, "tokens"};
    Text prizeText{*this, "prizeText", "City_Prize"}, entryText{*this, "entryText", "City_Entry"},
        tokensText{*this, "tokensText", "Tokens_of_each_colour"};

    // --- The front

    /// What it costs, or how much the player is short of that.
    Text fee{*this, "fee"}, missing{*this, "missing"};
    Button betBtn{*this, "betBtn"}, chestInfoBtn{*this, "chestInfoBtn"};

    // --- The back

    Prop<bool> isTurned{*this, "isTurned", false};
    Text about{*this, "about"};
    /// What else a winner can get; hidden until it is known.
    Text chests{*this, "chests"};
    Button infoPanel{*this, "infoPanel"};

    /// Only the card in the middle can be touched. One that leaves it shows its front again.
    void setSelected(bool on);
    void checkBetLock();

private:
    void turn(bool toBack);
    void showChests();

    bool isSelected = false;
};
