#pragma once

#include "platform/Controls.h"

/// A toast that tells players which colour to pocket, or that the queen needs a cover.
class TokenColorToast : public Node {
public:
    explicit TokenColorToast(Node& board) : Node(board, "tokenColorToast") {}

    /// Tells the player at `seat` which colour to pocket. If `forQueen` is true, the toast says that the
    /// queen needs a cover. Online, `seat` is ignored, and the toast is for the
    /// local player.
    void ShowToast(int seat, bool forQueen = false);
    void HideToast();
    /// Fades out the toast, then hides it.
    void HideToast_OnTurn();

    Prop<bool> isShowing{*this, "isShowing", false};
    Prop<bool> isFading{*this, "isFading", false};
    /// Seat of the player who should read the toast.
    Prop<int> seat{*this, "seat", -1};
    /// The token drawn beside the text: "black", "white" or empty.
    Prop<std::string> puck{*this, "puck"};
    Text text{*this, "text"};

    /// Points to win an online match in `FREESTYLE`.
    int FreestyleWinScore = 170;

private:
    Routine showWhenFree(int readerSeat, bool forQueen);
    void updateText();

    bool isForQueen = false;
};
