#include "rules/Trays.h"

/// Updates the players' panels after a shot: the numbers of their tokens, and the tokens that fly to them.
void Trays::UpdateScores() {
    bool isFreeStyle = match.isFreeStyle();
    if (!isFreeStyle) streaks.Set_TokenPot_XP(); // experience for the queen together with own tokens

    // Online, the panels get their token counts from the server, except after the local player's own shots in
    // `FREESTYLE`.
    bool updatesPanels = isFreeStyle ? match.isLocalShot() : !match.IsOnlineMode;
    for (int colour : {Tokens::Black, Tokens::White}) {
        int seat = isFreeStyle ? shooter() : match.seatOf(colour); // the seat credited with this colour
        int count = match.creditedCount(colour); // negative if more tokens went back than fell
        if (updatesPanels && count != 0) decide(Decide::AddTokens{seat, colour, count});
        if (match.isLocalShot()) flyTokensToPanel(colour, panelOf(seat));
    }

    if (match.GameType == GameTypeEnum::COMPUTER) {
        // The player has seat 0 and plays black. Except in `FREESTYLE`, all black tokens count, even those
        // that the computer has pocketed.
        int playerPotted = 0;
        if (!isFreeStyle)
            playerPotted = match.TempBlackToken;
        else if (shooter() == 0)
            playerPotted = match.TempBlackToken + match.TempWhiteToken;
        if (playerPotted > 0) decide(Decide::CountSoloPots{playerPotted});
    }

    match.BlackPocketList.clear();
    match.WhitePocketList.clear();
    flightsByPocket.fill(0);
}

/// Lets the tokens that this shot has credited fly from their pockets to a player's panel.
void Trays::flyTokensToPanel(int colour, int panelSeat) {
    auto& pockets = colour == Tokens::Black ? match.BlackPocketList : match.WhitePocketList;
    for (int tokensToFly = match.creditedCount(colour); tokensToFly > 0 && !pockets.empty(); --tokensToFly) {
        int pocket = pockets.front();
        pockets.pop_front();
        // Copies from the same pocket start one after the other, in this order.
        int& earlierFlights = flightsByPocket[size_t(pocket)];
        decide(Decide::FlyToken{
            .kind = colour, .panelSeat = panelSeat, .pocket = pocket, .order = earlierFlights});
        ++earlierFlights;
    }
}
