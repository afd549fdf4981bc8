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
        // The player has left the lobby, so the invitations are out of date. The room may belong to a match
        // to which the player can return, so the room is deleted only if no such match is stored.
        RemovAll_ChallengeAgainToast();
        if (localStorage().getPsNodeData().empty()) removeRoomData();
    });
    // The stored room may belong to the account that was signed in before.
    afterSignIn().add(AfterSignIn::OldRoom, [](auto&) { removeRoomData(); });
}
