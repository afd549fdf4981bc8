#include "rules/Trays.h"

void Trays::UpdateScores() {
    bool freestyle = match.isFreeStyle();
    if (!freestyle) streaks.Set_TokenPot_XP();

    // Online, the panels get their token counts from the server, except in `FREESTYLE`.
    bool counts = freestyle ? match.isLocalShot() : !match.IsOnlineMode;
    for (int colour : {Tokens::Black, Tokens::White}) {
        int seat = freestyle ? shooter() : match.seatOf(colour);
        int count = match.credited(colour);
        if (counts && count != 0) decide(Decide::AddTokens{seat, colour, count});
        if (match.isLocalShot()) flyTokens(colour, match.isBlackSeat(seat) ? 0 : 2);
    }

    if (match.GameType == GameTypeEnum::COMPUTER) {
        int mine = !freestyle       ? match.TempBlackToken
                   : shooter() == 0 ? match.TempBlackToken + match.TempWhiteToken
                                    : 0;
        if (mine > 0) decide(Decide::CountSoloPots{mine});
    }

    match.BlackPocketList.clear();
    match.WhitePocketList.clear();
    flights.fill(0);
}

void Trays::flyTokens(int colour, int side) {
    auto& pockets = colour == Tokens::Black ? match.BlackPocketList : match.WhitePocketList;
    for (int left = match.credited(colour); left > 0 && !pockets.empty(); --left) {
        int pocket = pockets.front();
        pockets.pop_front();
        decide(Decide::FlyToken{colour, side, pocket, flights[size_t(pocket)]++});
    }
}
