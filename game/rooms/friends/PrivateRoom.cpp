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
    mode.term(variantTerm(match.GameMode));
    size = kind == Room::Teams ? "2 x 2" : "1 x 1";
    size.show(kind != Room::Pair);
    // Without a bet, no room can be created.
    createBtn.interactable = bets.selectedBet() != nullptr;
    bets.cardScrollRect.selectedCardIndex.onChange.connect(this, [this](int) { offerQuickMatch(); });
    offerQuickMatch();

    createBtn.onClick = [this] { CreateBtn_OnClick(); };
    joinBtn.onClick = [this, kind] {
        closeAndContinue([kind](auto& matches) { matches.JoinBtn_OnClick(kind); });
    };
    quickBtn.onClick = [this] { StartQuickMatch(); };
    // Starts a match on this device instead.
    goBtn.onClick = [this] {
        closeAndContinue([match = match](auto& matches) { matches.OnGoBtnClick(match); });
    };
    closeBtn.onClick = [this] { ClosePopup(); };
    ShopBtn.onClick = [] { openShop(ShopPanel::Coins); };
}

void PrivateRoom::closeAndContinue(std::function<void(FriendMatches&)> nextStep) {
    HideAnim([nextStep = std::move(nextStep)] {
        if (auto* matches = find<FriendMatches>()) nextStep(*matches);
    });
}

void PrivateRoom::CreateBtn_OnClick() {
    privateModeManager().CreateBtn_OnClick(bets.withNewRoom(match), /*done=*/{});
}

/// Enables the quick match only if the selected bet belongs to a city. A city is where players meet random
/// opponents, for a fixed entry fee.
void PrivateRoom::offerQuickMatch() {
    auto* bet = bets.selectedBet();
    quickMatch.Selected_BetID = bet ? bet->id : 0;
    quickBtn.interactable = std::ranges::any_of(
        BetRooms::cities(quickMatch), [&](auto& city) { return city.bet.id == quickMatch.Selected_BetID; });
}

void PrivateRoom::StartQuickMatch() {
    quickMatch.Fee = bets.selectedBet()->fee;
    if (ChooseModePopUp::checkAvailable(quickMatch) && requireFee(quickMatch.Fee))
        sceneManager().startMatch(quickMatch);
}
