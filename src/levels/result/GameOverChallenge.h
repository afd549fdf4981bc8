#pragma once

#include "platform/Screen.h"

/// The result of the selected level, over its board. It only shows: a win is booked before it comes.
class GameOverChallenge : public Screen {
public:
    /// `stars` is 1 to 3 for a win, which it begins to show 1.5 s later; 0 for a loss, shown at once.
    explicit GameOverChallenge(int stars) : Screen("GameOverChallenge", Layer::Scene) { starsEarned = stars; }

    /// What a video is worth after a loss.
    static constexpr int ExtraShots = 2;

    Prop<int> starsEarned{*this, "starsEarned"};

    /// The player gives the level up.
    Signal<> endBtnAction;
    /// He has earned the extra shots: the result goes, and the level is to go on.
    Signal<> onContinued;
};
