#include "rooms/friends/FriendMatches.h"

#include "records/Room.h"
#include "rooms/friends/JoinRoom.h"
#include "rooms/friends/PrivateModeManager.h"
#include "rooms/friends/PrivateRoom.h"
#include "rooms/friends/SelectBid.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Toasts.h"
#include "shared/session/ChosenMatch.h"
#include "shell/queue/HomePopupQueue.h"

namespace {

template <class Popup, class... Args> void open(Args&... args) {
    homePopupQueue().ShowOverlayPopup(
        {HomePopupType::ModeSelectionPopup, [&](Object& scene) { return &scene.make<Popup>(args...); }});
}

} // namespace

FriendMatches::FriendMatches(HomeScreen& home) : home(home) {
    provide<FriendMatches>(*this);
    provide<PrivateMatchRoads>(*this);
    auto& friends = home.addWay(HomeWay::Private, "PrivateMatchBtn", "home/friends.jpg", "FRIENDS_Main_Menu");
    friends.sign = "add-friend";
    friends.onClick = [this] { PrivateMatchBtn_OnClick(); };
}

void FriendMatches::PrivateMatchBtn_OnClick() { choose(Room::Duel, {}); }

void FriendMatches::TeamUpModeBtn_OnClick() { choose(Room::Pair, {}); }

void FriendMatches::ChallengeTo(const ChallengedFriend& buddy) {
    choose(Room::Duel, {this, [buddy] { open<SelectBid>(buddy); }});
}

void FriendMatches::choose(int privateRoomType, Reply<> then) {
    if (!home.passesVersionGate()) return;
    if (!Prefs::IsPrivateActive) return showToast("Coming_Soon!");
    if (!home.passesLogin()) return;
    PrivateModeManager::choose(privateRoomType);
    home.ShowGameTypePopup(0, true, std::move(then));
}

void FriendMatches::Show_RoomCreatorPanel() {
    PrivateModeManager::choose(chosenMatch().PrivateRoomType);
    open<PrivateRoom>();
}

void FriendMatches::JoinBtn_OnClick() { open<JoinRoom>(); }

void FriendMatches::OnGoBtnClick() { home.ShowGameTypePopup(1, false); }
