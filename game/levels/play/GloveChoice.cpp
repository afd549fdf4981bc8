#include "levels/play/GloveChoice.h"

void GloveChoice::watch(Tokens::Board inPlay, Tokens::Board resting) {
    inPlay.reset(Tokens::Queen).reset(size_t(touching));
    watched &= inPlay;
    if (watched.none()) watched |= inPlay & resting;
}

std::vector<int> GloveChoice::candidates(const LevelRules& level) const {
    // If only one token besides the queen is left, the glove must not take that token. The player must pocket
    // it right after the queen.
    //
    // If the queen touched the glove, she counts as pocketed. The player then needs the token only if the
    // striker also fell into a pocket: this foul returns the queen to the board.
    if (level.board.count(Tokens::Black) + level.board.count(Tokens::White) <= 1) {
        bool needsCover = touching == Tokens::Queen ? level.isStrikerPotted && level.turnPottedTotal == 1
                                                    : level.board.test(Tokens::Queen);
        if (needsCover) return {};
    }
    std::vector<int> tokens;
    for (int token = 0; token < Tokens::Count; ++token)
        if (watched.test(size_t(token))) tokens.push_back(token);
    return tokens;
}
