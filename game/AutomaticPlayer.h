#pragma once

#include "platform/App.h"
#include "records/GameTypes.h"

#include <functional>

/// A computer-controlled player: a complete game client without a window. It signs in, searches for a match,
/// plays it, and mostly agrees to a rematch. It uses the same code as a human player's client, so every match
/// also tests that code.
class AutomaticPlayer {
public:
    struct Character {
        std::string secret; ///< secret of its device; the same secret always signs in to the same account
        std::string name, country, avatar;
        AITier tier = AITier::MEDIUM;
    };
    /// The match to search for. Ignored if the account is already in a running match.
    struct WantedMatch {
        int seats = 2; ///< 2 or 4; 0 to play only when challenged
        GameModeEnum variant = GameModeEnum::BW;
        int bet = 5;
        bool gold = false;
    };

    /// `connect` gets the player's `App`, and must add a `ServerConnector` to it.
    AutomaticPlayer(const App::Options& options, Character character, WantedMatch wantedMatch,
                    const std::function<void(App&)>& connect);

    void tick(double seconds, int64_t utc) { app.tick(seconds, utc); }
    /// True if the automatic player won't play another match.
    bool isDone() const { return done; }
    bool isAtBoard() const { return atBoard; }
    /// Returns the id of the player's account; empty before the sign-in.
    std::string uid();

    /// True while the human opponent is still in the match or on its result screen.
    bool isHumanPresent = true;
    /// Returns whether the automatic player can start its search for a match. Called repeatedly after the
    /// sign-in. If this function is empty, the search starts immediately.
    std::function<bool()> maySearch;

    const Character character;
    const WantedMatch wantedMatch;
    App app;

private:
    class Controller;
    bool atBoard = false, done = false;
};
