#pragma once

#include "platform/List.h"
#include "records/LockedDealsData.h"
#include "shell/popups/PopupAnimation.h"
#include "shell/waiting/Loading.h"

/// A card for one deal, a special offer. Shows its rewards, and has a button to get them.
class LockedDealCard : public Row {
public:
    enum class State { Locked, Open, Claimed };

    explicit LockedDealCard(int number);
    void SetLockedDealCard(const DealsData& deal);

    Prop<State> state{*this, "state"};
    Text coins{*this, "coins"}, gems{*this, "gems"}, booster{*this, "booster"}, discount{*this, "discount"};
    Button dealBtn{*this, "dealBtn"};
    Text price{*this, "price"};
    /// Number of videos that the player still has to watch for the deal. 0 if the deal is free or costs
    /// money.
    Prop<int> videos{*this, "videos"};
    Loading loading{*this, "loading"};
    /// True if the deal was granted while the card was visible. QML then animates its rewards.
    Prop<bool> granted{*this, "granted"};

private:
    void AddButtonListener();

    const int number;
};

/// Popup with three special offers, called deals. Each deal is locked until the player has got the deal
/// before it.
class LockedDealsManager : public PopupAnimation {
public:
    LockedDealsManager();

    Text title{*this, "title", "Deals"}, message{*this, "message", "Deals_message"};
    List<LockedDealCard> cards{*this, "cards"};
    Button closeBtn{*this, "closeBtn"};

private:
    void draw();
};
