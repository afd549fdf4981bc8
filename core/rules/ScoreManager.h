#pragma once

#include "records/GameTypes.h"

class PreferenceStore;

/// Stores the score of each seat (0 to 3) in the running match, and the tokens credited to it.
///
/// The numbers are in the device's preferences. So all screens read the same numbers, and an interrupted
/// match still has them. `ScoreManager` has no data of its own: create one wherever you need it.
class ScoreManager {
public:
    /// `variant` decides how many points a token is worth.
    ScoreManager(PreferenceStore& store, GameModeEnum variant) : store(store), variant(variant) {}

    /// Sets all scores and token counts to 0.
    void clearCurrentScore();
    /// Credits a token to a seat, and returns the new score. If `kind` is `Tokens::CoverMissed`, takes back
    /// the queen instead.
    int setPlayerScore(int seat, int kind);
    /// Takes back a token or the queen, if the seat was credited with one. Returns the new score.
    int deductPlayerScore(int seat, int kind);

    int getPlayerScore(int seat) const;
    /// Returns the number of black tokens, white tokens or queens of a seat. Returns 0 for any other kind.
    int getPlayerCoinCountForColor(int seat, int kind) const;

    // Set the values that the server has sent for an online match.

    void setPlayerScoreFromServer(int seat, int score);
    void setPlayerCoinColorFromServer(int seat, int kind, int count);

private:
    int addScore(int seat, int kind, int tokens, int score);

    PreferenceStore& store;
    GameModeEnum variant;
};
