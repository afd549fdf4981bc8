#include "rooms/hours/GoldRoom.h"

#include "records/GoldRoomData.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/PlayerStats.h"

std::optional<GoldRoom> GoldRoom::find() {
    auto room = readRecordText<GoldRoomData>(Prefs::GoldModePrefs.get());
    auto bets = readRecordText<Bets>(Prefs::GetBetData());
    auto* bet = room && bets ? findBet(*bets, room->goldBetId) : nullptr;
    // Without valid opening hours, the room isn't offered.
    if (!bet || !room->goldModeActive || !OpeningHours::current(room->goldStartNew, room->goldEndNew))
        return {};
    return GoldRoom{*bet, room->goldStartNew, room->goldEndNew, room->goldUnlockLevel};
}

bool GoldRoom::HaveSufficientCoins() const { return onlineStats().totalCoins >= bet.fee; }
