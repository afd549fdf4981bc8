#include "rooms/friends/PrivateRoom.h"

#include "matchui/chooser/ChooseModePopUp.h"
#include "records/Room.h"
#include "rooms/friends/FriendMatches.h"
#include "rooms/friends/PrivateModeManager.h"
#include "shared/GameTerms.h"
#include "shared/services/ShopRedirection.h"
#include "shell/SceneManager.h"
#include "store/shop/ShopPopup.h"

#include <algorithm>

PrivateRoom::PrivateRoom(ChosenMatch chosen) : PopupAnimation("PrivateRoom"), match(std::move(chosen)) {
    int kind = match.PrivateRoomType;
    title.term(kind == Room::Pair ? "2vs2" : "PLAY_WITH_FRIENDS_PrivateRoom");
    mode.term(termOf(match.GameMode));
    size = kind == Room::Teams ? "2 x 2" : "1 x 1";
    size.show(kind != Room::Pair);
    createBtn.interactable = bets.chosen() != nullptr;
    bets.cardScrollRect.selectedCardIndex.onChange.connect(this, [this](int) { offerQuickMatch(); });
    offerQuickMatch();

    createBtn.onClick = [this] { CreateBtn_OnClick(); };
    joinBtn.onClick = [this, kind] { goOn([kind](auto& matches) { matches.JoinBtn_OnClick(kind); }); };
    quickBtn.onClick = [this] { StartQuickMatch(); };
    goBtn.onClick = [this] { goOn([match = match](auto& matches) { matches.OnGoBtnClick(match); }); };
    closeBtn.onClick = [this] { ClosePopup(); };
    ShopBtn.onClick = [] { openShop(ShopPanel::Coins); };
}

void PrivateRoom::goOn(std::function<void(FriendMatches&)> way) {
    HideAnim([way = std::move(way)] {
        if (auto* matches = find<FriendMatches>()) way(*matches);
    });
}

void PrivateRoom::CreateBtn_OnClick() { privateModeManager().CreateBtn_OnClick(bets.inNewRoom(match), {}); }

/// Enables the quick match only if a city has this bet, because opponents are searched for only in the
/// cities.
void PrivateRoom::offerQuickMatch() {
    auto* bet = bets.chosen();
    quickMatch.Selected_BetID = bet ? bet->id : 0;
    quickBtn.interactable = std::ranges::any_of(
        BetRooms::cities(quickMatch), [&](auto& city) { return city.bet.id == quickMatch.Selected_BetID; });
}

void PrivateRoom::StartQuickMatch() {
    quickMatch.Fee = bets.chosen()->fee;
    if (ChooseModePopUp::isOpen(quickMatch) && canPayFee(quickMatch.Fee)) sceneManager().begin(quickMatch);
}
