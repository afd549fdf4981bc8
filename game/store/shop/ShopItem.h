#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "records/ResponseOb.h"
#include "shared/time/Countdown.h"
#include "shell/waiting/Loading.h"
#include "store/purchases/PurchaseManager.h"

/// One pack: what it brings, what it costs, and the button that buys it.
class ShopItem : public Row {
public:
    using Pack = ResponseOb::ShopDetails;

    /// `place` is where it is offered, for analytics.
    ShopItem(const Pack& pack, const char* place, bool isSale = false);

    /// The panel that a kind of pack belongs to.
    static ShopPanel panelOf(const Pack& pack);
    bool shows(const Pack& other, bool inSale) const;

    Picture shopImage{*this, "shopImage"};
    Text amount{*this, "amount"};
    /// Hidden until the store has said.
    Text price{*this, "price"};
    /// It is the limited sale's, which ends.
    Prop<bool> isSale{*this, "isSale"};
    Text timeLeft{*this, "timeLeft"};
    Button shopItemButton{*this, "shopItemButton"};
    Loading loadingIcon{*this, "loadingIcon"};
    /// Its picture is made, and stays. Who shows many makes one after the other.
    Prop<bool> drawn{*this, "drawn", true};
    /// Grows with each purchase, whose coins or gems then fly to the balance that they fill.
    Prop<int> bought{*this, "bought"};
    Prop<std::string> fills{*this, "fills"}; ///< "coins" or "gems"
    Event<> onBought;
    /// From the press until what it brings has arrived. It has to stay for so long.
    bool isBusy = false;
    Event<> onRest;

private:
    void frame() override;
    /// What it brings is counted, and flies; all else lasts for days.
    bool isCurrency() const { return panelOf(pack) <= ShopPanel::Gems; }
    void showPrice();
    void buy();
    void end(Purchase how);

    const Pack pack;
    const char* const place;
    SecondHand secondHand;
};
