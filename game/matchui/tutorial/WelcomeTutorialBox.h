#pragma once

#include "platform/Controls.h"

/// A banner over the board that greets a new player. It disappears by itself.
class WelcomeTutorialBox : public Node {
public:
    explicit WelcomeTutorialBox(Node& hud);

    void StartWelcomeAnim();

    Text text{*this, "text", "Welcome_to_carrom"};
    /// True while the text is visible. The banner appears before the text and disappears after it.
    Prop<bool> speaking{*this, "speaking", false};

private:
    Routine StartWelcomeTextAnim();
};
