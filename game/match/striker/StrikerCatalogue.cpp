#include "match/striker/StrikerCatalogue.h"

#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"
#include "records/Users_Node.h"
#include "rules/ConstantsMp.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/session/ChosenMatch.h"

#include <algorithm>

Strikers strikerCatalogue() { return readRecordText<Strikers>(Prefs::Strikers.get()).value_or(Strikers{}); }

std::optional<StrikerAttributes> Get_Striker_ById(int id) {
    auto catalogue = strikerCatalogue();
    auto* striker = findStriker(catalogue, id);
    return striker ? std::optional(*striker) : std::nullopt;
}

void Set_PlayerStriker(StrikerDragger& dragger, const StrikerAttributes& attributes) {
    if (chosenMatch().IsOnlineMode()) dragger.applyAttributes(attributes);
}

void Set_Striker_Attributes(GameManager& match, const Users_Node& users) {
    if (!chosenMatch().IsOnlineMode()) return;
    // Old versions of the app give all strikers the same time. In a match of two, both players' apps must
    // agree on it. Matches of four always use the striker's own time.
    int olderVersion = std::min(users.curP_vcode, users.opp_vcode);
    bool hasOwnTurnTimes =
        match.board.strikerCount() > 2 || olderVersion >= ConstantsMp::FIRST_WITH_TURN_TIMES;
    for (int index = 0; index < match.board.strikerCount(); ++index) {
        auto* dragger = match.draggers[index];
        // Prefer the attributes that the server has stored for this match. The catalogue on this device may
        // be outdated.
        auto player = users.player(index);
        auto attributes = player.striker ? player.striker : Get_Striker_ById(player.striker_id);
        if (!dragger || !attributes) continue;
        Set_PlayerStriker(*dragger, *attributes); // applies all attributes except the length of a turn
        if (hasOwnTurnTimes && attributes->turnSeconds > 0) dragger->turnTime = attributes->turnSeconds;
    }
}
