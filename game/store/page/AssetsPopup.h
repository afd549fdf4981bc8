#pragma once

#include "match/striker/StrikerQualities.h"
#include "shell/popups/PopupAnimation.h"
#include "store/page/AssetOffer.h"

/// Popup with a large view of an item, as it looks in a match or beside the player's name. It has the same
/// buttons as the item's card.
class AssetsPopup : public PopupAnimation {
public:
    AssetsPopup(int id, AssetType type, AssetOffer::Seller seller);

    AssetOffer offer;
    StrikerQualities qualities{*this};
    Text txtCategory{*this, "txtCategory"};
    /// The board, tokens and striker that the player uses. The popup shows its item together with them.
    Prop<std::string> board{*this, "board"}, tokens{*this, "tokens"}, striker{*this, "striker"};
    Button closeBtn{*this, "closeBtn"};
};
