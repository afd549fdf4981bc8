#pragma once

#include "match/striker/StrikerQualities.h"
#include "shell/popups/PopupAnimation.h"
#include "store/page/AssetOffer.h"

/// An asset large, as it will be in a match or beside the player's name, with the same controls as its card.
class AssetsPopup : public PopupAnimation {
public:
    AssetsPopup(int id, AssetType type, AssetOffer::Place place);

    AssetOffer offer;
    StrikerQualities qualities{*this};
    Text txtCategory{*this, "txtCategory"};
    /// What it is seen with: the player's own board, tokens and striker.
    Prop<std::string> board{*this, "board"}, tokens{*this, "tokens"}, striker{*this, "striker"};
    Button closeBtn{*this, "closeBtn"};
};
