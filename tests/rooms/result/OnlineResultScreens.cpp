#include "app/ScreenRows.h"
#include "rooms/result/EndedMatch.h"

namespace {

void open(bool won, bool fourSeats, bool isPrivate = false) {
    auto& result = openResult(won, fourSeats, isPrivate);
    for (int i = 0; i < 15; ++i) app().tick(0.3, 0);
    result.replayCallout.show(!fourSeats);
}

const ScreenRows rows{
    {"GameOverMultiplayer", [] { open(true, false); }},
    {"GameOverMultiplayer/Lost", [] { open(false, false); }},
    {"GameOverMultiplayer/LostToAFriend", [] { open(false, false, true); }},
    {"GameOverMultiplayer/OfTeams", [] { open(true, true); }},
    {"GameOverMultiplayer/OfTeamsLost", [] { open(false, true); }},
};

} // namespace
