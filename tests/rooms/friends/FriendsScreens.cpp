#include "app/ScreenRows.h"
#include "records/Room.h"
#include "rooms/friends/JoinRoom.h"
#include "rooms/friends/PrivateRoom.h"
#include "rooms/friends/SelectBid.h"
#include "rooms/friends/UseOldRoom.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/ChosenMatch.h"

namespace {

const ChallengedFriend Friend{"ravi", "Wonderwoman12345"};

void choose(int privateRoomType) {
    auto& chosen = chosenMatch();
    chosen.GameType = GameTypeEnum::PRIVATE;
    chosen.GameVsType = privateRoomType == Room::Duel ? GameVSTypeEnum::VS1 : GameVSTypeEnum::VS2;
    chosen.PrivateRoomType = privateRoomType;
}

const ScreenRows friendsScreens{
    {"PrivateRoom",
     [] {
         choose(Room::Teams);
         app().make<PrivateRoom>().bets.cardScrollRect.DirectSelectCard(7);
     }},
    {"PrivateRoom/Pair",
     [] {
         choose(Room::Pair);
         app().make<PrivateRoom>();
     }},
    {"JoinRoom", [] { app().make<JoinRoom>().roomIdField.text = "1234567"; }},
    {"SelectBid",
     [] {
         choose(Room::Duel);
         app().make<SelectBid>(Friend).bets.cardScrollRect.DirectSelectCard(7);
     }},
    {"UseOldRoom",
     [] {
         Prefs::OldRoom = "12345678,17";
         app().make<UseOldRoom>(Friend, "87654321", 6);
     }},
};

} // namespace
