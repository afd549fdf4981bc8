/*
 * Shows the greeting banner for four seconds, with its text in between.
 */
#include "matchui/tutorial/WelcomeTutorialBox.h"

WelcomeTutorialBox::WelcomeTutorialBox(Node& hud) : Node(hud, "welcomeBox") { hide(); }

void WelcomeTutorialBox::StartWelcomeAnim() {
    show();
    run("StartWelcomeTextAnim", StartWelcomeTextAnim());
}

Routine WelcomeTutorialBox::StartWelcomeTextAnim() {
    co_await seconds(1);
    speaking = true;
    // The text ends after 1 + 2.5 = 3.5 seconds, when `GameUI_Tutorial` calls `showTutorialPopup`.
    co_await seconds(2.5);
    speaking = false;
    co_await seconds(0.5);
    hide();
}
