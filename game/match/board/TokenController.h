#pragma once

#include "match/board/CoinController.h"
#include "platform/Controls.h"

class Board;

/// Controls all tokens together: places them at the start of a match, and highlights those that the shooter
/// may pocket.
class TokenController : public Node {
public:
    explicit TokenController(Board& board);

    /// Places the tokens in a random start pattern from `assets/layouts/start.json`, rotated by a random
    /// angle. If the file is missing, the tokens stay on their home spots.
    void loadRotateToken();

    /// Makes the tokens of this kind (or `COIN_ALL`) shine every few seconds. If `hintsAtQueen` is true, the
    /// queen is highlighted when she must be pocketed next.
    void Start_Token_Shine(int coinType, bool hintsAtQueen);
    void Stop_Token_Shine();

    /// If the queen is highlighted, asks the player to pocket her first, but only once in a match. The
    /// message disappears after two seconds, or when the striker hits the queen.
    void CalloutForQueen();

    /// True for a second while a light passes over the tokens of this colour.
    Prop<bool> blackShine{*this, "blackShine", false}, whiteShine{*this, "whiteShine", false};
    Prop<bool> QueenAnim{*this, "QueenAnim", false};
    /// Speech bubble at the queen.
    Text queenBubble{*this, "queenBubble", "Pot_Queen_First"};

private:
    void TokenShine(int coinType);
    bool checkFor_QueenGlint(int coinType) const;

    Board& board;
    bool IsShowCallout = true;
};
