#include "rooms/friends/PrivateRoom.h"

#include "matchui/chooser/ChooseModePopUp.h"
#include "records/Room.h"
#include "rooms/friends/FriendMatches.h"
#include "rooms/friends/PrivateModeManager.h"
#include "shared/GameTerms.h"
#include "shared/services/ShopRedirection.h"
#include "shell/SceneManager.h"
#include "store/shop/ShopPopup.h"

PrivateRoom::PrivateRoom(ChosenMatch chosen) : PopupAnimation("PrivateRoom"), match(std::move(chosen)) {
    int kind = match.PrivateRoomType;
    title.term(kind == Room::Pair ? "2vs2" : "PLAY_WITH_FRIENDS_PrivateRoom");
    mode.term(termOf(match.GameMode));
    size = kind == Room::Teams ? "2 vs 2" : "1 vs 1";
    size.show(kind != Room::Pair);
    for (auto* button : {&createBtn, &quickBtn}) button->interactable = bets.chosen() != nullptr;
    quickBtn.show(kind == Room::Pair); // others look for what is played in the cities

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

void PrivateRoom::StartQuickMatch() {
    if (!ChooseModePopUp::isOpen(match) || !canPayFee(bets.chosen()->a)) return;
    sceneManager().begin(
        {.GameMode = match.GameMode, .GameVsType = GameVSTypeEnum::VS2, .Selected_BetID = bets.chosen()->i});
}
