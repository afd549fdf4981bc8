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

/// Opens a popup with these arguments on the current screen.
template <class Popup, class... Args> void open(const Args&... args) {
    homePopupQueue().ShowOverlayPopup(
        {HomePopupType::ModeSelectionPopup, [&](Object& scene) { return &scene.make<Popup>(args...); }});
}

} // namespace

FriendMatches::FriendMatches(HomeScreen& home) : home(home) {
    // Other objects get this one with `find<FriendMatches>()` or `find<PrivateMatchScreens>()`.
    provide<FriendMatches>(*this);
    provide<PrivateMatchScreens>(*this);
    // Adds a large button to the home screen. The texts are its object name, its picture and its title.
    auto& friendsButton =
        home.addMode(HomeMode::Private, "PrivateMatchBtn", "home/friends.jpg", "FRIENDS_Main_Menu");
    friendsButton.sign = "add-friend"; // a symbol on the button
    friendsButton.onClick = [this] { PrivateMatchBtn_OnClick(); };
    auto& teamsButton = home.addMode(HomeMode::TeamUp, "TeamUpModeBtn", "home/teams.jpg", "2vs2");
    teamsButton.sign = "team";
    teamsButton.onClick = [this] { TeamUpModeBtn_OnClick(); };
    teamsButton.note.term("Coming_Soon!");
    auto showNote = [&teamsButton] { teamsButton.note.show(!Prefs::IsTeamUPActive); };
    showNote();
    if (auto* config = find<RemoteConfigManager>()) config->onCopied.connect(this, showNote);
}

void FriendMatches::PrivateMatchBtn_OnClick() { chooseVariant(Room::Duel, {}); }

void FriendMatches::TeamUpModeBtn_OnClick() { chooseVariant(Room::Pair, {}); }

void FriendMatches::ChallengeTo(const ChallengedFriend& buddy) {
    chooseVariant(Room::Duel, {this, [buddy](const ChosenMatch& match) { open<SelectBid>(buddy, match); }});
}

void FriendMatches::chooseVariant(int privateRoomType, Reply<ChosenMatch> onChosen) {
    if (!home.checkAppVersion()) return;
    if (privateRoomType == Room::Pair) {
        if (!Prefs::IsTeamUPActive) return showToast("teamup_mode_coming soon");
    } else if (!Prefs::IsPrivateActive) {
        return showToast("Coming_Soon!");
    }
    if (!home.checkLogin()) return;
    home.ShowGameTypePopup(PrivateModeManager::matchSettings(privateRoomType), std::move(onChosen));
}

void FriendMatches::Show_RoomCreatorPanel(const ChosenMatch& match) { open<PrivateRoom>(match); }

void FriendMatches::JoinBtn_OnClick(int privateRoomType) { open<JoinRoom>(privateRoomType); }

void FriendMatches::OnGoBtnClick(const ChosenMatch& match) {
    if (auto* ads = find<Ads>()) ads->request(InterstitialAd::Local);
    home.ShowGameTypePopup({.GameType = GameTypeEnum::LOCAL}, {}, match);
}
