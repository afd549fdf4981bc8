#include "rules/Trays.h"

void Trays::UpdateScores() {
    bool isFreeStyle = match.isFreeStyle();
    if (!isFreeStyle) streaks.Set_TokenPot_XP();

    // Online, the panels get their token counts from the server, except in `FREESTYLE`.
    bool updatesPanels = isFreeStyle ? match.isLocalShot() : !match.IsOnlineMode;
    for (int colour : {Tokens::Black, Tokens::White}) {
        int seat = isFreeStyle ? shooter() : match.seatOf(colour);
        int count = match.creditedCount(colour);
        if (updatesPanels && count != 0) decide(Decide::AddTokens{seat, colour, count});
        if (match.isLocalShot()) flyTokensToPanel(colour, match.isBlackSeat(seat) ? 0 : 2);
    }

    if (match.GameType == GameTypeEnum::COMPUTER) {
        int ownPotted = !isFreeStyle     ? match.TempBlackToken
                        : shooter() == 0 ? match.TempBlackToken + match.TempWhiteToken
                                         : 0;
        if (ownPotted > 0) decide(Decide::CountSoloPots{ownPotted});
    }

    match.BlackPocketList.clear();
    match.WhitePocketList.clear();
    flightsByPocket.fill(0);
}

void Trays::flyTokensToPanel(int colour, int panelSeat) {
    auto& pockets = colour == Tokens::Black ? match.BlackPocketList : match.WhitePocketList;
    for (int tokensLeft = match.creditedCount(colour); tokensLeft > 0 && !pockets.empty(); --tokensLeft) {
        int pocket = pockets.front();
        pockets.pop_front();
        decide(Decide::FlyToken{colour, panelSeat, pocket, flightsByPocket[size_t(pocket)]++});
    }
}
