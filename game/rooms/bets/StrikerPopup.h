#pragma once

#include "match/striker/StrikerQualities.h"
#include "shell/popups/PopupAnimation.h"

/// Shows the strikers that the player owns, and how each of them plays. A tap chooses a striker and closes
/// the popup.
class StrikerPopup : public PopupAnimation {
public:
    StrikerPopup();

    /// Returns the striker that the player has chosen, or the default striker.
    static int equippedStriker();

    /// A striker that the player owns.
    struct OwnedStriker : Row {
        explicit OwnedStriker(int id);
        const int id;
        Prop<std::string> look{*this, "look"};
        Prop<bool> inUse{*this, "inUse"};
        StrikerQualities qualities{*this};
        Button card{*this, "card"};
    };

    Text title{*this, "title", "asset_strikers"};
    List<OwnedStriker> strikers{*this, "strikers"};
    /// The striker that is in use.
    Text strikerName{*this, "strikerName"};
    Prop<std::string> look{*this, "look"};
    StrikerQualities qualities{*this};
    /// Tells a player who has only the default striker how to get others.
    Text more{*this, "more", "more_strikers"};
    Button closeBtn{*this, "closeBtn"};

private:
    void equip(int id);
    void refresh();
};
