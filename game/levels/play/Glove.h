#pragma once

#include "levels/play/BoardBooster.h"

/// A booster that removes a token from the board after another token has touched it. It waits until nothing
/// moves (`Touched`), then reaches for a token, grabs it and carries it away. If no token can be taken, it
/// disappears.
class Glove : public BoardBooster {
public:
    Glove(Node& hud, GameManager& match) : BoardBooster(hud, "glove", match) {}

    /// The position and the kind of the token that the glove takes.
    Prop<double> tokenX{*this, "tokenX"}, tokenZ{*this, "tokenZ"};
    Prop<std::string> tokenLook{*this, "tokenLook"};

private:
    Routine runEffect(int touchingToken) override;
    Routine TakeToken(int token);
};
