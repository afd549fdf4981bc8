#pragma once

#include "levels/play/BoardBooster.h"

/// The booster that carries another token off the board. Its stages: `Touched`, until all rests; `Reaching`
/// for the token; `Grabbing` it; `Carrying` it away. With nothing to take it goes after the first.
class Glove : public BoardBooster {
public:
    Glove(Node& hud, GameManager& match) : BoardBooster(hud, "glove", match) {}

    /// The token that it takes: where it lay, and its picture.
    Prop<double> tokenX{*this, "tokenX"}, tokenZ{*this, "tokenZ"};
    Prop<std::string> tokenLook{*this, "tokenLook"};

private:
    Routine work(int touching) override;
    Routine TakeToken(int token);
};
