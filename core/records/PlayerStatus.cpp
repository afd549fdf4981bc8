#include "records/PlayerStatus.h"

#include "records/GameTypes.h"
#include "records/Room.h"

int PlayerStatus::privateRoomType() const {
    if (seatCount != 4) return Room::Duel;
    if (gameType == int(GameTypeEnum::PRIVATE)) return Room::Teams;
    // A pair from a private room plays against opponents found by matchmaking.
    bool isPair = gameType == int(GameTypeEnum::MULTIPLAYER) && isPrivateMatch == 1;
    return isPair ? Room::Pair : Room::Duel;
}
