#pragma once

#include "platform/List.h"
#include "records/LockedDealsData.h"
#include "shell/popups/PopupAnimation.h"
#include "shell/waiting/Loading.h"

/// One deal: what it brings, and the one button that gets it.
class LockedDealCard : public Row {
public:
    enum class State { Locked, Open, Claimed };

    explicit LockedDealCard(int number);
    void SetLockedDealCard(const DealsData& deal);

    Prop<State> state{*this, "state"};
    Text coins{*this, "coins"}, gems{*this, "gems"}, booster{*this, "booster"}, discount{*this, "discount"};
    Button dealBtn{*this, "dealBtn"};
    Text price{*this, "price"};
    /// It asks for so many videos more; 0 for another price.
    Prop<int> videos{*this, "videos"};
    Loading loading{*this, "loading"};
    /// It has been granted before the player's eyes. What it brings flies to what he has.
    Prop<bool> granted{*this, "granted"};

private:
    void AddButtonListener();

    const int number;
};

/// The three deals, of which one is open.
class LockedDealsManager : public PopupAnimation {
public:
    LockedDealsManager();

    Text title{*this, "title", "Deals"}, message{*this, "message", "Deals_message"};
    List<LockedDealCard> cards{*this, "cards"};
    Button closeBtn{*this, "closeBtn"};

private:
    void draw();
};
