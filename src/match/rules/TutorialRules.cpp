/*
 * Finishes the tutorial once its token has fallen; until then each shot returns the token for
 * another try.
 */
#include "match/rules/TutorialRules.h"

Decisions TutorialRules::tokenPocketed(int token, int) {
    potted |= token == Token;
    return {};
}

Decisions TutorialRules::shotOver() {
    if (potted) return {Decide::FinishTutorial{}};
    return {Decide::ReturnToken{Token}, Decide::TryAgain{}};
}
