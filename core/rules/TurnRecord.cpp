#include "rules/TurnRecord.h"

#include "board/BoardSheet.h"
#include "platform/Numbers.h"
#include "rules/Seats.h"

namespace {

// Positions of tokens that aren't on the board. Only their heights are different.
constexpr const char* PocketedText = "-10,-10,-10";
constexpr const char* UnusedText = "-10,-11,-10";
constexpr float PocketedHeight = -10;

/// Returns the seat whose letter has this index: 0 for "i" to 3 for "l".
int seatOfLetter(int letterIndex, bool fourSeats) {
    constexpr std::string_view Letters = "ijkl";
    return Seats::getPlayerId(Letters.substr(size_t(letterIndex), 1), fourSeats);
}

std::string joinNumbers(std::initializer_list<int> numbers) {
    std::string text;
    for (int number : numbers) text += (text.empty() ? "" : ":") + std::to_string(number);
    return text;
}

template <class Record> auto& scoreText(Record& record, int letterIndex) {
    return letterIndex == 0   ? record.score1
           : letterIndex == 1 ? record.score2
           : letterIndex == 2 ? record.score3
                              : record.score4;
}
template <class Record> auto& streakText(Record& record, int letterIndex) {
    return letterIndex == 0   ? record.streak1
           : letterIndex == 1 ? record.streak2
           : letterIndex == 2 ? record.streak3
                              : record.streak4;
}

} // namespace

int freeStyleTarget(int tokens) {
    int allPoints = tokens / 2 * (Tokens::BLACK_SCORE + Tokens::WHITE_SCORE) + Tokens::QUEEN_SCORE;
    int half = allPoints / 2; // a multiple of 5, so an odd number is rounded up to the next 10
    return half % 2 ? half + 5 : half;
}

// --- Positions of tokens

std::string TokenState::encode() const {
    if (kind != OnBoard) return kind == Pocketed ? PocketedText : UnusedText;
    return numberText(position.x) + ",0," + numberText(position.z);
}

std::optional<TokenState> TokenState::decode(std::string_view text) {
    auto numbers = readNumbers<float, 3>(text, ',');
    if (!numbers) return {};
    auto [x, height, z] = *numbers;
    if (!std::isfinite(height)) return {};
    // A negative height marks a token that isn't on the board. The height shows whether it was pocketed.
    if (height < 0) return TokenState{std::trunc(height) == PocketedHeight ? Pocketed : Unused};
    if (!(std::abs(x) <= BoardSheet::FieldHalfWidth && std::abs(z) <= BoardSheet::FieldHalfWidth)) return {};
    return TokenState{OnBoard, {x, z}};
}

// --- Board records

std::optional<TurnRecord> TurnRecord::decode(const TokensFinalPosition& record, bool fourSeats) {
    // A record without tokens has no position for the first one either.
    bool hasTokens = !record.tokens[0].empty();
    TurnRecord turn{.hasTokens = hasTokens, .isQueenHeld = record.isQueenHeld == "1"};
    for (size_t token = 0; hasTokens && token < record.tokens.size(); ++token) {
        if (record.tokens[token].empty()) continue;
        turn.tokens[token] = TokenState::decode(record.tokens[token]);
        if (!turn.tokens[token]) return {};
    }
    // Records identify seats by letter: "i" and "j" in a match of two, "i" to "l" in a match of four.
    for (int letterIndex = 0; letterIndex < (fourSeats ? 4 : 2); ++letterIndex) {
        auto seat = size_t(seatOfLetter(letterIndex, fourSeats));
        if (auto& text = scoreText(record, letterIndex); !text.empty()) {
            auto numbers = readNumbers<int, 4>(text, ':');
            if (!numbers) return {};
            auto [score, black, white, queen] = *numbers;
            turn.scores[seat] = {score, {black, white, queen}};
        }
        if (auto& text = streakText(record, letterIndex); !text.empty()) {
            auto numbers = readNumbers<int, 3>(text, ':');
            if (!numbers) return {};
            auto [count, lostTurn, queen] = *numbers;
            turn.streaks[seat] =
                Streak{.count = count, .hasLostTurn = lostTurn == 1, .includesQueen = queen == 1};
        }
    }
    return turn;
}

void TurnRecord::applyTo(MatchState& match, ScoreManager& scoreManager) const {
    match.cancelShot();
    match.isGameOver = match.MqueenObjectRef = false;
    match.isQueenHolding = match.queenObjectRef = isQueenHeld;
    for (size_t seat = 0; seat < 4; ++seat)
        if (auto& streak = streaks[seat]) {
            match.streakLengths[seat] = streak->count;
            match.hasLostTurn[seat] = streak->hasLostTurn;
            match.streakHasQueen[seat] = streak->includesQueen;
        }
    if (!hasTokens) return;

    for (int seat = 0; seat < 4; ++seat) {
        auto& seatScore = scores[size_t(seat)];
        scoreManager.setPlayerScoreFromServer(seat, seatScore.score);
        for (int kind : {Tokens::Black, Tokens::White, Tokens::Red})
            scoreManager.setPlayerCoinColorFromServer(seat, kind, seatScore.tokens[size_t(kind)]);
    }
    auto &black = match.p1PottedList, &white = match.p2PottedList;
    black.clear();
    white.clear();
    for (int token = 0; token < Tokens::Count; ++token) {
        auto& state = tokens[size_t(token)];
        if (!state) continue;
        match.board.set(size_t(token), state->kind == TokenState::OnBoard);
        if (state->kind != TokenState::Pocketed || token == Tokens::Queen) continue;
        (Tokens::kindOf(token) == Tokens::Black ? black : white).push_back(token);
    }
    if (!match.isFreeStyle()) return;

    // So far, the pocketed tokens are sorted by colour. In `FREESTYLE`, they belong to the side that pocketed
    // them. So count the tokens that must change sides.
    int whiteOfBlackSide = 0, blackOfWhiteSide = 0;
    for (int seat = 0; seat < 4; ++seat) {
        auto& seatTokens = scores[size_t(seat)].tokens;
        if (match.isBlackSeat(seat))
            whiteOfBlackSide += seatTokens[Tokens::White];
        else
            blackOfWhiteSide += seatTokens[Tokens::Black];
    }
    for (; whiteOfBlackSide > 0 && !white.empty(); --whiteOfBlackSide) {
        black.insert(black.begin(), white.front());
        white.erase(white.begin());
    }
    for (; blackOfWhiteSide > 0 && !black.empty(); --blackOfWhiteSide) {
        white.push_back(black.back());
        black.pop_back();
    }
}

TokensFinalPosition TurnRecord::encode(const MatchState& match, const ScoreManager& scores,
                                       const std::array<TokenState, Tokens::Count>& tokens) {
    // After a shot, `st` and `firstContactTime` always have these values. If there was no shot because the
    // time ran out, the server then sets `timeRanOut` to "1".
    TokensFinalPosition record{.st = "-1",
                               .firstContactTime = "0",
                               .isQueenHeld = match.isQueenHolding ? "1" : "0",
                               .timeRanOut = "0"};
    for (size_t token = 0; token < tokens.size(); ++token) record.tokens[token] = tokens[token].encode();
    // Records identify seats by letter: "i" and "j" in a match of two, "i" to "l" in a match of four.
    for (int letterIndex = 0; letterIndex < (match.fourSeats ? 4 : 2); ++letterIndex) {
        int seat = seatOfLetter(letterIndex, match.fourSeats);
        scoreText(record, letterIndex) =
            joinNumbers({scores.getPlayerScore(seat), scores.getPlayerCoinCountForColor(seat, Tokens::Black),
                         scores.getPlayerCoinCountForColor(seat, Tokens::White),
                         scores.getPlayerCoinCountForColor(seat, Tokens::Red)});
        streakText(record, letterIndex) =
            joinNumbers({match.streakLengths[size_t(seat)], match.hasLostTurn[size_t(seat)],
                         match.streakHasQueen[size_t(seat)]});
    }
    return record;
}
