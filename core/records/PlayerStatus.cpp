#include "records/PlayerStatus.h"

int PlayerStatus::privateRoomType() const {
    if (c != 4) return 0;
    if (t == 1) return 2;
    return t == 0 && tt == 1 ? 1 : 0;
}
