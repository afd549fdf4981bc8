#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "records/ResponseOb.h"
#include "shared/time/Countdown.h"
#include "shell/waiting/Loading.h"
#include "store/purchases/PurchaseManager.h"

/// A pack in the shop: its contents, its price, and the button that buys it.
class ShopItem : public Row {
public:
    using Pack = ResponseOb::ShopDetails;

    /// `placement` says where the pack is offered, for analytics.
    ShopItem(const Pack& pack, const char* placement, bool isSale = false);

    /// Returns the panel that sells this kind of pack.
    static ShopPanel panelOf(const Pack& pack);
    bool isSamePack(const Pack& other, bool inSale) const;

    Picture shopImage{*this, "shopImage"};
    Text amount{*this, "amount"};
    /// Hidden until the app store has sent the price.
    Text price{*this, "price"};
    /// True if the pack belongs to the limited sale. Then the time left is shown.
    Prop<bool> isSale{*this, "isSale"};
    Text timeLeft{*this, "timeLeft"};
    Button shopItemButton{*this, "shopItemButton"};
    Loading loadingIcon{*this, "loadingIcon"};
    /// False if QML must not create the pack's picture yet. `ShopUI` allows only one new picture in each
    /// frame, so that no frame takes too long.
    Prop<bool> drawn{*this, "drawn", true};
    /// Increased with each purchase. QML then shows coins or gems that fly to the player's balance.
    Prop<int> bought{*this, "bought"};
    Prop<std::string> fills{*this, "fills"}; ///< "coins" or "gems"
    Event<> onBought;
    /// True from the tap on the button until the purchase and its animation are over. The item must not be
    /// removed from the shop during this time.
    bool isBusy = false;
    Event<> onIdle;

private:
    void frame() override;
    /// True for coins and gems, which are counted and animated. All other packs are valid for a number of
    /// days.
    bool isCurrency() const { return panelOf(pack) == ShopPanel::Coins || panelOf(pack) == ShopPanel::Gems; }
    void showPrice();
    void buy();
    void finishPurchase(PurchaseResult result);

    const Pack pack;
    const char* const placement;
    SecondHand secondHand;
};
