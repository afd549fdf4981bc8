#include "rules/MatchRules.h"

namespace {

MatchState initialStateOf(MatchState match) {
    // Offline, `DISCPOOL` is played without the queen.
    if (match.GameMode == GameModeEnum::DISCPOOL && !match.IsOnlineMode) match.board.reset(Tokens::Queen);
    return match;
}

} // namespace

MatchRules::MatchRules(const MatchState& match, ScoreManager& scores)
    : match(initialStateOf(match)), initialState(this->match), scores(scores) {}

Decisions MatchRules::tokenPocketed(int token, int pocket) {
    pocketing.handlePocketed(token, pocket);
    return takeDecisions();
}

Decisions MatchRules::shotOver() {
    if (match.isGameOver) return {};
    bool isMatchStart = match.currentPlayerTurn < 0;
    if (isMatchStart) { // no shot yet: the game calls this function once at the start
        match.currentPlayerTurn = 0;
        match.TurnCount = 1;
        decide(Decide::NextShooter{.seat = 0, .announce = false});
        return takeDecisions();
    }

    if (showsColourHints()) decide(Decide::HideColour{});
    checkMatchEnd(); // sets `isGameOver`, and may put tokens back
    if (match.isGameOver) {
        // `DISCPOOL` is played without the queen.
        if (match.GameMode != GameModeEnum::DISCPOOL) queenRules.UpdateQueenScore();
        trays.UpdateScores();
        streaks.Set_Streak();
        decide(Decide::EndMatch{});
    } else if (match.isStrikerPotted) {
        ruling.showCallout(Callout::Foul);
        putBack.putCoinBack(); // penalty: the newest token of the shooter's side goes back
        passTurn();
    } else if (match.isSameTurn) { // the shooter has earned another shot
        repeatTurn();
    } else {
        passTurn();
    }
    updateOnlineCounts();
    return takeDecisions();
}

void MatchRules::checkMatchEnd() {
    match.isGameOver = matchEnd.checkOver();
    if (match.isGameOver) streaks.Check_Perfact_Game();
}

Outcome MatchRules::outcome() const {
    constexpr int BlackSide = 0, WhiteSide = 1; // indexes in `outcome.sides`
    Outcome outcome;
    for (int seat = 0; seat < 4; seat += match.fourSeats ? 1 : 2) { // two players have the seats 0 and 2
        auto& side = outcome.sides[match.isBlackSeat(seat) ? BlackSide : WhiteSide];
        side.seats.push_back(seat);
        side.colour = colourToPlay(seat);
        // Offline, each side always starts with 9 tokens, which is the default.
        if (match.IsOnlineMode) side.tokensAtStart = match.totalTokenForAPlayerInMultiplayer;
        side.black += scores.getPlayerCoinCountForColor(seat, Tokens::Black);
        side.white += scores.getPlayerCoinCountForColor(seat, Tokens::White);
        side.queen |= scores.getPlayerCoinCountForColor(seat, Tokens::Red) > 0;
        side.points += scores.getPlayerScore(seat);
    }
    auto& [black, white] = outcome.sides;
    if (black.points != white.points) outcome.winner = black.points > white.points ? BlackSide : WhiteSide;
    // If the points are equal, `DISCPOOL` is won by the colour that the last shot pocketed first. Classic
    // matches are won by the side with the queen. `FREESTYLE` ends in a draw.
    else if (match.GameMode == GameModeEnum::DISCPOOL)
        outcome.winner = match.isWhitePottedFirst ? WhiteSide : BlackSide;
    else if (!match.isFreeStyle())
        outcome.winner = black.queen ? BlackSide : WhiteSide;
    return outcome;
}

// --- After a shot: an extra turn, or the next player's turn

void MatchRules::repeatTurn() {
    queenRules.UpdateQueenScore(); // credits the queen if she was covered
    if (endIfPointsReached()) return;

    showShotCallout();
    streaks.Check_Streak(); // counts the queen if she was pocketed alone
    trays.UpdateScores();
    streaks.Set_Streak(); // counts the other tokens
    if (match.IsOnlineMode && match.isQueenHolding && match.isLocalShot())
        decide(Decide::RemindOfCover{match.currentPlayerTurn});

    match.clearShot();
    decide(Decide::SameShooter{match.currentPlayerTurn});
}

void MatchRules::passTurn() {
    queenRules.UpdateQueenScore();   // credits the queen if she was covered
    queenRules.returnIfUncredited(); // otherwise, puts her back on the board
    if (endIfPointsReached()) return;

    trays.UpdateScores();
    streaks.Reset_XP_Attributes();                         // streaks end when the turn passes
    if (match.isInFoul) ruling.showCallout(Callout::Foul); // a token of the other side fell

    match.currentPlayerTurn = nextSeat();
    // Offline, a sound announces the next player. After a foul, the callout plays its own
    // sound instead.
    bool isAnnounced = !match.IsOnlineMode && !match.isInFoul;
    decide(Decide::NextShooter{.seat = match.currentPlayerTurn, .announce = isAnnounced});
    if (showsColourHints()) showColourHint();
    match.isQueenHolding = false;
    match.clearShot();
}

int MatchRules::nextSeat() const {
    return match.fourSeats ? (match.currentPlayerTurn + 1) % 4 : match.currentPlayerTurn == 0 ? 2 : 0;
}

/// Ends an offline `FREESTYLE` match if a side has enough points. Called after the queen's points are added,
/// because they may decide the match.
bool MatchRules::endIfPointsReached() {
    if (match.IsOnlineMode || !match.isFreeStyle() || !ruling.hasFreeStyleWinner()) return false;
    match.isGameOver = true;
    trays.UpdateScores();
    decide(Decide::EndMatch{});
    return true;
}

/// Shows a callout if the shot pocketed several tokens, or the queen together with a token.
void MatchRules::showShotCallout() {
    int tokens = match.isFreeStyle() ? match.turnPottedTotal
                                     : match.turnPotted(match.colourOf(match.currentPlayerTurn));
    if (match.isQueenSameTurn) {
        int tokensWithQueen = match.isFreeStyle() ? 2 : 1; // in `FREESTYLE`, `tokens` includes the queen
        if (tokens >= tokensWithQueen) ruling.showCallout(Callout::Queen);
    } else if (tokens >= 2) {
        ruling.showCallout(Callout::Combo, tokens);
    }
}

// --- Colour hints in the first turns

/// True in the first turns of an offline match. Each of the two players is then shown their colour once.
bool MatchRules::showsColourHints() const { return !match.IsOnlineMode && match.TurnCount <= 2; }

void MatchRules::showColourHint() {
    constexpr int NoMoreHints = 3; // above the limit in `showsColourHints`
    bool isHintDue = match.TurnCount <= 1 && !match.isFreeStyle() && match.GameType != GameTypeEnum::COMPUTER;
    if (isHintDue) decide(Decide::ShowColour{match.currentPlayerTurn});
    match.TurnCount = isHintDue ? match.TurnCount + 1 : NoMoreHints;
}

// --- Token counts and restart

/// Online matches of two players: updates the numbers of pocketed tokens that the panels show.
void MatchRules::updateOnlineCounts() {
    if (!match.IsOnlineMode || match.isFreeStyle() || match.fourSeats) return;
    int tokensPerColour = match.totalTokenForAPlayerInMultiplayer;
    scores.setPlayerCoinColorFromServer(0, Tokens::Black, tokensPerColour - match.blackCoinsAvailable());
    scores.setPlayerCoinColorFromServer(2, Tokens::White, tokensPerColour - match.whiteCoinsAvailable());
}

Decisions MatchRules::MultiplayerQueenReturn(int seat) {
    queenRules.MultiplayerQueenReturn(seat);
    return takeDecisions();
}

void MatchRules::resetGame() {
    // The same player continues, and the colour hints, which `TurnCount` controls, don't start again. Online,
    // the game sets the number of tokens after it has created the match, so `initialState` doesn't have it.
    int shooterSeat = match.currentPlayerTurn, turnCount = match.TurnCount,
        tokensPerColour = match.totalTokenForAPlayerInMultiplayer;
    match = initialState;
    match.totalTokenForAPlayerInMultiplayer = tokensPerColour;
    match.currentPlayerTurn = shooterSeat;
    match.TurnCount = turnCount;
    scores.clearCurrentScore();
}
