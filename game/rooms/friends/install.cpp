#include "backend/hub/RoomRecords.h"
#include "rooms/friends/Challenge.h"
#include "rooms/friends/FriendMatches.h"
#include "rooms/friends/PrivateModeManager.h"
#include "shared/Ranks.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/LocalStorage.h"

namespace {

/// Opens the choice of bets again after the player has left a room that they had created. They may want
/// another bet or room for the same match.
void offerNextRoom(HomeScreen&) {
    if (!Prefs::backFromShareCode) return;
    Prefs::backFromShareCode = false;
    find<FriendMatches>()->Show_RoomCreatorPanel(chosenMatch());
}

} // namespace

void installFriendsRooms(App& app) {
    app.make<PrivateModeManager>();
    homeBuild().add(HomeBuild::PrivateRooms,
                    [](HomeScreen& home) { home.lifetimeOwner().make<FriendMatches>(home); });
    homeStart().add(HomeStart::BackFromRoom, offerNextRoom);
    homeStart().add(HomeStart::OldRoom, [](HomeScreen&) {
        RemovAll_ChallengeAgainToast();
        if (localStorage().getPsNodeData().empty()) removeRoomData();
    });
    afterSignIn().add(AfterSignIn::OldRoom, [](auto&) { removeRoomData(); });
}
