#include "rooms/friends/PrivateRoom.h"

#include "matchui/chooser/ChooseModePopUp.h"
#include "records/Room.h"
#include "rooms/friends/FriendMatches.h"
#include "rooms/friends/PrivateModeManager.h"
#include "shared/CommonUtill.h"
#include "shared/GameTerms.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/ChosenMatch.h"
#include "shell/SceneManager.h"

PrivateRoom::PrivateRoom() : PopupAnimation("PrivateRoom") {
    auto& chosen = chosenMatch();
    title.term(chosen.PrivateRoomType == Room::Pair ? "2vs2" : "PLAY_WITH_FRIENDS_PrivateRoom");
    mode.term(termOf(chosen.GameMode));
    size = chosen.PrivateRoomType == Room::Teams ? "2 x 2" : "1 x 1";
    size.show(chosen.PrivateRoomType != Room::Pair);
    for (auto* button : {&createBtn, &quickBtn}) button->interactable = bets.chosen() != nullptr;
    pairBtn.show(chosen.PrivateRoomType == Room::Teams && Prefs::IsTeamUPActive && find<LiveMatchTimers>());
    quickBtn.show(chosen.PrivateRoomType != Room::Duel);

    createBtn.onClick = [this] { CreateBtn_OnClick(); };
    joinBtn.onClick = [this] { goOn(&FriendMatches::JoinBtn_OnClick); };
    pairBtn.onClick = [this] { goOn(&FriendMatches::TeamUpModeBtn_OnClick); };
    quickBtn.onClick = [this] { StartQuickMatch(); };
    goBtn.onClick = [this] { goOn(&FriendMatches::OnGoBtnClick); };
    closeBtn.onClick = [this] { ClosePopup(); };
}

void PrivateRoom::goOn(void (FriendMatches::*way)()) {
    HideAnim([way] {
        if (auto* matches = find<FriendMatches>()) (matches->*way)();
    });
}

void PrivateRoom::CreateBtn_OnClick() {
    privateModeManager().CreateBtn_OnClick(CommonUtill::generateRoomId(), bets.chosen()->i, "", {},
                                           chosenMatch().PrivateRoomType);
}

void PrivateRoom::StartQuickMatch() {
    auto& chosen = chosenMatch();
    if (!ChooseModePopUp::isOpen(chosen.GameMode) ||
        !canPay(ShopRedirection::Currency::Coins, bets.chosen()->a))
        return;
    Prefs::Selected_BetID = bets.chosen()->i;
    chosen.GameType = GameTypeEnum::MULTIPLAYER;
    chosen.PrivateRoomType = 0;
    chosen.PrivateRoom = false;
    chosen.GameVsType = GameVSTypeEnum::VS2;
    sceneManager().GoToOnlineMatch();
}
