#include "rules/TutorialRules.h"

// The praise comes with the token's fall, not when the striker rests as well.
Decisions TutorialRules::tokenPocketed(int token, int) {
    if (token != Token) return {};
    return {Decide::FinishTutorial{}};
}

Decisions TutorialRules::shotOver() { return {Decide::ReturnToken{Token}, Decide::TryAgain{}}; }
