#include "rules/TutorialRules.h"

Decisions TutorialRules::shotOver() {
    if (isIn) return {Decide::FinishTutorial{}};
    return {Decide::ReturnToken{Token}, Decide::TryAgain{}};
}
