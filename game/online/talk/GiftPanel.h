#pragma once

#include "online/talk/Gifts.h"
#include "online/talk/TalkPanel.h"
#include "platform/List.h"

class PlayerUI;

/// Lets the player choose a gift for another player of the match.
class GiftPanel : public TalkPanel {
public:
    GiftPanel();

    /// Opens the panel to choose a gift for this player.
    void show(const PlayerUI& receiver);

    struct Choice : Row {
        explicit Choice(const Gift& gift);

        Button button{*this, "button"};
        Picture picture{*this, "picture"};
        Text price{*this, "price"};
    };
    List<Choice> giftContainer{*this, "giftContainer"};
    /// The name of the player who gets the gift.
    Text receiver{*this, "receiver"};
    /// The name of the receiver's panel in the HUD.
    Prop<std::string> panel{*this, "panel"};

    /// Emitted with the chosen gift and the seat of its receiver, after the panel has closed.
    Signal<const Gift&, int> onChosen;

private:
    int seat = -1;
};
