#include "shell/popups/ExitPopup.h"

#include "rules/ConstantsMp.h"
#include "shared/Formatter.h"
#include "shared/services/Ads.h"
#include "shared/services/Backend.h"
#include "shared/services/League.h"
#include "shell/SceneManager.h"
#include "shell/language/LanguageTerms.h"

void ExitPopup::setText(int64_t coins) {
    isLow = true;
    SetMessages2("Leave_match",
                 LanguageTerms::You_would_lose_X_coins_if_you_leave_the_match_in_between_Exit_anyway, "No",
                 "YES", {{LanguageTerms::Coin, Formatter::AbbreviateNumberInit(coins)}});
}

void ExitPopup::setText2(const std::string& question) {
    SetMessages2("", question, LanguageTerms::Wait, "YES");
}

void ExitPopup::enabled() {
    PopupUi::enabled();
    if (auto* ads = find<Ads>()) ads->showPanel(AdPanel::ExitPopup, true);
}

void ExitPopup::disabled() {
    if (auto* ads = find<Ads>()) ads->showPanel(AdPanel::ExitPopup, false);
}

/// Called with 1 if the player has pressed "Yes", otherwise with 0.
void ExitPopup::answer(int choice) {
    bool leavesOnlineMatch = choice && SceneManager::isAtOnlineMatch();
    if (leavesOnlineMatch) {
        if (auto* presence = find<Presence>()) presence->Current_Presence(ConstantsMp::PRESENCE_AT_HOME);
        if (auto* league = find<League>()) league->Fetch_Rank();
    }
    PopupUi::answer(choice);
}
