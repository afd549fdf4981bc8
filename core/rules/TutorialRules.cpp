#include "rules/TutorialRules.h"

Decisions TutorialRules::shotOver() {
    if (isPocketed) return {Decide::FinishTutorial{}};
    return {Decide::ReturnToken{Token}, Decide::TryAgain{}};
}
