#include "rooms/friends/FriendMatches.h"

#include "backend/config/RemoteConfigManager.h"
#include "records/Room.h"
#include "rooms/friends/JoinRoom.h"
#include "rooms/friends/PrivateModeManager.h"
#include "rooms/friends/PrivateRoom.h"
#include "rooms/friends/SelectBid.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/services/Ads.h"
#include "shared/services/Toasts.h"
#include "shell/queue/HomePopupQueue.h"

namespace {

template <class Popup, class... Args> void open(const Args&... args) {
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
    auto& pair = home.addWay(HomeWay::TeamUp, "TeamUpModeBtn", "home/teams.jpg", "2vs2");
    pair.sign = "team";
    pair.onClick = [this] { TeamUpModeBtn_OnClick(); };
    pair.note.term("Coming_Soon!");
    auto tell = [&pair] { pair.note.show(!Prefs::IsTeamUPActive); };
    tell();
    if (auto* config = find<RemoteConfigManager>()) config->onCopied.connect(this, tell);
}

void FriendMatches::PrivateMatchBtn_OnClick() { choose(Room::Duel, {}); }

void FriendMatches::TeamUpModeBtn_OnClick() { choose(Room::Pair, {}); }

void FriendMatches::ChallengeTo(const ChallengedFriend& buddy) {
    choose(Room::Duel, {this, [buddy](const ChosenMatch& match) { open<SelectBid>(buddy, match); }});
}

void FriendMatches::choose(int privateRoomType, Reply<ChosenMatch> then) {
    if (!home.passesVersionGate()) return;
    if (privateRoomType == Room::Pair) {
        if (!Prefs::IsTeamUPActive) return showToast("teamup_mode_coming soon");
    } else if (!Prefs::IsPrivateActive) {
        return showToast("Coming_Soon!");
    }
    if (!home.passesLogin()) return;
    home.ShowGameTypePopup(PrivateModeManager::matchIn(privateRoomType), std::move(then));
}

void FriendMatches::Show_RoomCreatorPanel(const ChosenMatch& match) { open<PrivateRoom>(match); }

void FriendMatches::JoinBtn_OnClick(int privateRoomType) { open<JoinRoom>(privateRoomType); }

void FriendMatches::OnGoBtnClick(const ChosenMatch& match) {
    if (auto* ads = find<Ads>()) ads->request(InterstitialAd::Local);
    home.ShowGameTypePopup({.GameType = GameTypeEnum::LOCAL}, {}, match);
}
