#pragma once

#include "records/GameTypes.h"

class PreferenceStore;

/// The score of each seat (0 to 3) of the running match, and the tokens it was credited with.
///
/// The numbers lie in the device's preferences, so that every screen reads the same ones and a match that was
/// broken off still has them. This object holds none itself: make one wherever it is needed.
class ScoreManager {
public:
    /// `variant` says what a token is worth.
    ScoreManager(PreferenceStore& store, GameModeEnum variant) : store(store), variant(variant) {}

    /// Sets everything to 0.
    void clearCurrentScore();
    /// Credits a token (`Tokens::Black` ...), or takes the queen back with
    /// `CoverMissed`; gives the new score.
    int setPlayerScore(int seat, int kind);
    /// Takes a token or the queen back, if the seat was credited with one; gives the new score.
    int deductPlayerScore(int seat, int kind);

    int getPlayerScore(int seat) const;
    /// Black or white tokens or queens of a seat; 0 for any other kind.
    int getPlayerCoinCountForColor(int seat, int kind) const;

    // What the server says of an online match.

    void setPlayerScoreFromServer(int seat, int score);
    void setPlayerCoinColorFromServer(int seat, int kind, int count);

private:
    int book(int seat, int kind, int tokens, int score);

    PreferenceStore& store;
    GameModeEnum variant;
};
