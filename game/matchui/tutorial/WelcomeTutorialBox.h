#pragma once

#include "platform/Controls.h"

/// The banner that greets a new player over the board and goes by itself.
class WelcomeTutorialBox : public Node {
public:
    explicit WelcomeTutorialBox(Node& hud);

    void StartWelcomeAnim();

    Text text{*this, "text", "Welcome_to_carrom"};
    /// The words are there. The banner comes before them and goes after them.
    Prop<bool> speaking{*this, "speaking", false};

private:
    Routine StartWelcomeTextAnim();
};
