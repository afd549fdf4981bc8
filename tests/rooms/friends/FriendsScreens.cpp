#include "app/ScreenRows.h"
#include "records/Room.h"
#include "rooms/friends/JoinRoom.h"
#include "rooms/friends/PrivateModeManager.h"
#include "rooms/friends/PrivateRoom.h"
#include "rooms/friends/SelectBid.h"
#include "rooms/friends/UseOldRoom.h"
#include "shared/prefs/RoomPrefs.h"

namespace {

const ChallengedFriend Friend{"ravi", "Sunnymorgan12345"};
constexpr int HighestBet = 7; ///< index of the card with the longest texts

const ScreenRows friendsScreens{
    {"PrivateRoom",
     [] {
         app()
             .make<PrivateRoom>(PrivateModeManager::matchSettings(Room::Teams))
             .bets.cardScrollRect.DirectSelectCard(HighestBet);
     }},
    {"PrivateRoom/Pair", [] { app().make<PrivateRoom>(PrivateModeManager::matchSettings(Room::Pair)); }},
    {"JoinRoom", [] { app().make<JoinRoom>().roomIdField.text = "1234567"; }},
    {"SelectBid",
     [] {
         app()
             .make<SelectBid>(Friend, PrivateModeManager::matchSettings(Room::Duel))
             .bets.cardScrollRect.DirectSelectCard(HighestBet);
     }},
    {"UseOldRoom",
     [] {
         Prefs::OldRoom = "12345678,17"; // the room's number and the id of its bet
         app().make<UseOldRoom>(Friend, ChosenMatch{.Selected_BetID = 6, .RoomId = "87654321"});
     }},
};

} // namespace
