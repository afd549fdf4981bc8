#include "match/striker/StrikerCatalogue.h"

#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/LocalStorage.h"

#include <algorithm>

std::optional<StrikerAttributes> Get_Striker_ById(int id) {
    auto catalogue = readRecordText<Strikers>(Prefs::Strikers.get());
    if (!catalogue || catalogue->empty()) return {};
    auto it = std::ranges::find(*catalogue, id, &StrikerAttributes::i);
    return it == catalogue->end() ? catalogue->front() : *it;
}

void Set_PlayerStriker(StrikerDragger& dragger, const StrikerAttributes& attributes) {
    if (!chosenMatch().IsOnlineMode()) return;
    dragger.striker.body().setMatter(strikerMatter(attributes));
    if (attributes.p > 0) dragger.ApplyForceFactor = attributes.p;
    if (attributes.a > 0) dragger.aimLineLength = attributes.a;
}

void Set_Striker_Attributes(GameManager& match, const Users_Node& users) {
    if (!chosenMatch().IsOnlineMode()) return;
    // Older versions of the game count 30 seconds for everybody.
    constexpr int FirstWithTurnTimes = 666;
    bool two = match.board.sets() == 2;
    bool ownTimes = !two || std::min(users.curP_vcode, users.opp_vcode) >= FirstWithTurnTimes;
    for (int set = 0; set < match.board.sets(); ++set) {
        auto* dragger = match.draggers[set];
        bool own = two && match.board.seatOf(set) == localStorage().online_me_playerIndex;
        auto attributes =
            Get_Striker_ById(own ? localStorage().get_Me_StrikerID() : users.player(set).striker_id);
        if (!dragger || !attributes) continue;
        Set_PlayerStriker(*dragger, *attributes);
        if (ownTimes && attributes->t > 0) dragger->turnTime = attributes->t;
    }
}
