#include "match/teamup/TeamUpRules.h"

#include "board/Tokens.h"
#include <algorithm>
#include <utility>

namespace {

constexpr int TokensOfAColour = 9;
constexpr int NoSeat = -1;
constexpr int Draw = 4;
/// Number of turns at the start of a match in which a toast tells the player which colour to pocket.
constexpr int HintTurns = 4;

int nextSeatAfter(int seat) { return (seat + 1) % 4; }
/// Returns the seat whose panel shows the team's tokens.
int panelOf(int team) { return team == 0 ? 0 : 2; }

} // namespace

TeamUpRules::TeamUpRules(TeamUpEnum type, GameModeEnum variant)
    : players(teamUpPlayers(type, variant)), variant(variant) {
    if (variant == GameModeEnum::DISCPOOL) board.reset(Tokens::Queen); // this variant has no queen
}

// --- A token is pocketed

Decisions TeamUpRules::tokenPocketed(int token, int pocket) {
    int kind = Tokens::kindOf(token);
    board.reset(size_t(token));
    // Remember the colour of the shot's first token, because it can decide the match.
    if (!firstPottedToken) isWhitePottedFirst = kind == Tokens::White;
    firstPottedToken = true;

    if (kind == Tokens::Red) { // the queen, which another token must still cover
        isHoldingQueen = queenFell = true;
        QueenPocket = pocket;
        return {};
    }
    ++pottedThisTurn[size_t(kind)];
    pocketsByColour[size_t(kind)].push_back(pocket);
    bool isOwn = isFreeStyle() || kind == ownColour();
    int seat = isOwn ? currentPlayerTurn : firstOpponent();
    players[size_t(seat)].pottedList.push_back(token);
    return {};
}

// --- All pieces rest

// The functions called here add their decisions to the result with `decide`.
Decisions TeamUpRules::shotOver() {
    if (isGameOver) return {};
    bool hasBegun = currentPlayerTurn >= 0;
    if (!hasBegun) {
        startMatch();
        return std::exchange(decisions, {});
    }
    if (TurnCount <= HintTurns) decide(Decide::HideColour{}); // the toast about the colour to pocket

    isGameOver = isFreeStyle() ? isOverByPoints() : judgeLastToken();
    coverQueen();
    countTokensToReturn();
    flyTokens();

    const bool playsAgain = !isGameOver && hasEarnedTurn();
    if (!playsAgain) returnTokens(); // also returns the queen, unless she was covered
    // Returned tokens no longer count, so the points are compared only now.
    if (isFreeStyle() && std::max(points(0), points(1)) >= FreeStyleTarget) isGameOver = true;
    if (isGameOver) {
        winnningTeam = isFreeStyle() ? winnerByPoints() : winnerByColour();
        decide(Decide::EndMatch{});
    } else if (playsAgain) {
        showCallouts();
        decide(Decide::SameShooter{currentPlayerTurn});
    } else {
        passTurn();
    }
    clearShot();
    return std::exchange(decisions, {});
}

void TeamUpRules::startMatch() {
    currentPlayerTurn = 0;
    TurnCount = 1;
    decide(Decide::NextShooter{.seat = 0, .announce = false});
    if (!isFreeStyle()) decide(Decide::ShowColour{0});
}

/// Returns whether the match ends because all tokens of a colour are pocketed. If the queen must fall first,
/// the match continues, and the shooter gets a penalty.
bool TeamUpRules::judgeLastToken() {
    bool ownGone = board.count(ownColour()) == 0,
         theirsGone = board.count(Tokens::otherColour(ownColour())) == 0;
    if (!ownGone && !theirsGone) return false;
    bool isQueenDone = variant == GameModeEnum::DISCPOOL || playerWhoHasQueen >= 0;
    if (isQueenDone) {
        // After a foul, a token of the shooter's colour returns to the board. So only the opponents' colour
        // can be finished.
        bool hasFinishedTheirs = theirsGone && otherPotted() > 0;
        return !isStrikerPotted || hasFinishedTheirs;
    }

    // Before this shot, no team had covered the queen. The match continues with a penalty if she is still on
    // the board, or if the shooter's last token fell in a foul.
    bool isQueenUncovered = board.test(Tokens::Queen) && coveringSeat() < 0;
    lastCoinPenalty = isQueenUncovered || (isStrikerPotted && !theirsGone);
    return !lastCoinPenalty;
}

/// True if no token is left on the board. After a foul, tokens return, so the match continues.
bool TeamUpRules::isOverByPoints() const { return !isStrikerPotted && board.none(); }

// --- The queen

/// Returns the seat that covers the pocketed queen with this shot, or -1 if none does.
int TeamUpRules::coveringSeat() const {
    if (!isHoldingQueen) return NoSeat;
    if (isFreeStyle()) {
        bool anyPotted = pottedThisTurn[0] + pottedThisTurn[1] > 0;
        return anyPotted && !isStrikerPotted ? currentPlayerTurn : NoSeat;
    }
    // A token of the opponents' colour covers the queen only if it fell together with her.
    bool isCovered = ownPotted() > 0 || (otherPotted() > 0 && queenFell);
    if (!isCovered) return NoSeat;
    // If tokens of both colours fell, the shooter gets the queen, or the opponents if the shot was a foul.
    bool shooterCovers = isStrikerPotted ? otherPotted() == 0 : ownPotted() > 0;
    return shooterCovers ? currentPlayerTurn : firstOpponent();
}

/// If this shot covers the queen, gives her to the team that has covered her.
void TeamUpRules::coverQueen() {
    int seat = coveringSeat();
    if (seat < 0) return;
    playerWhoHasQueen = seat;
    isHoldingQueen = false;
    int team = seat % 2;
    decide(
        Decide::FlyToken{.kind = Tokens::Red, .panelSeat = panelOf(team), .pocket = QueenPocket, .order = 0});
}

// --- Fouls

/// Computes how many tokens of each colour must return to the board after this shot.
void TeamUpRules::countTokensToReturn() {
    if (isFreeStyle()) {
        auto [black, white] = pottedThisTurn;
        bool isOnlyQueenLeft = board.test(Tokens::Queen) && board.count() == 1;
        if (isStrikerPotted && black + white > 0) // a foul: all tokens of this shot return
            tokensToReturn = pottedThisTurn;
        else if (isStrikerPotted) // a foul without a token: an earlier token returns
            markNewestToken();
        else if (isOnlyQueenLeft) // she must not be the last one
            ++tokensToReturn[black > 0 ? Tokens::Black : Tokens::White];
        return;
    }

    int& ownToReturn = tokensToReturn[size_t(ownColour())];
    int& otherToReturn = tokensToReturn[size_t(Tokens::otherColour(ownColour()))];
    if (isStrikerPotted) {
        // A foul: the shooter's tokens of this shot return, or an earlier one if none fell.
        ownToReturn = std::max(ownPotted(), 1);
        bool isLastOtherPotted = otherPotted() > 0 && board.count(Tokens::otherColour(ownColour())) == 0;
        if (lastCoinPenalty && isLastOtherPotted) { // the match continues, so the opponents need a token
            otherToReturn = 1;
            if (ownPotted() > 0) ++ownToReturn; // a further token as a penalty
        }
    } else if (lastCoinPenalty) {
        // The last token of a colour fell before the queen, so the token returns. If only the opponents'
        // colour fell, the shooter must return a token, too.
        bool bothFell = ownPotted() > 0 && otherPotted() > 0;
        // The penalty is harder for white. If tokens of both colours fell, white must return two of its own
        // tokens, but black only one.
        ownToReturn = bothFell && ownColour() == Tokens::White ? 2 : 1;
        otherToReturn = bothFell ? 1 : otherPotted();
    }
}

/// Marks one token that must return to the board: the last one that the shooter got. If the shooter has none,
/// the partner's last token is marked.
void TeamUpRules::markNewestToken() {
    for (int seat : {currentPlayerTurn, partnerOf(currentPlayerTurn)}) {
        auto& potted = players[size_t(seat)].pottedList;
        if (potted.empty()) continue;
        ++tokensToReturn[size_t(Tokens::kindOf(potted.back()))];
        return;
    }
}

/// Puts the tokens in `tokensToReturn` back on the board, and the queen if she isn't covered.
void TeamUpRules::returnTokens() {
    for (int colour : {Tokens::Black, Tokens::White})
        for (int& left = tokensToReturn[size_t(colour)]; left > 0; --left) {
            bool isReturned = returnTokenOfColour(colour); // false if the team has none
            if (!isReturned && isFreeStyle()) returnTokenOfColour(Tokens::otherColour(colour));
        }
    if (isHoldingQueen) returnToken(Tokens::Queen);
    isHoldingQueen = false;
}

/// Puts a pocketed token of this colour back on the board. Returns false if its team has none.
bool TeamUpRules::returnTokenOfColour(int colour) {
    bool isOwn = isFreeStyle() || colour == ownColour();
    int seat = isOwn ? currentPlayerTurn : nextSeatAfter(currentPlayerTurn);
    for (int owner : {seat, partnerOf(seat)}) {
        auto& potted = players[size_t(owner)].pottedList;
        auto newest = std::find_if(potted.rbegin(), potted.rend(),
                                   [&](int token) { return Tokens::kindOf(token) == colour; });
        if (newest == potted.rend()) continue;
        returnToken(*newest);
        potted.erase(std::next(newest).base());
        return true;
    }
    return false;
}

void TeamUpRules::returnToken(int token) {
    board.set(size_t(token));
    decide(Decide::ReturnToken{token});
}

// --- Turns

bool TeamUpRules::hasEarnedTurn() const {
    if (isStrikerPotted || lastCoinPenalty || tokensToReturn[0] + tokensToReturn[1] > 0) return false;
    if (isFreeStyle()) return queenFell || pottedThisTurn[0] + pottedThisTurn[1] > 0;
    return ownPotted() > 0 || (queenFell && otherPotted() == 0);
}

/// Ends the shooter's turn. `lastCoinPenalty` is the foul in which the last token of a colour fell before the
/// queen.
void TeamUpRules::passTurn() {
    bool foul = isStrikerPotted || lastCoinPenalty || (!isFreeStyle() && otherPotted() > 0);
    if (foul) decide(Decide::ShowCallout{Callout::Foul, currentPlayerTurn});
    Streak_i = 0;
    Striker_i_miss = true; // a win is no longer a perfect game

    currentPlayerTurn = nextSeatAfter(currentPlayerTurn);
    decide(Decide::NextShooter{.seat = currentPlayerTurn, .announce = true});
    // In the first turns, a toast tells each person which colour to pocket. `TurnCount` counts only these
    // turns.
    if (TurnCount > HintTurns) return;
    ++TurnCount;
    bool isHintTurn = TurnCount <= HintTurns && !isFreeStyle();
    if (isHintTurn && !players[size_t(currentPlayerTurn)].isAI) decide(Decide::ShowColour{currentPlayerTurn});
}

/// Praises a successful shot. A combo is several white tokens in one shot, and a streak is several successful
/// shots in a row.
void TeamUpRules::showCallouts() {
    auto [black, white] = pottedThisTurn;
    // True if the queen fell in this shot, and was also covered in it.
    if (queenFell && playerWhoHasQueen >= 0) decide(Decide::ShowCallout{Callout::Queen, currentPlayerTurn});
    if (players[size_t(currentPlayerTurn)].isAI) return;
    if (white > 1) {
        decide(Decide::ShowCallout{Callout::Combo, currentPlayerTurn, white});
        return;
    }
    // Outside `FREESTYLE`, only black tokens count for a streak.
    int streakSteps = black > 0 ? 1 : 0;
    if (isFreeStyle() && white == 1) ++streakSteps;
    Streak_i += streakSteps;
    if (streakSteps > 0 && Streak_i >= 2)
        decide(Decide::ShowCallout{Callout::Streak, currentPlayerTurn, std::min(Streak_i, LongestStreak)});
    if (Streak_i >= LongestStreak) Streak_i = 0;
}

/// Lets the pocketed tokens fly to their team's panel, except those that must return to the board.
void TeamUpRules::flyTokens() {
    std::array<int, 4> flights{}; // number of tokens that fly from each pocket
    for (int colour : {Tokens::Black, Tokens::White}) {
        auto& fromPockets = pocketsByColour[size_t(colour)];
        int kept = std::max(0, pottedThisTurn[size_t(colour)] - tokensToReturn[size_t(colour)]);
        int teamOfColour = colour == Tokens::White ? 0 : 1;
        int side = panelOf(isFreeStyle() ? CurrentTeam() : teamOfColour);
        for (int i = 0; i < kept; ++i) {
            int pocket = fromPockets[size_t(i)], order = flights[size_t(pocket)]++;
            decide(Decide::FlyToken{.kind = colour, .panelSeat = side, .pocket = pocket, .order = order});
        }
        fromPockets.clear();
    }
}

void TeamUpRules::clearShot() {
    pottedThisTurn.fill(0);
    tokensToReturn.fill(0);
    isStrikerPotted = lastCoinPenalty = firstPottedToken = queenFell = false;
}

// --- Results

int TeamUpRules::teamPotted(int team, int kind) const {
    return players[size_t(team)].CountOfPotted(kind) + players[size_t(team + 2)].CountOfPotted(kind);
}

int TeamUpRules::points(int team) const {
    return teamPotted(team, Tokens::Black) * Tokens::BLACK_SCORE +
           teamPotted(team, Tokens::White) * Tokens::WHITE_SCORE +
           (TeamWithQueen() == team ? Tokens::QUEEN_SCORE : 0);
}

Outcome TeamUpRules::outcome() const {
    auto sideOf = [this](int team) { // 0 or 1, which is also the team's first seat
        return Outcome::Side{.seats = {team, partnerOf(team)},
                             .colour = players[size_t(team)].validCoins,
                             .black = teamPotted(team, Tokens::Black),
                             .white = teamPotted(team, Tokens::White),
                             .queen = TeamWithQueen() == team,
                             .points = points(team)};
    };
    return {{sideOf(0), sideOf(1)}, winnningTeam == Draw ? Outcome::Draw : winnningTeam};
}

int TeamUpRules::winnerByPoints() const {
    if (points(0) == points(1)) return Draw;
    return points(0) > points(1) ? 0 : 1;
}

int TeamUpRules::winnerByColour() const {
    constexpr int WhiteTeam = 0, BlackTeam = 1;
    bool isWhiteFinished = teamPotted(WhiteTeam, Tokens::White) == TokensOfAColour;
    bool isBlackFinished = teamPotted(BlackTeam, Tokens::Black) == TokensOfAColour;
    if (isWhiteFinished != isBlackFinished) return isWhiteFinished ? WhiteTeam : BlackTeam;
    // Both colours were finished in the same shot. In `DISCPOOL`, the colour of the shot's first token wins;
    // otherwise, the team with the queen wins.
    bool hasWhiteWon = variant == GameModeEnum::DISCPOOL ? isWhitePottedFirst : TeamWithQueen() == WhiteTeam;
    return hasWhiteWon ? WhiteTeam : BlackTeam;
}
