#pragma once

#include "match/board/CoinController.h"
#include "platform/Controls.h"

class Board;

/// All tokens together: lays them out for a match, and lets those shine that the shooter may pot.
class TokenController : public Node {
public:
    explicit TokenController(Board& board);

    /// One of the start patterns of `assets/layouts/start.json`, turned by any angle. Without the file the
    /// tokens stay on their home spots.
    void loadRotateToken();

    /// Tokens of that kind (or `COIN_ALL`) shine every few seconds from now on. With `hint`, the queen is
    /// pointed out when only one of them is left beside her.
    void Start_Token_Shine(int coinType, bool hint);
    void Stop_Token_Shine();

    /// In a level: says once, for two seconds or until the striker hits her, that the queen comes before the
    /// last token.
    void CalloutForQueen();

    /// A light passes over the tokens, for a second.
    Prop<bool> blackShine{*this, "blackShine", false}, whiteShine{*this, "whiteShine", false};
    Prop<bool> QueenAnim{*this, "QueenAnim", false};
    /// What she says.
    Text queenBubble{*this, "queenBubble", "Pot_Queen_First"};

private:
    void TokenShine(int coinType);
    bool checkFor_QueenGlint(int coinType) const;

    Board& board;
    bool IsShowCallout = true;
};
