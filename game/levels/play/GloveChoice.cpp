#include "levels/play/GloveChoice.h"

void GloveChoice::watch(Tokens::Board inPlay, Tokens::Board resting) {
    inPlay.reset(Tokens::Queen).reset(size_t(touching));
    watched &= inPlay;
    if (watched.none()) watched |= inPlay & resting;
}

std::vector<int> GloveChoice::candidates(const LevelRules& level) const {
    // The last other token must stay as the queen's cover. This also applies if the queen herself touched the
    // glove, but a foul is about to return her to the board.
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
