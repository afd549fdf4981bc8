#include "rooms/bets/BetUI.h"

#include "platform/App.h"
#include "rooms/bets/BetEntry.h"
#include "store/shop/ShopPopup.h"

BetUI::BetUI() : Screen("BetUI", Layer::Scene) {
    BackBtn.onClick = [this] { back(); };
    leadToShop(topBar);
    auto bets = BetRooms::listed();
    for (auto& bet : bets) rooms.add(bet);
    suited = int(BetRooms::suited(bets).value_or(0));
    topBar.player.onRefresh.connect(this, [this] {
        for (auto& room : rooms) room.checkBetLock();
    });
}

bool BetUI::back() {
    BetEntry::leaveHome();
    return true;
}
