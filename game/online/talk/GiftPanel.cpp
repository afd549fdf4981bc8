#include "online/talk/GiftPanel.h"

#include "matchui/hud/PlayerUI.h"
#include "shared/Formatter.h"

GiftPanel::Choice::Choice(const Gift& gift) {
    picture.source = gift.picture();
    price = Formatter::AbbreviateNumber(gift.price());
}

GiftPanel::GiftPanel() : TalkPanel("GiftPanel") {
    for (auto& gift : Gift::all)
        giftContainer.add(gift).button.onClick = [this, &gift] {
            hide();
            onChosen(gift, seat);
        };
}

void GiftPanel::show(const PlayerUI& player) {
    seat = player.playerIndex;
    receiver = player.nameTxt.text();
    panel = player.name();
    Node::show();
}
