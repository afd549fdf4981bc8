#pragma once

#include "platform/Controls.h"

/// The note that tells players which colour is theirs, with a picture of it; online also that the queen needs
/// a cover. It stays until it is hidden; the next one waits for that.
class TokenColorToast : public Node {
public:
    explicit TokenColorToast(Node& board) : Node(board, "tokenColorToast") {}

    /// The colour of `seat`, or, with `queen`, that she needs a cover.
    void ShowToast(int seat, bool queen = false);
    void HideToast();
    /// Fades away.
    void HideToast_OnTurn();

    Prop<bool> isShowing{*this, "isShowing", false};
    Prop<bool> isFading{*this, "isFading", false};
    /// Whoever is to read it.
    Prop<int> seat{*this, "seat", -1};
    /// The token beside the text: "black", "white" or none.
    Prop<std::string> puck{*this, "puck"};
    Text text{*this, "text"};

    /// Points to win an online match in `FREESTYLE`.
    int FreestyleWinScore = 170;

private:
    Routine showWhenFree(int reader, bool queen);
    void compose();

    bool queen = false;
};
