#include "levels/play/GloveChoice.h"

void GloveChoice::updateCandidates(Tokens::Board inPlay, Tokens::Board resting) {
    inPlay.reset(Tokens::Queen).reset(size_t(touchingToken));
    candidateTokens &= inPlay;
    if (candidateTokens.none()) candidateTokens |= inPlay & resting;
}

std::vector<int> GloveChoice::candidates(const LevelRules& level) const {
    // The glove must leave the last token besides the queen, because the player needs this token to cover
    // her.
    if (level.board.count(Tokens::Black) + level.board.count(Tokens::White) <= 1) {
        // If the queen touched the glove, the token that the glove takes counts as her cover. But after a
        // foul, she returns to the board, and needs the last token as her cover.
        bool needsCover = touchingToken == Tokens::Queen ? level.isStrikerPotted && level.turnPottedTotal == 1
                                                         : level.board.test(Tokens::Queen);
        if (needsCover) return {};
    }
    std::vector<int> tokens;
    for (int token = 0; token < Tokens::Count; ++token)
        if (candidateTokens.test(size_t(token))) tokens.push_back(token);
    return tokens;
}
