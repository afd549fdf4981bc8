#include "rules/ScoreManager.h"

#include "board/Tokens.h"
#include "platform/PreferenceStore.h"

namespace {

std::string scoreKey(int seat) { return "PS_" + std::to_string(seat); }

/// Returns the preference key for a seat's number of black tokens, white tokens or queens. Empty for any
/// other kind.
std::string tokenCountKey(int seat, int kind) {
    switch (kind) {
    case Tokens::Black:
        return "PS_B" + std::to_string(seat);
    case Tokens::White:
        return "PS_W" + std::to_string(seat);
    case Tokens::Red:
        return "PS_Q" + std::to_string(seat);
    default:
        return {};
    }
}

/// Returns the points for a token. Only `FREESTYLE` is played for points. In other variants, black and white
/// tokens count the same, and the queen counts nothing.
int pointsFor(GameModeEnum variant, int kind) {
    bool freestyle = variant == GameModeEnum::FREESTYLE;
    switch (kind) {
    case Tokens::Black:
        return Tokens::BLACK_SCORE;
    case Tokens::White:
        return freestyle ? Tokens::WHITE_SCORE : Tokens::BLACK_SCORE;
    case Tokens::Red:
        return freestyle ? Tokens::QUEEN_SCORE : 0;
    default:
        return 0;
    }
}

} // namespace

void ScoreManager::clearCurrentScore() {
    for (int seat = 0; seat < 4; ++seat) {
        store.setInt(scoreKey(seat), 0);
        for (int kind : {Tokens::Black, Tokens::White, Tokens::Red})
            store.setInt(tokenCountKey(seat, kind), 0);
    }
}

int ScoreManager::setPlayerScore(int seat, int kind) {
    if (kind == Tokens::CoverMissed) return deductPlayerScore(seat, Tokens::Red);
    return addScore(seat, kind, 1, pointsFor(variant, kind));
}

int ScoreManager::deductPlayerScore(int seat, int kind) {
    if (getPlayerCoinCountForColor(seat, kind) <= 0) return getPlayerScore(seat);
    return addScore(seat, kind, -1, -pointsFor(variant, kind));
}

int ScoreManager::getPlayerScore(int seat) const { return store.getInt(scoreKey(seat)); }

int ScoreManager::getPlayerCoinCountForColor(int seat, int kind) const {
    auto key = tokenCountKey(seat, kind);
    return key.empty() ? 0 : store.getInt(key);
}

void ScoreManager::setPlayerScoreFromServer(int seat, int score) { store.setInt(scoreKey(seat), score); }

void ScoreManager::setPlayerCoinColorFromServer(int seat, int kind, int count) {
    auto key = tokenCountKey(seat, kind);
    if (!key.empty()) store.setInt(key, count);
}

int ScoreManager::addScore(int seat, int kind, int tokens, int score) {
    if (auto key = tokenCountKey(seat, kind); !key.empty()) store.setInt(key, store.getInt(key) + tokens);
    store.setInt(scoreKey(seat), getPlayerScore(seat) + score);
    return getPlayerScore(seat);
}
