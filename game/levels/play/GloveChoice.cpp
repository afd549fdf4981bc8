#include "levels/play/GloveChoice.h"

void GloveChoice::updateCandidates(Tokens::Board inPlay, Tokens::Board resting) {
    auto allowedTokens = inPlay;
    allowedTokens.reset(Tokens::Queen).reset(size_t(touchingToken));
    candidateTokens &= allowedTokens; // without those that have been potted since the last call
    if (candidateTokens.none()) candidateTokens |= allowedTokens & resting;
}

std::vector<int> GloveChoice::candidates(const LevelRules& level) const {
    // The glove must leave the last token besides the queen, because the player needs this token to cover
    // her.
    bool isLastToken = level.board.count(Tokens::Black) + level.board.count(Tokens::White) <= 1;
    if (isLastToken) {
        // A queen on the board needs the last token as her cover. But if she touched the glove herself, the
        // token that the glove takes counts as her cover. The exception is a foul in which only she fell: she
        // returns to the board, and still needs the last token.
        bool returnsAfterFoul = level.isStrikerPotted && level.turnPottedTotal == 1;
        bool hasQueenTouched = touchingToken == Tokens::Queen;
        bool needsCover = hasQueenTouched ? returnsAfterFoul : level.board.test(Tokens::Queen);
        if (needsCover) return {};
    }
    std::vector<int> tokens;
    for (int token = 0; token < Tokens::Count; ++token)
        if (candidateTokens.test(size_t(token))) tokens.push_back(token);
    return tokens;
}
