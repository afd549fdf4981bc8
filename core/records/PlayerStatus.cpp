#include "records/PlayerStatus.h"

int PlayerStatus::privateRoomType() const {
    if (seatCount != 4) return 0;
    if (gameType == 1) return 2;
    return gameType == 0 && isPrivateMatch == 1 ? 1 : 0;
}
