#pragma once

#include "platform/App.h"
#include "records/GameTypes.h"

#include <functional>

/// A complete game without a window, which the computer plays: it signs in, looks for a match, plays that and
/// mostly another one when it is asked, as anybody does. So each match proves that a second player can do
/// what the first can.
class AutomaticPlayer {
public:
    struct Character {
        std::string secret; ///< of its device: leads to the same account every time
        std::string name, country, avatar;
        AITier tier = AITier::MEDIUM;
    };
    /// What it looks for, unless a match waits for it already.
    struct Wish {
        int seats = 2; ///< 0: only what somebody has challenged it to
        GameModeEnum variant = GameModeEnum::BW;
        int bet = 5;
        bool gold = false;
    };

    /// `connect` gives its game the way to the server.
    AutomaticPlayer(const App::Options& options, Character character, Wish wish,
                    const std::function<void(App&)>& connect);

    void tick(double seconds, int64_t utc) { app.tick(seconds, utc); }
    /// It has seen the end of its last match, or has found none.
    bool isDone() const { return done; }
    bool isAtBoard() const { return atBoard; }
    /// Empty until it is signed in.
    std::string uid();

    /// Who has met it is still at the table, or at the result.
    bool isSeen = true;
    /// Whether it may look for a match by now; always when it is empty. It is signed in when it asks.
    std::function<bool()> mayLook;

    const Character character;
    const Wish wish;
    App app;

private:
    class Life;
    bool atBoard = false, done = false;
};
