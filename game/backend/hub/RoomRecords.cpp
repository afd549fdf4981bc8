#include "backend/hub/RoomRecords.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "records/Invitation.h"
#include "records/Room.h"
#include "shared/prefs/RoomPrefs.h"

#include <algorithm>

DatabaseReference roomNode(int kind, std::string_view roomId) {
    return cloud().database(addresses().LOBBY_GAME_INAPP_DBURL) / Room::nodeOf(kind) / roomId;
}

std::string formatRoomId(std::string roomId) {
    return roomId.insert(std::min<size_t>(4, roomId.size()), " ");
}

void removeRoomData() {
    auto oldRoom = Prefs::OldRoom.get();
    auto roomId = oldRoom.substr(0, oldRoom.find(','));
    if (Invitation::isRoomId(roomId)) roomNode(Room::Duel, roomId).remove();
    Prefs::OldRoom = "";
}
