#pragma once

#include "online/talk/Gifts.h"
#include "online/talk/TalkPanel.h"
#include "platform/List.h"

class PlayerUI;

/// The gifts to choose from, for one player of the match.
class GiftPanel : public TalkPanel {
public:
    GiftPanel();

    /// Opens it for that player.
    void show(const PlayerUI& receiver);

    struct Choice : Row {
        explicit Choice(const Gift& gift);

        Button button{*this, "button"};
        Picture picture{*this, "picture"};
        Text price{*this, "price"};
    };
    List<Choice> giftContainer{*this, "giftContainer"};
    /// Who gets it; `panel` is the name of their panel.
    Text receiver{*this, "receiver"};
    Prop<std::string> panel{*this, "panel"};

    /// The chosen one, and the seat that it is for; the panel has closed.
    Signal<const Gift&, int> onChosen;

private:
    int seat = -1;
};
